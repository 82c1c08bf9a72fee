/*
 * Wraps the tracking plugin as a module and publishes its outcome as parameters. A request goes
 * from RunStatusRequest to the plugin, whose event leads to Complete, which in turn raises
 * StatusRequestCompleted. The controller listens for that event to publish the advertiser id, and
 * offers a second parameter that tells whether there is still something to wait for.
 */
#include "library/consent/tracking/module.h"

#include "library/consent/tracking/plugin.h"

namespace consent::tracking {
namespace {

namespace keys = core::modules::keys;

class AppTrackingTransparencyModule final : public IAppTrackingTransparency {
public:
    explicit AppTrackingTransparencyModule(engine::outside::ITrackingAuthorization* platform)
        : plugin_(std::make_shared<AppTrackingTransparency>(platform)) {}

    bool IsPlatformSupported() const override { return plugin_->IsPlatformSupported(); }
    AppTrackingStatus GetAppTrackingStatus() const override { return plugin_->TrackingAppTrackingStatus(); }
    std::optional<std::string> GetIdentifierForAdvertisers() const override {
        return IsPlatformSupported() ? plugin_->IdentifierForAdvertising() : std::nullopt;
    }

    void RunStatusRequest() override {
        // The flag is set before anything else because Complete returns at once when no request is
        // running, and the next line may call it directly.
        if (std::exchange(is_running_, true)) return;
        if (!IsPlatformSupported()) return Complete();
        // Subscribed before the request starts, so that its answer finds a listener.
        answer_ = plugin_->OnAuthorizationRequestDone.Subscribe([this](AppTrackingStatus) { Complete(); });
        plugin_->RequestTrackingAuthorization();
    }
    bool IsProcessStatusRequest() const override { return is_running_; }
    bool IsCompletedRunStatusRequestInSession() const override { return has_completed_; }

private:
    void Complete() {
        if (!std::exchange(is_running_, false)) return;
        // Both flags are settled before the event is raised, so a listener that asks the module
        // sees a finished request and may start another.
        has_completed_ = true;
        answer_ = {};
        StatusRequestCompleted.RaiseToEach();
    }

    const std::shared_ptr<AppTrackingTransparency> plugin_;
    engine::Subscription answer_;
    bool is_running_ = false, has_completed_ = false;
};

} // namespace

std::shared_ptr<IAppTrackingTransparency> AppTrackingTransparencyBuilder::CreateModule(
    const core::modules::BuilderInfo&) {
    return std::make_shared<AppTrackingTransparencyModule>(platform_);
}

AppTrackingTransparencyController::AppTrackingTransparencyController(core::modules::DynamicParametersObserver& observer)
    : ModuleControllerExtension(observer, Builder::module_tag) {
    // False while there is no module yet. Where the platform does not ask, it is true without any
    // request; elsewhere it turns true with the first completed one.
    observer.SetParameter(keys::app_tracking_transparency_wait, [&observer] {
        const auto module = observer.GetParameter<IAppTrackingTransparency>();
        return module && (!module->IsPlatformSupported() || module->IsCompletedRunStatusRequestInSession());
    });
}

std::vector<core::modules::ParameterKey> AppTrackingTransparencyController::GetAvailableParameters() const {
    return {keys::app_tracking_transparency_wait, keys::identifier_for_advertisers};
}

void AppTrackingTransparencyController::OnPostInitModule(IAppTrackingTransparency& module) {
    const auto publish = [this, &module] {
        const auto id = module.GetIdentifierForAdvertisers();
        // Without an id the parameter is still set, to null, so observers can tell "no id" from
        // "not known yet".
        Observer().SetParameter(core::modules::ParameterKey(keys::identifier_for_advertisers),
                                id ? engine::Value(*id) : engine::Value());
    };
    // A request may have completed before this call, and its event would not come again, so the id
    // is then published directly.
    if (module.IsCompletedRunStatusRequestInSession())
        publish();
    else
        completions_ = module.StatusRequestCompleted.Subscribe(publish);
}

} // namespace consent::tracking
