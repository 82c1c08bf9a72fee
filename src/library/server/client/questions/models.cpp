/*
 * Fills in the parameters of several requests to the backend and reads the counts that come with
 * the payable answer. Each `ApplyTo` writes only its own part into the builder it is given.
 */
#include "library/server/client/questions/models.h"

#include "library/server/client/identity/request_parameters.h"

namespace server {

using requests::RlvProtocols;

void AskRequestModel::ApplyTo(http::RequestHttpDataBuilder& builder) {
    // Nothing is escaped: all of it comes from our own config.
    const auto quoted = [](const std::string& text) { return '"' + text + '"'; };
    // With domain "d", platform "p" and type "t" the event is {"d":{"t":"p"}}, but for
    // `server_variables` it is {"d":"t"}, without the platform.
    const std::string question = question_ == requests::RlvTypeRequest::server_variables
                                     ? quoted(Type())
                                     : "{" + quoted(Type()) + ":" + quoted(parameters_.GetPlatform()) + "}";
    builder.SetProtocol(RlvProtocols::Ask)
        .AddRequestParameter("event", "{" + quoted(parameters_.GetServerDomain()) + ":" + question + "}");
}

void PayableRequestModel::ApplyTo(http::RequestHttpDataBuilder& builder) {
    builder.SetProtocol(RlvProtocols::Payable)
        .SetMethod("GET")
        .AddRequestParameter("device_id", parameters_.GetDeviceUid());
}

PayableResponseModel::PayableResponseModel(bool pay, const engine::Dictionary& all_counts) : is_any_pay(pay) {
    for (const auto& [name, value] : all_counts) {
        // Going through text lets the number 3 and the text "3" both count as 3. One unreadable
        // count rejects the whole answer.
        const auto count = engine::ParseNumber<std::int32_t>(core::runtime::ToText(value));
        if (!count) throw engine::FormatError("The count of " + name + " is no whole number");
        counts[name] = *count;
    }
}

// The request does not require a sign-in.
requests::RlvProtocol PayableProtocol(RlvProtocols::Model request) {
    return RlvProtocols::CreateAnswerModelProtocol<PayableResponseModel>(std::move(request),
                                                                         requests::SignIn::NotRequired);
}

void DirRequestModel::ApplyTo(http::RequestHttpDataBuilder& builder) {
    // Cuts slashes off the end: "a/b//" becomes "a/b". For "/" or an empty folder nothing is
    // found, `npos` plus one wraps to 0, and the path is empty.
    builder.AddRequestParameter("path", folder_.substr(0, folder_.find_last_not_of('/') + 1))
        .AddRequestParameter("recursive", depth_ == Depth::Recursive ? "true" : "false");
}

} // namespace server
