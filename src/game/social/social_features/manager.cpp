/*
 * Connects the platform's game service with achievements and the campaign. `Init` reads the config
 * for the current platform, starts the service, registers the achievements and then listens for
 * wins. Either half works without the other when the config lacks one of them.
 */
#include "game/social/social_features/manager.h"

#include "game/game_foundation/helpers/platform.h"
#include "game/game_foundation/logger/project_logger.h"

namespace social::social_features {

void SocialFeaturesManager::Init(const SocialFeaturesDataProvider& config, DebugMode debug_mode) {
    constexpr std::string_view platform = game_foundation::helpers::PlatformConsts::platform_id;
    const auto* const leaderboard = config.GetLeaderboardPlatformModel(platform);
    const auto* const listed = config.GetAchievementsPlatformModel(platform);
    if (!leaderboard || !listed)
        game_foundation::logger::ProjectLogger::LogWarning("No leaderboard or no achievements for " +
                                                           std::string(platform));

    service_.Init(debug_mode);
    // Subscribed before the achievements are registered, so an unlock raised during registration
    // is passed on too.
    unlocks_ =
        achievements_.AchievementUnlocked.Subscribe([this](auto& tracker) { AchievementUnlocked.Raise(tracker); });
    if (listed)
        for (const AchievementDataModel& achievement : listed->achievements)
            if (auto tracker = factory_.CreateAchievement(achievement)) achievements_.Register(std::move(tracker));

    // The win handler reads the id without a check, so it is subscribed only once the id is set.
    if (!leaderboard) return;
    leaderboard_id_ = leaderboard->leaderboard_id;
    wins_ = campaign_.LevelCompleted.Subscribe(
        [this](const auto&) { service_.SendLeaderboardScore(*leaderboard_id_, TotalScore(campaign_), {}); });
}

void SocialFeaturesManager::OpenLeaderboardsWindow() {
    if (leaderboard_id_) service_.OpenLeaderboardsWindow(*leaderboard_id_);
}

} // namespace social::social_features
