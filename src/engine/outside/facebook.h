// The library of a social network: who the player is there, and the requests that friends send each other. No task of
// it throws; what went wrong is the `error` of its result, which is empty otherwise.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/time.h"
#include "engine/waiting/task.h"

namespace engine::graphics {
class Texture;
}

namespace engine::outside {

class IFacebookSdk {
public:
    virtual ~IFacebookSdk() = default;

    // May be called again before the first call has ended. `IsInitialized` tells afterwards whether it worked.
    virtual Task<> Init() = 0;
    virtual bool IsInitialized() const = 0;
    // Tells the network that the game is being played.
    virtual void ActivateApp() = 0;

    // --- logging in; a login outlives the program ---
    struct AccessToken {
        // A secret: it goes to the game's backend, and into no file and no log.
        std::string token_string;
        DateTime expiration_time; // UTC
        std::string user_id;
        std::vector<std::string> permissions;
    };
    struct LoginResult {
        std::string error;
        // Set when the login has failed, also if there is no error text.
        bool is_failed = false;
        bool is_cancelled = false;
        std::optional<AccessToken> access_token;
    };
    // The result is missing when the library has lost it.
    using Login = Task<std::optional<LoginResult>>;

    virtual bool IsLoggedIn() const = 0;
    virtual std::optional<AccessToken> CurrentAccessToken() const = 0;
    // Both show the network's dialog; the second is for platforms that ask the player about tracking.
    virtual Login LogInWithReadPermissions(std::vector<std::string> permissions) = 0;
    virtual Login LoginWithTrackingPreference(std::vector<std::string> permissions) = 0;
    // Whether the login dialog is open within the game's own window. On a phone the dialog takes the focus instead, and
    // this is false.
    virtual bool IsLoginDialogInGame() const { return false; }
    virtual Login RefreshCurrentAccessToken() = 0;
    virtual void LogOut() = 0;

    struct Profile {
        std::string user_id, name, email, image_url;
    };
    // What the library has cached about the player.
    virtual std::optional<Profile> CurrentProfile() const = 0;

    // --- the Graph API ---
    enum class Method { Get, Delete };
    struct GraphResult {
        std::string error;
        std::string raw_result;
        // The picture, if the request was for one.
        std::shared_ptr<graphics::Texture> texture;
    };
    virtual Task<GraphResult> API(std::string path, Method method) = 0;

    // --- requests to friends ---
    struct Request {
        std::string title, message;
        // The game's own note, which the recipient's game reads.
        std::string data;
        // Without recipients the player picks them among the friends that the filters let through: "app_users" or
        // "app_non_users".
        std::vector<std::string> to, filters;
    };
    // Shows the network's dialog. The result is the error, which is empty after a success.
    virtual Task<std::string> AppRequest(Request request) = 0;
};

} // namespace engine::outside
