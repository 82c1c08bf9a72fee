// All that the profile needs of the game's server. A request waits for the network, the server and the sign-in, and is
// repeated for as long as it does not get through. Only a write is tried once, and at once.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/profile/operations/profile_operation.h"

namespace profile {

struct ServerAnswer {
    // `Cancelled` also for a write that did not get through, or whose answer did not.
    enum class Kind { Answered, Cancelled, SignInLost, Failed };

    Kind kind = Kind::Failed;
    Dictionary body;
    // What was sent and what came back, for the log.
    std::function<std::string()> describe;
};

struct UserInfo {
    std::string user_uid;
    bool profile_server_changed = false;
    // The token of the device that wrote last, "default" before any has.
    std::string profile_game_data_hash;
};

class IProfileServer {
public:
    virtual ~IProfileServer() = default;

    // A text that stands for this installation of the game.
    virtual std::string GetUserDataToken() = 0;
    // The id of the player who has signed in last.
    virtual std::string GetGlobalUserId() = 0;
    // Whether that player has an account, by which he finds his profile on every device.
    virtual bool HasAccount() = 0;

    struct Exchange {
        engine::Task<ServerAnswer> answer;
        // Aborts the request, whose answer may then never come. To be called only before the answer.
        std::function<void()> abort;
    };
    virtual Exchange SendOperations(const Operations& operations) = 0;
    // `nullopt` when the answer is not valid.
    virtual engine::Task<std::optional<UserInfo>> GetUserInfo() = 0;

    virtual bool IsMigrated(const std::string& old_uid) = 0;
    // Tries once. Returns the outcome as a text for the log.
    virtual engine::Task<std::string> Migrate(std::string old_uid) = 0;

    engine::Event<> SignedIn;
    // The server can be reached again.
    engine::Event<> Reconnected;
};

} // namespace profile
