/*
 * Implements payment for a turn from a balance or by a rewarded advertisement, and the factory
 * that picks a controller by price type. Each controller keeps its availability flag current
 * through subscriptions, so the flag can be watched without asking again. Payment is a separate
 * step that yields a result, at once for a balance and after the showing for an advertisement.
 */
#include "game/events/daily_spin/purchases.h"

#include "game/economy/api/reward_names.h"

namespace events::daily_spin {

using economy::rewards::RewardsMetaConst;

UserProfileItemSpinPurchaseController::UserProfileItemSpinPurchaseController(
    int price, game_foundation::user_data::UserProfileItemInt& item)
    : price_(price), item_(item) {
    // Takes any arguments, so the same code serves the event and the direct call below, which sets
    // the flag before the first change of balance.
    const auto update = [this](auto&&...) { is_available_.SetValue(item_.IsEnough(price_)); };
    update();
    balance_ = item_.Updated.Subscribe(update);
}

engine::Task<SpinPurchaseResultModel> UserProfileItemSpinPurchaseController::Purchase() {
    item_.ChangeValue(-price_,
                      {economy::rewards::RewardModificationReason::DailySpin, RewardsMetaConst::DailySpinDescription});
    return SpinPurchaseResultModel{.is_success = true};
}

RewardedAdSpinPurchaseController::RewardedAdSpinPurchaseController(std::string unit_id, ads::IAdManager& ads)
    : unit_id_(std::move(unit_id)), ads_(ads) {
    ads_ready_ = ads_.Ready.Subscribe(this, &RewardedAdSpinPurchaseController::WatchUnit);
    WatchUnit();
}

// Runs at construction and again when the manager reports ready, because until then there is no
// unit to subscribe to.
void RewardedAdSpinPurchaseController::WatchUnit() {
    if (auto* const unit = Unit())
        unit_ready_ = unit->ReadyStateChanged.Subscribe([this](bool) { UpdateAvailability(); });
    UpdateAvailability();
}

void RewardedAdSpinPurchaseController::UpdateAvailability() {
    const auto* const unit = Unit();
    is_available_.SetValue(unit && unit->IsAdReady() && unit->IsAvailable());
}

engine::Task<SpinPurchaseResultModel> RewardedAdSpinPurchaseController::Purchase() {
    auto* const unit = Unit();
    if (!unit) return SpinPurchaseResultModel{};
    // Shared with the callback, which may be called long after this method has returned.
    const auto outcome = std::make_shared<engine::Completion<SpinPurchaseResultModel>>();
    unit->ShowAd({"daily_spin", ""},
                 [outcome](bool is_rewarded) { outcome->TrySet(SpinPurchaseResultModel{is_rewarded}); });
    return outcome->Task();
}

std::unique_ptr<ISpinPurchaseController> SpinPurchaseControllersFactory::CreateSpinPurchaseController(
    const SpinDataModel& spin) const {
    switch (spin.price_type) {
        case SpinPriceType::Free:
        case SpinPriceType::Ad:
            return std::make_unique<FreeSpinPurchaseController>();
        case SpinPriceType::Gems:
            return std::make_unique<UserProfileItemSpinPurchaseController>(spin.price_count, wallet_.Gems());
        default:
            return nullptr;
    }
}

} // namespace events::daily_spin
