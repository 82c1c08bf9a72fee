// Stand in for what the application will know of itself and its player.
#pragma once

#include "engine/device/device.h"
#include "game/app/api/app_review.h"
#include "game/app/api/migration.h"
#include "game/app/api/navigation.h"
#include "game/app/api/project_config.h"
#include "game/app/api/sessions.h"
#include "game/app/api/versions.h"

namespace not_yet {

// Every player has just begun.
class Versions final : public app::versions::IVersionManager {
public:
    int CiBuildNumber() const override { return 0; }
    engine::Version CurrentVersion() const override {
        return *engine::Version::Parse(engine::device::application_version);
    }
    engine::Version InstalledVersion() const override { return CurrentVersion(); }
    engine::DateTime RegistrationDate() const override { return engine::Clock::UtcNow(); }
};

class Sessions final : public app::sessions::ISessionNumberStorage {
public:
    int SessionNumber() const override { return 1; }
};

class AppReview final : public app::app_review::IAppReviewUserDataProvider {
public:
    bool AppReviewCompleted() const override { return false; }
    int AppReviewShownCount() const override { return 0; }
};

class Navigation final : public app::navigation::INavigationModuleFacade {
public:
    std::optional<app::navigation::NavigationPlacementModel> GetPlacement(
        app::navigation::NavigationPlacementType) const override {
        return std::nullopt;
    }
};

class Migration final : public app::migration::ICocosMigrationManager {
public:
    bool IsMigrationNeeded() const override { return false; }
};

class ProjectConfig final : public app::project_config::IProjectConfig {
public:
    bool IsDebugMenuEnabled() const override { return false; }
};

} // namespace not_yet
