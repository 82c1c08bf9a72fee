/*
 * Declares the facade through which the daily spin is configured, saved and played. It owns the
 * config, the user data and the controllers, while the evaluator, clock, ticks and purchase
 * factory are references that must outlive it. `Initialize` and `Run` may come in either order,
 * and no controller exists until both have been called.
 */
#pragma once

#include "game/events/daily_spin/spin_controller.h"
#include "game/game_foundation/saving/save_utils.h"

namespace events::daily_spin {

// The config must hold a counter for each of these, or the start throws.
constexpr std::array all_price_types{SpinPriceType::Free, SpinPriceType::Ad, SpinPriceType::Gems};

class DailySpinFacade final : public IDailySpinFacade {
public:
    DailySpinFacade(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                    game_foundation::clock::ITimeProvider& clock,
                    game_foundation::engine_events::IEngineEventRaiser& ticks,
                    SpinPurchaseControllersFactory& purchases)
        : evaluator_(evaluator), clock_(clock), ticks_(ticks), purchases_(purchases) {}

    void Initialize(DailySpinConfigModel config) override;
    void ValidateFeature() override;
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() override {
        return is_feature_available_;
    }

    ISpinController* GetSpinController(SpinPriceType type) override;
    const SpinRewardsModel& GetPossibleSpinRewards() const override;
    void Reset() override;

    bool IsNotificationsEnabled() const override { return user_data_.is_notifications_enabled; }
    void SetIsNotificationsEnabled(bool is_enabled) override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::DailySpinSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    // Leaves the controllers and their countdowns as they are; it only keeps a later `Initialize`
    // from starting them.
    void Stop() override { is_run_ = false; }

private:
    void StartControllers();

    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    game_foundation::clock::ITimeProvider& clock_;
    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    SpinPurchaseControllersFactory& purchases_;

    DailySpinConfigModel config_;
    // The controllers keep a reference to this, so it is declared before them and destroyed after
    // them.
    DailySpinUserDataProvider user_data_;
    ui_framework::values::DynamicValueModel<bool> is_feature_available_;
    // A map never moves its elements, which keeps the pointers from `GetSpinController` valid.
    std::map<SpinPriceType, SpinController> controllers_;
    engine::Subscriptions controller_changes_;
    bool is_run_ = false, is_init_ = false;
};

} // namespace events::daily_spin
