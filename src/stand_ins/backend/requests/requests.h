// The families of requests that the backend answers. A new one is a file here, and a line each in this file and in
// `requests.cpp`; `small_services.cpp` is the simplest.
#pragma once

#include "stand_ins/backend/backend.h"

namespace stand_ins {
struct OtherGame;
}

namespace stand_ins::backend {

using Session = Backend::Session;

// The answer of a call that is turned down.
inline Dictionary Refusal(int rc, const char* message) { return {{"rc", rc}, {"message", message}}; }

std::string BannerAddress(const Call& call, const OtherGame& game);
std::string StoreAddress(const Call& call, const OtherGame& game);

void AddAllRequests(Backend& backend);

// Serves the files of the folder, which the content build has named by their hashes. Without one it has none.
void AddBundles(Backend& backend, const std::filesystem::path& folder = {});
void AddConfigs(Backend& backend);
void AddConsent(Backend& backend);
void AddEmailAccounts(Backend& backend);
void AddGameActions(Backend& backend);
// The source gives the file of a banner. Without one, the games have addresses for their banners but none to download.
using BannerSource = std::function<std::string(const OtherGame&)>;
void AddOtherGames(Backend& backend, BannerSource banners = {});
void AddProfiles(Backend& backend);
void AddPromoActions(Backend& backend);
void AddSignIn(Backend& backend);
void AddSmallServices(Backend& backend);
void AddStore(Backend& backend);

} // namespace stand_ins::backend
