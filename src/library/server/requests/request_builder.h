// Says how a backend request behaves, and sends it:
//
//     provider.CreateRequestBuilder(protocol)
//         .RepeatWhileWebError(http::unlimited)
//         .OnRequestComplete<GiftResponse>([this](std::optional<GiftResponse> gift) { ... })
//         .Run();
//
// Waits, time-out and repeats are those of the HTTP layer, which knows nothing of "rc": only
// `RepeatWhileServerInnerCode` repeats for that. Handlers and conditions get the answers as the protocol has read them.
#pragma once

#include "library/server/http/behaviour/builders.h"
#include "library/server/requests/protocols.h"

namespace server::requests {

struct RlvRequestParameters {
    RlvProtocol Protocol;
    // For the HTTP layer: waits, repeats and the time-out, which begins once the player is signed in.
    http::RequestBehaviourParameters RequestBehaviourParameters;
    // For the answers that were read: handlers, the condition, and the repeats by response code.
    http::RequestBehaviourParameters OverrideRequestBehaviourParameters;
    http::CachePolicy Cache;
};

class RlvRequestProvider;

class RlvRequestBuilder final : public http::ServerRequestBehaviourParametersBuilder<RlvRequestBuilder> {
public:
    RlvRequestBuilder(RlvRequestProvider& provider, RlvProtocol protocol)
        : provider_(provider), protocol_(std::move(protocol)) {}

    // Repeats after a server error whose code is not excluded; so often in the whole life of the request.
    RlvRequestBuilder& RepeatWhileServerInnerCode(std::vector<int> exclude_codes,
                                                  std::vector<std::pair<int, int>> exclude_ranges, int repeats);

    // `AddHandler<T>` and `OnRequestComplete<T>` read the answer as a T. Their callback takes a `std::optional<T>`,
    // which is none after an error, or the response and that.
    using RequestBehaviourParametersBuilder::AddHandler;
    using RequestBehaviourParametersBuilder::OnRequestComplete;
    template <class T, class TypedCallback>
    RlvRequestBuilder& AddHandler(TypedCallback callback) {
        return AddHandler(Reading<T>(std::move(callback)));
    }
    template <class T, class TypedCallback>
    RlvRequestBuilder& OnRequestComplete(TypedCallback callback) {
        return OnRequestComplete(Reading<T>(std::move(callback)));
    }

    // Unsent.
    std::shared_ptr<http::IHttpRequest> Build();
    // Builds and sends.
    std::shared_ptr<http::IHttpRequest> RunRequest();
    void Run() { RunRequest(); }

private:
    http::RequestBehaviourParameters& ForAnswers() override { return for_answers_; }

    template <class T, class TypedCallback>
    static Callback Reading(TypedCallback callback) {
        return [callback = std::move(callback)](const http::HttpResponse& response) {
            if constexpr (std::is_invocable_v<TypedCallback, std::optional<T>>)
                callback(response.GetAs<T>());
            else
                callback(response, response.GetAs<T>());
        };
    }

    RlvRequestProvider& provider_;
    RlvProtocol protocol_;
    http::RequestBehaviourParameters for_answers_;
};

} // namespace server::requests
