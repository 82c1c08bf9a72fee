// What all requests of the cross-promotion have in common: they wait for the network and outlast its errors.
//
//     Ask<GiftResponse>(client, Protocol<GiftResponse>(client, "in.get_gift").AddParameter("day", 3), callback);
#pragma once

#include "library/core/tasks/handlers.h"
#include "library/server/client/manager.h"

namespace cross_promo {

using server::IRlvManager;
using server::http::HttpResponse;
using server::requests::BaseRlvResponse;
using server::requests::RlvProtocolBuilder;

// Of a request that needs the sign-in.
template <class Response = BaseRlvResponse>
RlvProtocolBuilder Protocol(IRlvManager& client, std::string name) {
    return client.CreateBuilderProtocolWithModelResponse<Response>()
        .SetTypeRequest(std::move(name))
        .SetAuthorizeRequire();
}

// The parameter "locale", as it is at each send: the player's choice, or else the device's language.
std::function<engine::Value()> LocaleOf(IRlvManager& client);
std::string SystemLanguageCode();

// Unsent.
server::requests::RlvRequestBuilder PatientRequest(IRlvManager& client, RlvProtocolBuilder protocol);

// The callback comes in a later frame. It gets none for a refusal, and for what can't be read.
template <class Response>
void Ask(IRlvManager& client, RlvProtocolBuilder protocol, std::function<void(std::optional<Response>)> callback) {
    PatientRequest(client, std::move(protocol)).template OnRequestComplete<Response>(std::move(callback)).Run();
}

// The seconds to wait before each repeat of a request whose answer has changed nothing; they grow.
class Pauses {
public:
    float Next() {
        const int seconds = delays_.Current();
        delays_.MoveNext();
        return float(seconds);
    }
    void Reset() { delays_.Reset(); }

private:
    core::tasks::DelayIterator delays_;
};

} // namespace cross_promo
