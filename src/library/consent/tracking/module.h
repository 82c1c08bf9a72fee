#pragma once

#include "library/consent/tracking/tracking.h"
#include "library/core/modules/module_controller.h"

namespace consent::tracking {

struct Config : core::modules::BaseConfig {
    static void Describe(auto& type) { type.template Base<BaseConfig>(); }
};

class AppTrackingTransparencyBuilder final
    : public core::modules::ModuleBuilder<AppTrackingTransparencyBuilder, IAppTrackingTransparency, Config> {
public:
    static constexpr const char* module_tag = "TrackingTransparency";
    // To be called only on a platform that asks its players about tracking.
    AppTrackingTransparencyBuilder& SetPlatform(engine::outside::ITrackingAuthorization& platform) {
        return Set(platform_, &platform);
    }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "1.2.4"}; }
    std::shared_ptr<IAppTrackingTransparency> CreateModule(const core::modules::BuilderInfo&) override;

    engine::outside::ITrackingAuthorization* platform_ = nullptr;
};

// Starts no request itself: the consent pipeline and the start of the game do.
class AppTrackingTransparencyController final
    : public core::modules::ModuleControllerExtension<IAppTrackingTransparency, AppTrackingTransparencyBuilder> {
public:
    explicit AppTrackingTransparencyController(core::modules::DynamicParametersObserver& observer);
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

private:
    void OnPostInitModule(IAppTrackingTransparency& module) override;

    engine::Subscription completions_;
};

} // namespace consent::tracking
