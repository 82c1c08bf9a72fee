// The families of requests that the backend answers. A new one is a file here, and a line each in this file and in
// `requests.cpp`; `small_services.cpp` is the simplest.
#pragma once

#include "stand_ins/backend/backend.h"

namespace stand_ins::store {
struct OtherGame;
}

namespace stand_ins::backend {

using store::OtherGame;
using Session = Backend::Session;

// The answer to a call that the backend refuses.
inline Dictionary Refusal(int rc, const char* message) { return {{"rc", rc}, {"message", message}}; }

std::string BannerAddress(const Call& call, const OtherGame& game);
std::string StoreAddress(const Call& call, const OtherGame& game);

void AddAllRequests(Backend& backend);

// Serves the content bundles in this folder, which the content build has named by their hashes.
void AddBundles(Backend& backend, const std::filesystem::path& folder = {});
void AddConfigs(Backend& backend);
void AddConsent(Backend& backend);
void AddEmailAccounts(Backend& backend);
void AddGameActions(Backend& backend);
// `banners` gives the picture file of a game's banner. Without it the addresses of the banners lead nowhere.
using BannerSource = std::function<std::string(const OtherGame&)>;
void AddOtherGames(Backend& backend, BannerSource banners = {});
void AddProfiles(Backend& backend);
void AddPromoActions(Backend& backend);
void AddSignIn(Backend& backend);
void AddSmallServices(Backend& backend);
void AddStore(Backend& backend);

} // namespace stand_ins::backend
