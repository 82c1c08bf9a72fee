// Paying by watching an advertisement. It is shown over the scenario that is on top, which must be an
// `ExternalControlWindowScenario`, as the shop's is; over any other the payment fails.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/shop/api/store_names.h"
#include "game/shop/prices/price_controller.h"

namespace ui_framework::navigation {
struct ResumeScenarioModel;
}

namespace shop {

class RewardedAdPriceController final : public BasePriceController {
public:
    RewardedAdPriceController(std::string unit_id, ads::IAdManager& ads,
                              game_foundation::custom_events::ICustomEventsManager& bus);
    static std::string PriceTypeOf(const std::string& unit_id) { return "ad." + unit_id; }

    std::string Type() const override { return StoreNamesHelper::AdPurchaseType; }
    std::string CurrencyName() const override { return unit_id_; }
    std::int32_t Price() const override { return 1; }
    // The views that are left, or the time until the next one.
    std::string GetPriceString() const override;
    bool IsReadyForPurchase() const override { return unit_ && unit_->IsAvailable(); }
    bool IsEnoughResourcesForPurchase() const override {
        return unit_ && unit_->GetViewsCount() < unit_->GetMaxViewsCount();
    }

private:
    void FindUnit(ads::IAdManager& ads);
    void InitiatePurchaseInternal() override;
    void OnResumed(const ui_framework::navigation::ResumeScenarioModel& resumption);

    const std::string unit_id_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    // Null until the ad manager is ready.
    ads::IAdUnitController* unit_ = nullptr;
    engine::Subscriptions availability_;
    engine::Subscription resumption_;
};

} // namespace shop
