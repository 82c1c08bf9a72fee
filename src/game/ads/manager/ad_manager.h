// The ad manager's implementation. Other rooms include `api/ad_manager.h`.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/ads/api/consent.h"
#include "game/ads/formats/storage.h"
#include "game/ads/manager/unit_controller.h"
#include "game/game_analytics/api/attribution.h"
#include "library/core/serialize/memento.h"

namespace ads::manager {

// Starts at WaitingCredentials. With the mediation it goes on to Initializing and from there to
// Ready or InitializationFailed; without it, straight to Ready.
NAMED_ENUM(AdManagerStates, std::int32_t, WaitingCredentials, Initializing, Ready, InitializationFailed)

// The units and the player's data, whoever delivers the advertisements.
class BaseAdManager : public IAdManager, public core::serialize::IMementoController {
public:
    bool IsReady() const final { return state_ == AdManagerStates::Ready; }

    void SetIsAvailable(bool is_available) override;
    // Says whether advertisements are wanted, not whether the manager has started: for that, ask
    // IsReady.
    bool IsAvailable() const final;
    // The player's switch alone. IsAvailable can be false while this is false too, when the start
    // condition of the config does not hold.
    bool IsDisabled() const final { return services_.user_data.GetIsDisabled(); }
    bool IsDisableAdAvailable() const final { return AdConfig().is_disable_ad_available; }

    // In the order of the config, and empty until InitializeMediation. An id that the config has
    // twice is listed twice.
    std::vector<std::string> AvailableUnits() const final;
    // Null for an unknown id. Finds a unit as soon as it is created, even before the manager is
    // ready. The manager keeps the ownership.
    IAdUnitController* GetUnitController(std::string_view id) final;
    std::vector<IAdUnitController*> GetUnitControllersByType(AdTypes type) final;
    // A default DateTime until the first advertisement of this run has ended; it is not part of
    // the memento.
    engine::DateTime LastAdFinishedTime() const final { return last_ad_finished_time_; }

    const AdConfigModel& AdConfig() const final { return config_.ConfigModel(); }
    const IAdConfigProvider* AdConfigProvider() const final { return &config_; }

    std::string MementoName() const final;
    // Holds the player's advertisement data only. The units and the state are built afresh in each
    // run.
    core::serialize::IDataRepository GetMemento() final;
    void SetMemento(const core::serialize::IDataRepository& memento) final;
    void Run() final {}
    void Stop() final {}

protected:
    BaseAdManager(const IAdConfigProvider& config, UnitServices services) : config_(config), services_(services) {}

    // A unit whose format the storage does not have is logged and left out.
    void CreateUnits(IAdImplementationsStorage& storage);
    // The last step of a start: the units must exist by now, since listeners of Ready may ask for
    // them at once.
    void BecomeReady();

    const IAdConfigProvider& config_;
    // Const, yet the player's data is changed through it: it refers to services that others own
    // and that must outlive the manager.
    const UnitServices services_;
    AdManagerStates state_ = AdManagerStates::WaitingCredentials;

private:
    void OnStarted(const IAdUnitController& unit);
    void OnFinished(const IAdUnitController& unit);

    // Held by pointer, because event handlers and callers keep the addresses of units.
    std::vector<std::unique_ptr<AdUnitController>> units_;
    // Declared after `units_` and so destroyed before them, since the handlers refer to the units.
    engine::Subscriptions unit_events_;
    engine::DateTime last_ad_finished_time_;
};

// Waits for the SDK's answer between creating the units and becoming ready, so units can exist
// that have no active format yet. It also keeps the SDK informed of the player's consent and asks
// for a save when advertisements are switched on or off.
class AdManager final : public BaseAdManager {
public:
    AdManager(IAdConfigProvider& config, AdUserDataProvider& user_data, game_foundation::clock::ITimeProvider& clock,
              formats::IAsyncProcessor& async_processor, personal_data::IPersonalDataConsentManager& consent,
              game_analytics::attribution::IAppsFlyerDataProvider& attribution,
              game_foundation::expressions::IExpressionsEvaluator& evaluator, engine::outside::IMediationSdk& sdk)
        : BaseAdManager(config, {user_data, clock, async_processor, evaluator}),
          consent_(consent),
          attribution_(attribution),
          sdk_(sdk) {}

    void InitializeMediation(bool is_debug) override;
    void ValidateIntegration() override;
    void SetIsAvailable(bool is_available) override;
    // Null until InitializeMediation has been called.
    IAdImplementationsStorage* AdImplementationsStorage() override { return storage_ ? &*storage_ : nullptr; }

private:
    void OnSdkInitialized(bool has_succeeded);
    void PassConsent();

    personal_data::IPersonalDataConsentManager& consent_;
    game_analytics::attribution::IAppsFlyerDataProvider& attribution_;
    engine::outside::IMediationSdk& sdk_;
    std::optional<formats::AdImplementationsStorage> storage_;
    // The first is taken before the SDK starts, the second only after it has succeeded, when the
    // first consent has been passed.
    engine::Subscription sdk_initialized_, consent_changes_;
};

// For a build without the mediation: every advertisement counts as watched at once. Switching them off is not saved by
// itself, so no build for players may register this one.
class EditorAdManager final : public BaseAdManager {
public:
    EditorAdManager(IAdConfigProvider& config, AdUserDataProvider& user_data,
                    game_foundation::clock::ITimeProvider& clock, formats::IAsyncProcessor& async_processor,
                    game_foundation::expressions::IExpressionsEvaluator& evaluator)
        : BaseAdManager(config, {user_data, clock, async_processor, evaluator}) {}

    void InitializeMediation(bool is_debug) override;
    void ValidateIntegration() override {}
    // Never null, unlike in AdManager: the storage is there from construction.
    IAdImplementationsStorage* AdImplementationsStorage() override { return &storage_; }

private:
    formats::EditorAdImplementationsStorage storage_;
};

} // namespace ads::manager
