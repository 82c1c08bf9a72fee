/*
 * Puts one module in front of the AppsFlyer SDK. The AppsFlyer id, tracking, cross-promotion and
 * invite links go straight to the SDK, while the start, the currency, the revenue records and the
 * conversion and attribution data have state that is kept here. `Init` comes before `Start`, as
 * `AppsFlyerBuilder::CreateModule` calls them in its automatic modes. The SDK is only referred to,
 * so it must outlive the module.
 */
#pragma once

#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "library/analytics_clients/apps_flyer/config.h"
#include "library/core/runtime/timers.h"

namespace apps_flyer {

// Keeps a revenue record and its parameters together, so that they can be stored in
// `revenue_before_start_` and handed to `InvokeLogAdRevenue` as one value.
struct AdRevenueModel {
    engine::outside::IAppsFlyerSdk::AdRevenue revenue_data;
    Parameters parameters;
    std::string ToString() const;
};

class AppsFlyerDecorator final : public IAppsFlyerDecorator {
public:
    // Members are built in the order of their declaration, not of this list: `connections_` must
    // stay declared before `sdk_`, which dereferences the pointer stored in it. That pointer must
    // not be null, which `AppsFlyerBuilder::Validation` checks.
    AppsFlyerDecorator(Config config, Connections connections, std::shared_ptr<core::logging::ILogging> logger)
        : config_(std::move(config)),
          connections_(std::move(connections)),
          sdk_(*connections_.sdk),
          logger_(std::move(logger)) {}

    void Init() override;
    void Start() override;
    bool IsInited() const override { return is_inited_; }
    bool IsStarted() const override { return is_started_; }

    std::string Id() const override { return sdk_.GetAppsFlyerId(); }
    std::string AppId() const override { return config_.app_id; }
    // The SDK's switch has the opposite sense: `true` here becomes `StopSdk(false)`.
    void SetTrackingEnabled(bool is_enabled) override { sdk_.StopSdk(!is_enabled); }
    void SetCurrencyCode(const std::string& code) override;

    // Returns a reference to the member, so a caller sees later changes and must not keep it
    // longer than the module.
    const CallbackData& ConversionData() const override { return conversion_data_; }
    const CallbackData& AttributionData() const override { return attribution_data_; }

    void LogEvent(const std::string& name, const engine::Dictionary& parameters) override;
    void LogAdRevenue(std::string monetization_network, MediationNetwork mediation_network, double revenue,
                      std::optional<std::string> currency, Parameters parameters) override;

    void RecordCrossPromoImpression(std::string app_id, std::string campaign, Parameters parameters) override {
        sdk_.RecordCrossPromoteImpression(std::move(app_id), std::move(campaign), std::move(parameters));
    }
    void AttributeAndOpenStore(std::string app_id, std::string campaign, Parameters parameters) override {
        sdk_.AttributeAndOpenStore(std::move(app_id), std::move(campaign), std::move(parameters));
    }
    void SetAppInviteOneLinkID(std::string id) override { sdk_.SetAppInviteOneLinkId(std::move(id)); }
    void GenerateUserInviteLink(Parameters parameters) override { sdk_.GenerateUserInviteLink(std::move(parameters)); }

private:
    std::string DeviceUid() const;
    bool IsConditionsCompleted();
    void WaitForConditions();
    void StartSdk();
    void TrackUninstalls();
    void InvokeLogAdRevenue(const AdRevenueModel& model);

    void ListenToSdk();
    void TakeConversionData(const std::string& json);
    void TakeAttributionData(const std::string& json);
    void OpenStore(const std::string& link);

    core::logging::LoggerFacade Info() const { return core::logging::IsInfo(logger_.get(), this); }
    core::logging::LoggerFacade Debug() const { return core::logging::IsDebug(logger_.get(), this); }

    const Config config_;
    Connections connections_;
    engine::outside::IAppsFlyerSdk& sdk_;
    const std::shared_ptr<core::logging::ILogging> logger_;

    // `AppsflyerController` reads `is_inited_` to decide whether to publish the ids at once or
    // after `InitEvent`.
    bool is_inited_ = false, is_started_ = false;
    std::string currency_ = default_currency;
    CallbackData conversion_data_, attribution_data_;
    std::vector<AdRevenueModel> revenue_before_start_;
    // Checks the conditions for the start again; exists only while they are not met.
    std::optional<core::runtime::TimerOnFrameLogic> next_look_;
    // Members are destroyed in reverse order, so the subscriptions and the timer go before the
    // data above them.
    engine::Subscriptions callbacks_;
    engine::Subscription push_token_;
};

} // namespace apps_flyer
