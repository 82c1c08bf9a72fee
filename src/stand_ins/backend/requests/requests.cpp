/*
 * Registers every family of requests declared in `requests.h` with one backend, leaving the
 * bundles' folder and the source of banners at their defaults.
 */
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {

void AddAllRequests(Backend& backend) {
    AddBundles(backend);
    AddConfigs(backend);
    AddConsent(backend);
    AddEmailAccounts(backend);
    AddGameActions(backend);
    AddOtherGames(backend);
    AddProfiles(backend);
    AddPromoActions(backend);
    AddSignIn(backend);
    AddSmallServices(backend);
    AddStore(backend);
}

} // namespace stand_ins::backend
