#pragma once

#include "game/social/social_features/achievements.h"

namespace social::social_features {

// Starts this platform's achievements, and sends the campaign's total score to its leaderboard after every win.
class SocialFeaturesManager final : public ISocialFeaturesManager {
public:
    SocialFeaturesManager(sudoku::campaign::ICampaignGameModeFacade& campaign, AchievementsFactory& factory,
                          engine::outside::IPlayGames& service)
        : campaign_(campaign), factory_(factory), service_(service) {}

    // After the profile is loaded. What the config lacks for this platform is logged, and left out.
    void Init(const SocialFeaturesDataProvider& config, DebugMode debug_mode);

    void OpenLeaderboardsWindow() override;
    void OpenAchievementsWindow() override { service_.OpenAchievementsWindow(); }
    void OpenGameCenterWindow() override { service_.OpenGameCenterWindow(); }

private:
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    AchievementsFactory& factory_;
    AndroidSocialFeaturesImplementationController service_;
    AchievementsController achievements_{service_};
    std::optional<std::string> leaderboard_id_;
    engine::Subscription unlocks_, wins_;
};

} // namespace social::social_features
