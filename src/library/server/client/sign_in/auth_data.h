// The ways to sign in, and what comes of one.
#pragma once

#include "library/server/http/messages/outcome.h"

namespace server {

NAMED_ENUM(AuthType, std::int32_t, None, Anonymous, Facebook, Apple, Google, PlayGamesServices, Email)
NAMED_ENUM(AuthNetworks, std::int32_t, Facebook, Apple, Google, PlayGamesServices, Email)
// After `LowVersion` and `ParseResponse` no sign-in starts for the rest of the run.
NAMED_ENUM(TypeAuthError, std::int32_t, None, LowVersion, ParseResponse, OtherAuthorizeRun, DeviceNotActual)

// The networks that are linked to the player.
struct NetworksData {
    bool facebook = false, apple = false, google = false, email = false;

    bool IsAny() const { return facebook || apple || google || email; }
    // As JSON.
    std::string ToString() const;

    static void Describe(auto& type) {
        type.Field("facebook", &NetworksData::facebook);
        type.Field("apple", &NetworksData::apple);
        type.Field("google", &NetworksData::google);
        type.Field("email", &NetworksData::email);
    }
};

// Whether a header can carry the session id. With one that it can't, no request would ever reach the backend, which
// therefore would never ask for a new sign-in.
bool IsUsableSid(std::string_view sid);

struct AuthData {
    AuthType type = AuthType::None;
    http::HttpResponseInfo info;
    // `None` does not mean success: a request that has failed for want of a connection has no other error.
    TypeAuthError error = TypeAuthError::None;
    bool is_authorized = false;

    std::string user_id, sid, data_token, device_uid, recommended_version;
    // None where the answer has left the value out. Then the stored value stays, while an empty text replaces it.
    std::optional<std::string> email, profile_uid;
    std::optional<NetworksData> link_auth_networks;
};

struct NetworkAuthData {
    bool is_authorized = false;
    AuthNetworks network = AuthNetworks::Facebook;
    http::HttpResponseInfo info;
};

} // namespace server
