/*
 * Keeps a buy button in step with the prices of its product. Each change of availability leads to
 * `UpdateView`, which chooses one price and derives everything from it: whether the button reacts,
 * which content is shown, the text, the decoration and the countdown. The decoration goes through
 * an observed value, so the binding exchanges the picture by itself. The countdown is a routine
 * that each update stops and, if needed, starts anew.
 */
#include "game/feature_windows/purchases/buy_button.h"

#include "engine/base/text.h"
#include "game/feature_windows/purchases/selling_scenario.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/shop/api/store_names.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/controls/finger_guard.h"

namespace feature_windows::purchases {

using shop::StoreNamesHelper;

std::string PriceTextOf(const shop::IPriceController& price) {
    const std::string text = price.GetPriceString();
    // Takes off a leading tag with the space behind it: in "<sprite=3> 100" the end is found at 9
    // and the text goes on at 11 with "100". A text without the tag, or without "> " after it,
    // stays whole.
    const std::size_t tag_end = text.starts_with("<sprite=") ? text.find("> ") : text.npos;
    return tag_end == text.npos ? text : text.substr(tag_end + 2);
}

void BuyButtonView::OnModelResolve() {
    // Not every template has a registered element, so the id is set only where there is one.
    if (auto* const element = GetObject().Get<RegisteredUiElement>())
        element->id = StoreNamesHelper::GetProductRegisteredElementId(ViewModel().product->Id());
    UpdateView();
}

void BuyButtonView::Bind(BindingsProvider& bindings) {
    bindings.BindReference([this] { return decoration_.Value(); })
        .ToState([this] { return !decoration_.Value().Guid().empty(); })
        .ToHierarchy(button_visual_parent_)
        .UpdateWhen(decoration_);
}

void BuyButtonView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(button_, UiElementActionType::BuyButtonClicked, ICustomObject(ViewModel().product));
    // Follows all prices, not just the one shown, because a change in another one can make that
    // the first payable price.
    for (const Price& price : ViewModel().product->PurchaseMethods())
        subscriptions += price->AvailabilityChanged.Subscribe([this] { UpdateView(); });
}

void BuyButtonView::UpdateView() {
    const auto& prices = ViewModel().product->PurchaseMethods();
    Price price = PayablePriceOf(*ViewModel().product);
    // Nothing can be paid, so the last price stands in. For a product with no prices at all it
    // stays null, which the tests below allow for.
    if (!price && !prices.empty()) price = prices.back();

    // Affordability is left out on purpose of this test: a price in gems that the player can't pay
    // still leaves the button active.
    const bool is_ready = price && price->IsReadyForPurchase();
    // An advertisement that is not ready tells how long that will take.
    const bool is_shown = is_ready || (price && price->Type() == StoreNamesHelper::AdPurchaseType);
    button_->SetInteractable(is_ready);
    // Who takes something free by mistake has lost nothing.
    const bool is_free = price && price->Type() == StoreNamesHelper::FreePurchaseType;
    button_->GetObject().GetOrAdd<controls::FingerGuard>().SetEnabled(!is_free);
    price_ready_content_->SetActive(is_shown);
    price_not_ready_content_->SetActive(!is_shown);
    // Off by default; `CountDown` turns it on again when there is a time to wait.
    countdown_->SetActive(false);
    if (is_shown && !custom_button_text_) button_text_->SetText(PriceTextOf(*price));
    decoration_.SetValue(DecorationOf(price.get()));
    // Ends the countdown of the earlier price, which would otherwise go on writing into the same
    // text.
    StopAllRoutines();
    if (price && price->GetTimeToNextFreeProduct() > engine::TimeSpan()) StartRoutine(CountDown(price));
}

Routine BuyButtonView::CountDown(Price price) {
    // Undoes what `UpdateView` has just set, so the countdown takes the place of the not-ready
    // content.
    price_not_ready_content_->SetActive(false);
    countdown_->SetActive(true);
    // Writes the time first and waits afterwards, so the text is right from the start. The loop
    // has no end of its own: it runs until `UpdateView` stops it or the object does.
    for (;; co_await engine::RealSeconds(1))
        time_left_->SetText(
            game_foundation::formatting::TimeFormatter::ToCounterTimeString(price->GetTimeToNextFreeProduct()));
}

SceneObjectReference BuyButtonView::DecorationOf(const shop::IPriceController* price) const {
    std::string key = price ? price->Type() : "";
    // Coins and gems share one purchase type, so the currency's name in lower case is the key:
    // "Gems" gives "gems".
    if (key == StoreNamesHelper::SoftPurchaseType)
        key = engine::Lowered(price->CurrencyName());
    else if (key == StoreNamesHelper::AdPurchaseType)
        key += price->IsReadyForPurchase() && price->IsEnoughResourcesForPurchase() ? "" : "_cooldown";
    else if (key != StoreNamesHelper::HardPurchaseType && key != StoreNamesHelper::FreePurchaseType)
        return visual_dictionary_->GetDefaultReference();
    const SceneObjectReference* const decoration = visual_dictionary_->GetReference(key);
    return decoration ? *decoration : SceneObjectReference();
}

} // namespace feature_windows::purchases
