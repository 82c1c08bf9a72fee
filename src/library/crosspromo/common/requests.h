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

// Describes a request that is sent only when the player is signed in.
template <class Response = BaseRlvResponse>
RlvProtocolBuilder Protocol(IRlvManager& client, std::string name) {
    return client.CreateBuilderProtocolWithModelResponse<Response>()
        .SetTypeRequest(std::move(name))
        .SetAuthorizeRequire();
}

// The value for the parameter "locale": the language that the player has chosen, or else that of the device. It is
// looked up each time the request is sent.
std::function<engine::Value()> LocaleOf(IRlvManager& client);
std::string SystemLanguageCode();

// A request that waits for the network and is repeated after network errors. `Run` sends it.
server::requests::RlvRequestBuilder PatientRequest(IRlvManager& client, RlvProtocolBuilder protocol);

// Sends a request. The callback is called in a later frame. It gets no value when the backend refuses, or when its
// answer can't be read.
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
