/*
 * Reduces a failed payment to the window that explains it, and wires the buttons of the timeout
 * and too-few-currency windows. The price is read once, when the model is made; the error scenario
 * later works from that copy alone, logs it and completes into the chosen window. The two currency
 * windows share one button handler, which either goes back to the shop or opens it.
 */
#include "game/feature_windows/purchases/status_windows.h"

#include "game/feature_windows/api/not_enough_currency.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/screens/api/connection_lost.h"
#include "game/shop/api/shop_window.h"
#include "game/shop/api/store_names.h"

namespace feature_windows::purchases {

// The order decides when several flags are set: a deferred order comes before a failed one. A
// timeout counts only together with the purchase result flag: both at 1 give PurchaseTimeout,
// while a timeout alone falls through to the later checks.
static std::optional<ScenarioType> ErrorScenarioOf(const shop::IPriceController& method) {
    using Keys = shop::StoreNamesHelper;
    // Set means exactly 1; any other number counts as not set.
    const auto is = [&](std::string_view key) { return method.GetCustomNumber(key) == 1; };
    if (is(Keys::PurchaseDeferredKey)) return ScenarioType::PurchaseDeferred;
    if (is(Keys::PurchaseResultKey))
        return is(Keys::PurchaseTimeoutKey) ? ScenarioType::PurchaseTimeout : ScenarioType::UnsuccessfulPurchase;
    if (is(Keys::NetworkResultKey)) return ScenarioType::ConnectionLost;
    if (is(Keys::ServerResultKey)) return ScenarioType::ServerConnectionProblems;
    // The rewards could not be given. Money is taken by now, and brings them later; coins and gems are not.
    if (method.Result() == shop::PurchaseResults::Succeed)
        return method.Type() == Keys::HardPurchaseType ? ScenarioType::PurchaseTimeout
                                                       : ScenarioType::UnsuccessfulPurchase;
    return std::nullopt;
}

PurchaseErrorsCompositeWindowScenarioModel PurchaseErrorsCompositeWindowScenarioModel::Of(
    const shop::IPriceController& method) {
    // For a polymorphic type, typeid of a reference names the concrete class, so the log tells
    // which kind of price failed.
    return {ErrorScenarioOf(method), engine::NameOf(typeid(method))};
}

engine::Routine PurchaseErrorsCompositeWindowScenario::OnExecute() {
    const auto [next, method_name] = Model<PurchaseErrorsCompositeWindowScenarioModel>();
    if (!next) co_return CompleteScenario();
    game_foundation::logger::ProjectLogger::Log("[InApps] Purchase error: " + engine::ToText(*next) + ". " +
                                                method_name);
    // A lost connection goes on alone, as its window needs a model that says it was a purchase and
    // may be retried.
    if (next != ScenarioType::ConnectionLost) co_return CompleteScenario(*next);
    CompleteScenario(*next, screens::ConnectionLostWindowScenarioModel{screens::ConnectionLostStateType::WithRetry,
                                                                       screens::ConnectionLostWindowType::Purchase});
}

void PurchaseTimeoutWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::StoreTimeout);
    AddAction(WindowType::StoreTimeout, UiElementActionType::PurchaseTimeoutSupportButtonClicked,
              [this] { support_.ShowConversation(); });
}

void NotEnoughCurrencyScenario::InitActionsStorage() {
    CompleteOnClose(window_);
    AddAction(window_, shop_action_, [this] { GoToShop(); });
}

void NotEnoughCurrencyScenario::GoToShop() {
    const auto* const model = TryGetModel<NotEnoughCurrencyModel>();
    // Without a model, the token of the parent scenario stands in as the source.
    const std::string source = model ? model->source : ParentScenarioToken();
    // Coming from the shop, completing is enough; naming a successor here would open the shop from
    // within itself.
    if (source == engine::ToText(ScenarioType::Shop)) return CompleteScenario();
    CompleteScenario(ScenarioType::Shop, shop::ShopWindowScenarioModel{source, shop_page_});
}

} // namespace feature_windows::purchases
