// The windows that say how a purchase stands, or why it did not come about.
#pragma once

#include "game/ads/api/support_center.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/shop/api/store_manager.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::purchases {

using namespace window_layer;

// The player can't close it. Whoever opened it puts the window of the outcome in its place.
class WaitingTransactionWindowScenario final : public BaseWindowScenario {
public:
    WaitingTransactionWindowScenario() : BaseWindowScenario(ScenarioType::WaitingTransaction) {
        AddModalScenariosLock(this);
    }

private:
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::WaitingTransaction); }
};

// What the price said when its payment failed. The price itself may be gone by the time the waiting window has closed.
struct PurchaseErrorsCompositeWindowScenarioModel {
    static PurchaseErrorsCompositeWindowScenarioModel Of(const shop::IPriceController& method);

    // The window that fits the error; none for an unknown error.
    std::optional<ScenarioType> error_scenario;
    std::string method_name;
};

// Has no window: it gives its place to the window that fits the error.
class PurchaseErrorsCompositeWindowScenario final : public BaseWindowScenario {
public:
    PurchaseErrorsCompositeWindowScenario() : BaseWindowScenario(ScenarioType::PurchaseErrorComposite) {}

private:
    engine::Routine OnExecute() override;
};

class PurchaseTimeoutWindowScenario final : public BaseWindowScenario {
public:
    explicit PurchaseTimeoutWindowScenario(ads::support_center::ISupportCenterManager& support)
        : BaseWindowScenario(ScenarioType::PurchaseTimeout), support_(support) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::StoreTimeout); }

    ads::support_center::ISupportCenterManager& support_;
};

class PurchaseDeferredWindowScenario final : public BaseWindowScenario {
public:
    PurchaseDeferredWindowScenario() : BaseWindowScenario(ScenarioType::PurchaseDeferred) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::PurchaseDeferred); }
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::PurchaseDeferred); }
};

class UnsuccessfulPurchasePopupWindowScenario final : public BaseWindowScenario {
public:
    UnsuccessfulPurchasePopupWindowScenario() : BaseWindowScenario(ScenarioType::UnsuccessfulPurchase) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::UnsuccessfulPurchase); }
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::UnsuccessfulPurchase); }
};

// The base of the windows for too few gems or coins. Their button leads to the shop, or back to it.
class NotEnoughCurrencyScenario : public BaseWindowScenario {
protected:
    using Currency = game_foundation::user_data::UserProfileItemType;

    NotEnoughCurrencyScenario(ScenarioType type, WindowType window, UiElementActionType shop_action, Currency shop_page)
        : BaseWindowScenario(type), window_(window), shop_action_(shop_action), shop_page_(shop_page) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override { co_await AddWindow(window_); }
    void GoToShop();

    const WindowType window_;
    const UiElementActionType shop_action_;
    const Currency shop_page_;
};

struct NotEnoughGemsWindowScenario final : NotEnoughCurrencyScenario {
    NotEnoughGemsWindowScenario()
        : NotEnoughCurrencyScenario(ScenarioType::NotEnoughGems, WindowType::NotEnoughGems,
                                    UiElementActionType::NotEnoughGemsWindowShopButtonClicked, Currency::Unknown) {}
};

struct NotEnoughCoinsWindowScenario final : NotEnoughCurrencyScenario {
    NotEnoughCoinsWindowScenario()
        : NotEnoughCurrencyScenario(ScenarioType::NotEnoughCoins, WindowType::NotEnoughCoins,
                                    UiElementActionType::NotEnoughCoinsWindowShopButtonClicked, Currency::Coins) {}
};

} // namespace feature_windows::purchases
