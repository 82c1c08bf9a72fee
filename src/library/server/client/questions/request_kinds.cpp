/*
 * Maps a request's kind to a protocol, which joins the model to send with the form in which the
 * answer is read, and turns that protocol into a request builder through the client's request
 * manager. `RequestParamsBuilder` is a second way in: it gathers parameters and ends in the same
 * `CreateRequestBuilder`. A new kind needs its own case in `ProtocolOf`, or it is refused.
 */
#include "library/server/client/questions/request_kinds.h"

#include "library/server/client/manager.h"
#include "library/server/client/questions/application_updates.h"
#include "library/server/client/questions/models.h"
#include "library/server/client/time/time_request.h"

namespace server {

using requests::RlvProtocols;
using requests::RlvTypeRequest;

static requests::RlvProtocol ProtocolOf(RlvTypeRequest kind, const RequestParameters& parameters) {
    constexpr auto anybody = requests::SignIn::NotRequired;
    // Both lambdas run only in the case that was chosen, so just one model is made per call.
    // Capturing by reference is fine because neither leaves this function.
    const auto event = [&] { return std::make_shared<requests::EmptyEventRequestModel>(engine::ToText(kind)); };
    const auto question = [&] { return std::make_shared<AskRequestModel>(kind, parameters); };
    switch (kind) {
        case RlvTypeRequest::get_typed_ingame_events:
            return RlvProtocols::CreateProtocolWithDictResponse(event(), "", anybody);
        case RlvTypeRequest::get_typed_store_offers:
            return RlvProtocols::CreateProtocolWithArrayResponse(event(), "offers", anybody);
        // These two share a model class and an answer form; only the name taken from `kind`
        // differs.
        case RlvTypeRequest::server_variables:
        case RlvTypeRequest::store:
            return RlvProtocols::CreateProtocolWithDictResponse(question(), "", anybody);
        case RlvTypeRequest::application_updates:
            return RlvProtocols::CreateAnswerModelProtocol<ApplicationUpdatesResponseModel>(question(), anybody);
        case RlvTypeRequest::payable:
            return RlvProtocols::CreateProtocolWithDictResponse(std::make_shared<PayableRequestModel>(parameters), "",
                                                                anybody);
        case RlvTypeRequest::time:
            return TimeProtocol();
        default:
            // Thrown while the protocol is being made, so no builder exists yet and nothing has
            // been sent.
            throw engine::ArgumentError("[RlvRequestProvider] Request " + engine::ToText(kind) + " not exist");
    }
}

requests::RlvRequestBuilder RlvRequestProvider::CreateRequestBuilder(RlvTypeRequest kind,
                                                                     const engine::Dictionary&) const {
    return client_.RequestManager().CreateRequestBuilder(ProtocolOf(kind, client_.Parameters()));
}

// The builder gets a copy of this provider. As the copy holds just a reference to the client, the
// builder may outlive the provider, but not the client.
RequestParamsBuilder RlvRequestProvider::CreateRequestParamsBuilder(RlvTypeRequest kind) const { return {*this, kind}; }

RequestParamsBuilder& RequestParamsBuilder::AddParameter(std::string_view key, engine::Value value) {
    // A key given twice keeps the later value: "a" = 1 and then "a" = 2 leaves 2.
    parameters_[key] = std::move(value);
    return *this;
}

RequestParamsBuilder& RequestParamsBuilder::AddParameters(const engine::Dictionary& parameters) {
    for (const auto& [key, value] : parameters) AddParameter(key, value);
    return *this;
}

} // namespace server
