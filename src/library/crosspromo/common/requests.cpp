/*
 * Supplies the language code and the patient request builder that the features of the
 * cross-promotion use for their calls to the backend.
 */
#include "library/crosspromo/common/requests.h"

#include "library/core/runtime/platform.h"
#include "library/server/client/services/locale.h"

namespace cross_promo {

std::string SystemLanguageCode() {
    return std::string(core::runtime::ToISO_3166_1_alpha2(engine::device::SystemLanguage()));
}

std::function<engine::Value()> LocaleOf(IRlvManager& client) {
    // The client is captured by reference, so it must outlive any protocol that keeps this
    // function.
    return [&client] {
        const auto chosen = client.LocaleService().LocalStatus();
        return chosen ? chosen.Id : SystemLanguageCode();
    };
}

server::requests::RlvRequestBuilder PatientRequest(IRlvManager& client, RlvProtocolBuilder protocol) {
    auto request = client.RequestManager().CreateRequestBuilder(protocol.Build());
    request.RepeatWhileWebError(server::http::unlimited).WaitRestoreNetworkConnect();
    return request;
}

} // namespace cross_promo
