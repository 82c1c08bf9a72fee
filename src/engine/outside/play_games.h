#pragma once

#include <string>

#include "engine/base/enumeration.h"
#include "engine/waiting/task.h"

namespace engine::outside {

NAMED_ENUM(SignInStatus, std::int32_t, Success, InternalError, Canceled)
NAMED_ENUM(UiStatus, std::int32_t, Valid, InternalError, NotAuthorized)

// The platform's games service, which keeps leaderboards and achievements and has screens of its own for them.
class IPlayGames {
public:
    virtual ~IPlayGames() = default;

    virtual void SetDebugLogEnabled(bool is_enabled) = 0;
    // Call it before anything below.
    virtual void Activate() = 0;
    virtual Task<SignInStatus> Authenticate() = 0;
    virtual bool IsAuthenticated() const = 0;

    // These are true when the service has accepted the report. An achievement may be unlocked again.
    virtual Task<bool> ReportScore(std::string leaderboard_id, std::int64_t score) = 0;
    virtual Task<bool> UnlockAchievement(std::string achievement_id) = 0;

    // These end when the screen is closed.
    virtual Task<UiStatus> ShowLeaderboardUI(std::string leaderboard_id) = 0;
    virtual Task<UiStatus> ShowAchievementsUI() = 0;
};

} // namespace engine::outside
