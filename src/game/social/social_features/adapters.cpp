/*
 * Talks to the Android games service through detached coroutines. Whoever sends a score or an
 * achievement gets the answer through the callback, either at once when nobody is signed in or
 * from AwaitReport when the service has replied. The screens leave just a log line. Init activates
 * the service before it begins the first sign-in, so it belongs ahead of the other calls.
 */
#include "game/social/social_features/adapters.h"

#include <fmt/format.h>

#include "game/game_foundation/logger/project_logger.h"

namespace social::social_features {
namespace {

using Android = AndroidSocialFeaturesImplementationController;

void LogPlayGames(const std::string& message) { game_foundation::logger::ProjectLogger::Log("[PlayGames] " + message); }

// The strings are taken by value because the detached coroutine can outlive the caller's locals.
engine::Task<> AwaitReport(engine::Task<bool> report, std::string success, std::string failure,
                           Android::Result result) {
    const bool is_success = co_await report;
    LogPlayGames(is_success ? success : failure);
    if (result) result(is_success);
}

} // namespace

void Android::Init(DebugMode debug_mode) {
    service_.SetDebugLogEnabled(debug_mode == DebugMode::On);
    service_.Activate();
    SignIn("").Detach();
}

// Logs the status whatever it is, and counts nothing but Success as signed in.
engine::Task<bool> Android::SignIn(std::string purpose) {
    const engine::outside::SignInStatus status = co_await service_.Authenticate();
    LogPlayGames(purpose + "User authentication status: " + engine::ToText(status));
    co_return status == engine::outside::SignInStatus::Success;
}

engine::Task<> Android::ShowLeaderboard(std::string leaderboard_id) {
    // The && stops at its first false, so a player who is already signed in goes straight to the
    // leaderboard without another sign-in.
    if (!service_.IsAuthenticated() && !co_await SignIn("OpenLeaderboardsWindow - ")) co_return;
    const auto status = co_await service_.ShowLeaderboardUI(std::move(leaderboard_id));
    LogPlayGames("Leaderboard UI opened with status: " + engine::ToText(status));
}

engine::Task<> Android::ShowAchievements() {
    if (!service_.IsAuthenticated() && !co_await SignIn("OpenAchievementsWindow - ")) co_return;
    const auto status = co_await service_.ShowAchievementsUI();
    LogPlayGames("Achievements UI opened with status: " + engine::ToText(status));
}

void Android::SendLeaderboardScore(const std::string& leaderboard_id, std::int64_t score, Result result) {
    if (!service_.IsAuthenticated()) return result ? result(false) : void();
    const std::string what = fmt::format("score: {} to leaderboard: {}", score, leaderboard_id);
    AwaitReport(service_.ReportScore(leaderboard_id, score), "Successfully reported " + what,
                "Failed to report " + what, std::move(result))
        .Detach();
}

void Android::UnlockAchievement(const std::string& achievement_id, Result result) {
    // No sign-in is tried here. The false leaves the achievement unconfirmed in
    // AchievementsController, which sends it again when another one unlocks.
    if (!service_.IsAuthenticated()) return result ? result(false) : void();
    const std::string what = "achievement: " + achievement_id;
    AwaitReport(service_.UnlockAchievement(achievement_id), "Successfully unlocked " + what, "Failed to unlock " + what,
                std::move(result))
        .Detach();
}

} // namespace social::social_features
