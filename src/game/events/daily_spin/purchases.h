// The ways in which a turn of the wheel is paid.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/events/api/daily_spin.h"
#include "game/game_foundation/user_data/currencies.h"

namespace events::daily_spin {

struct SpinPurchaseResultModel {
    bool is_success = false;
};

// Follows the balance or the advertisement that pays for a turn, for as long as it lives.
class ISpinPurchaseController {
public:
    virtual ~ISpinPurchaseController() = default;

    ui_framework::values::IDynamicValueModelReadonly<bool>& IsPurchaseAvailableToken() { return is_available_; }
    // Pays without looking at `IsPurchaseAvailableToken`.
    virtual engine::Task<SpinPurchaseResultModel> Purchase() = 0;

protected:
    ui_framework::values::DynamicValueModel<bool> is_available_;
};

class FreeSpinPurchaseController final : public ISpinPurchaseController {
public:
    FreeSpinPurchaseController() { is_available_.SetValue(true); }
    engine::Task<SpinPurchaseResultModel> Purchase() override { return SpinPurchaseResultModel{.is_success = true}; }
};

class UserProfileItemSpinPurchaseController final : public ISpinPurchaseController {
public:
    UserProfileItemSpinPurchaseController(int price, game_foundation::user_data::UserProfileItemInt& item);
    engine::Task<SpinPurchaseResultModel> Purchase() override;

private:
    const int price_;
    game_foundation::user_data::UserProfileItemInt& item_;
    engine::Subscription balance_;
};

// For a wheel without a window of its own to show the advertisement.
class RewardedAdSpinPurchaseController final : public ISpinPurchaseController {
public:
    RewardedAdSpinPurchaseController(std::string unit_id, ads::IAdManager& ads);
    engine::Task<SpinPurchaseResultModel> Purchase() override;

private:
    ads::IAdUnitController* Unit() const { return ads_.IsReady() ? ads_.GetUnitController(unit_id_) : nullptr; }
    void WatchUnit();
    void UpdateAvailability();

    const std::string unit_id_;
    ads::IAdManager& ads_;
    engine::Subscription ads_ready_, unit_ready_;
};

class SpinPurchaseControllersFactory {
public:
    explicit SpinPurchaseControllersFactory(game_foundation::user_data::IUserProfileDataProvider& wallet)
        : wallet_(wallet) {}

    // Null for `Undefined`. A turn of the type `Ad` costs nothing here: the window has shown the advertisement.
    std::unique_ptr<ISpinPurchaseController> CreateSpinPurchaseController(const SpinDataModel& spin) const;

private:
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
};

} // namespace events::daily_spin
