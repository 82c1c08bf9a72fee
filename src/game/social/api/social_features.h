#pragma once

namespace social::social_features {

// The platform's own service for leaderboards and achievements.
class ISocialFeaturesManager {
public:
    virtual ~ISocialFeaturesManager() = default;

    virtual void OpenGameCenterWindow() = 0;
};

} // namespace social::social_features
