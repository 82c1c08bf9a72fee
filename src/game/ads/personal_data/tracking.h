// The game's side of the question whether the player may be tracked.
#pragma once

#include "engine/assets/assets.h"
#include "game/ads/api/tracking.h"
#include "game/app/api/library_modules.h"
#include "library/bundles/references/references.h"
#include "library/consent/tracking/tracking.h"

namespace ads::personal_data {

// The library's module as a service. Until the module is there, the platform counts as one that does not ask.
class TrackingFacade final : public tracking::IAppTrackingTransparency {
public:
    explicit TrackingFacade(app::library_modules::IMasterModuleController& registry) : registry_(registry) {}

    bool IsPlatformSupported() const override { return Module() && Module()->IsPlatformSupported(); }
    tracking::AppTrackingStatus GetAppTrackingStatus() const override {
        return Module() ? Module()->GetAppTrackingStatus() : tracking::AppTrackingStatus::NOT_DETERMINED;
    }
    void RunStatusRequest() override {
        if (!Module()) return StatusRequestCompleted.Raise();
        completions_ = Module()->StatusRequestCompleted.Subscribe([this] { StatusRequestCompleted.Raise(); });
        Module()->RunStatusRequest();
    }

private:
    std::shared_ptr<consent::tracking::IAppTrackingTransparency> Module() const {
        return app::library_modules::FindModule<consent::tracking::IAppTrackingTransparency>(registry_);
    }

    app::library_modules::IMasterModuleController& registry_;
    engine::Subscription completions_;
};

class SocialNetworkAdSettings final : public tracking::AdSettings {
public:
    explicit SocialNetworkAdSettings(engine::outside::IAdvertiserTracking& network) : network_(network) {}
    void SetAdvertiserTrackingEnabled(bool is_enabled) override { network_.SetAdvertiserTrackingEnabled(is_enabled); }

private:
    engine::outside::IAdvertiserTracking& network_;
};

// Names a window that would explain the platform's question. No platform of this game asks it, so nothing opens one.
struct IdfaLayoutDataProvider final : engine::Asset {
    bundles::references::SceneObjectReference ads_personalization_window_template;

    static void Describe(auto& type) {
        type.Field("ads_personalization_window_template", &IdfaLayoutDataProvider::ads_personalization_window_template);
    }
};

class IdfaManager {
public:
    explicit IdfaManager(IdfaLayoutDataProvider& layout) : layout_(layout) {}
    const IdfaLayoutDataProvider& LayoutDataProvider() const { return layout_; }

private:
    const IdfaLayoutDataProvider& layout_;
};

} // namespace ads::personal_data
