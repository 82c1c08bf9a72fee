// Two buttons, which open the games service's own screens over the window.
#pragma once

#include "game/social/api/social_features.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::friends {

using namespace window_layer;

// Connects two clicks to the manager. Neither action completes the scenario or adds a modal one,
// so the window is still there afterwards.
class SocialFeaturesWindowScenario final : public BaseWindowScenario {
public:
    explicit SocialFeaturesWindowScenario(social::social_features::ISocialFeaturesManager& features)
        : BaseWindowScenario(ScenarioType::SocialFeatures), features_(features) {}

private:
    void InitActionsStorage() override {
        using enum UiElementActionType;
        constexpr auto window = WindowType::SocialFeatures;
        // Closing the window is the only thing here that ends the scenario.
        CompleteOnClose(window);
        AddAction(window, SocialFeaturesLeaderboardsButtonClicked, [this] { features_.OpenLeaderboardsWindow(); });
        AddAction(window, SocialFeaturesAchievementsButtonClicked, [this] { features_.OpenAchievementsWindow(); });
    }
    // The window is added without a view model, as nothing in it depends on data.
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::SocialFeatures); }

    // Held by reference and used by both actions, so the manager must outlive the scenario.
    social::social_features::ISocialFeaturesManager& features_;
};

} // namespace feature_windows::friends
