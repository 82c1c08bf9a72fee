// The part of the center that keeps snapshots of the game and the device for the reports:
//
//     center.AppStates->parameters.user_keys->Set("level", 12);
#pragma once

#include "library/diagnostics/builder.h"
#include "library/diagnostics/reports/snapshots/providers.h"

namespace diagnostics::reports {

class AppStateParameters {
public:
    // Answers with no value while the id is not known.
    using Id = std::function<std::optional<std::string>()>;

    // The id that was set, or else the public id of the device.
    std::string DeviceId() const;
    std::string FacebookId() const;
    // The seconds from one write of the snapshots to the next; at least 1.
    float TimeUpdate() const { return time_update_; }
    void SetTimeUpdate(float seconds);

    std::shared_ptr<IUserKeys> user_keys;
    Id device_id, facebook_id;

private:
    float time_update_ = ModuleSettings::default_time_update_app_state;
};

class AppStateModule {
public:
    AppStateParameters parameters;
};

// Builds the snapshots. When the center has no reports, only the custom keys are kept.
class AppStateBuilder final : public BuilderNode {
public:
    AppStateBuilder() : BuilderNode(Order::AppStates) {}

    AppStateBuilder& SetDeviceId(AppStateParameters::Id id);
    AppStateBuilder& SetDeviceId(std::string id);
    AppStateBuilder& SetFacebookId(AppStateParameters::Id id);
    AppStateBuilder& SetFacebookId(std::string id);

private:
    void OnBuild() override;
    void OnCrossBuild() override;

    const std::shared_ptr<AppStateModule> module_ = std::make_shared<AppStateModule>();
};

} // namespace diagnostics::reports
