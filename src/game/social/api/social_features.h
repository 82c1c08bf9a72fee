#pragma once

#include <string>

#include "library/ui_framework/values/dynamic_value_model.h"

namespace social::social_features {

// Watches the game until the goal of one achievement is reached.
class IAchievementImplementationController {
public:
    virtual ~IAchievementImplementationController() = default;

    // The achievement's id at the games service.
    virtual const std::string& AchievementId() const = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsUnlocked() = 0;
    // The achievement's name in analytics.
    virtual const std::string& Name() const = 0;
    // Stops watching the game.
    virtual void Dispose() = 0;
};

// The platform's own service for leaderboards and achievements. Its screens open over the game.
class ISocialFeaturesManager {
public:
    virtual ~ISocialFeaturesManager() = default;

    virtual void OpenLeaderboardsWindow() = 0;
    virtual void OpenAchievementsWindow() = 0;
    virtual void OpenGameCenterWindow() = 0;

    // The service has confirmed the achievement. Every start of the game reports all reached achievements again.
    engine::Event<IAchievementImplementationController&> AchievementUnlocked;
};

} // namespace social::social_features
