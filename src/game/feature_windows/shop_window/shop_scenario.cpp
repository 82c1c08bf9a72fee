/*
 * Runs the shop's window, from its opening through tabs, categories and purchases to its end. The
 * scenario and the window share one model, `shown_`: button actions and events of the store and
 * the offers change its values, and the window is not touched directly. Buying itself is left to
 * the base scenario; this one decides which way a click goes. While the shop covers the location,
 * that camera is switched off, and it has to be on again when the scenario finishes.
 */
#include "game/feature_windows/shop_window/shop_scenario.h"

#include "engine/base/guarded.h"
#include "game/feature_windows/api/bubble.h"
#include "game/feature_windows/api/not_enough_currency.h"
#include "game/feature_windows/reward_previews/previews.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/screens/api/connection_lost.h"
#include "game/shop/api/shop_window.h"
#include "game/shop/api/store_names.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::shop_window {

using game_foundation::logger::ProjectLogger;
using shop::ShopWindowScenarioModel;
using shop::StoreNamesHelper;

// The type asked of each object must be the one the view has packed into it, as with
// LootboxInfoRequest from the chest's card.
void ShopWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    constexpr auto window = WindowType::Shop;
    CompleteOnClose(window);
    AddAction(window, BuyButtonClicked, [this](const ICustomObject& product) {
        HandleBuyButtonClicked(*product.GetValue<purchases::Product>());
    });
    AddAction(window, ShopCategoryButtonClicked,
              [this](const ICustomObject& id) { HandleCategoryButtonClicked(id.GetValue<std::string>()); });
    AddAction(window, ShopLootboxInfoButtonClicked,
              [this](const ICustomObject& request) { ShowChestContents(request.GetValue<LootboxInfoRequest>()); });
    AddAction(window, ShopMoreOffersPressed, [this] {
        // Tabs count from 0, so this is the second one. A layout with a single tab makes ShowTab
        // throw.
        ShowTab(1);
        SendStoreOpenedEvent();
    });
}

Routine ShopWindowScenario::OnExecute() {
    // The parent's token must be the name of a scenario type. The check comes first, so a wrong
    // one stops the shop before anything is subscribed or opened.
    if (!engine::ParseEnum<ScenarioType>(ParentScenarioToken()))
        throw engine::ArgumentError("Invalid ParentScenarioToken: " + ParentScenarioToken());
    placements_.SetPlacement(app::navigation::NavigationPlacementType::PurchasingPlace,
                             {ScenarioToken(), Model<ShopWindowScenarioModel>().location_source});
    // Has to exist before the calls below, since the first tab and the list of offers are written
    // into it.
    shown_ = std::make_shared<ShopCategoryPanelsViewModel>(store, services_);
    // The window opens either way. If the store is not ready yet, the tab is filled in when the
    // event comes.
    if (store.IsStoreReady())
        ShowFirstTab();
    else
        subscriptions += store.StoreReady.Subscribe([this] { ShowFirstTab(); });
    WatchPurchases();
    WatchOffers();
    co_await AddWindow(WindowType::Shop, ShopWindowViewModel{panels_.Hud(), shown_});
    // Must follow the awaited opening, because the method does nothing until the window is open.
    StopDrawingWhatIsCovered();
}

// The board or the map would cost as much as the scrolling cards. Every window that opens has them drawn again.
void ShopWindowScenario::StopDrawingWhatIsCovered() {
    // The scenario may have ended while the opening was awaited. Without the check for running,
    // the camera would then be switched off after Finish had switched it on, and nothing here
    // would turn it on again.
    if (IsRunning() && IsWindowOpened(WindowType::Shop)) cameras_.LocationCamera().SetEnabled(false);
}

void ShopWindowScenario::Resume(const ResumeScenarioModel& model) {
    // The window that has just closed above the shop had the location drawn again, so it is
    // switched off once more.
    StopDrawingWhatIsCovered();
    SellingScenario::Resume(model);
}

engine::Task<> ShopWindowScenario::Finish() {
    // Done without asking whether the camera was off, so each way of ending leaves it on.
    cameras_.LocationCamera().SetEnabled(true);
    return SellingScenario::Finish();
}

// --- tabs and categories ---

void ShopWindowScenario::ShowFirstTab() {
    // The tab comes first: the categories below are read from the current layout.
    ShowTab(0);
    const auto& categories = shown_->current_shop_layout.Value()->categories;
    const UserProfileItemType wanted = Model<ShopWindowScenarioModel>().user_profile_item_type;
    std::string id = categories.empty() ? "" : categories.front().id;
    // Without a wish the first category is chosen. With one, the layout provider names the
    // category, and if it knows none, the id is empty; the first category is no substitute.
    if (wanted != UserProfileItemType::Unknown)
        id = store.StoreLayoutProvider()->GetCategoryAccordingToProfileItemType(wanted).value_or("");
    // An id that the shown model does not have, for instance one from another tab, becomes empty,
    // which stands for no chosen category.
    shown_->current_category_id.SetValue(shown_->HasCategory(id) ? id : "");
    SendStoreOpenedEvent();
}

void ShopWindowScenario::ShowTab(std::size_t index) {
    const auto& tabs = store.StoreLayoutProvider()->Tabs();
    if (index >= tabs.size()) throw engine::ArgumentError("Invalid store layout index: " + std::to_string(index));
    // The model gets its own tab object, made from the provider's, so views can hold on to it by
    // shared ownership.
    shown_->current_shop_layout.SetValue(std::make_shared<shop::StoreTabModel>(tabs[index]));
}

// Reports the tab that is current, so it has to be called after ShowTab, as both callers do.
void ShopWindowScenario::SendStoreOpenedEvent() {
    engine::Guarded("feature_windows.ShopWindowScenario", [this] {
        bus_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::StoreOpened,
                        {{"store_page", shown_->current_shop_layout.Value()},
                         {"location_from", Model<ShopWindowScenarioModel>().location_source}});
    });
}

// A wrong id is logged and leaves the current category as it was; it does not throw, unlike a
// wrong tab index.
void ShopWindowScenario::HandleCategoryButtonClicked(const std::string& id) {
    if (id.empty()) return ProjectLogger::LogError("[ShopWindowScenario] Category name is null or empty.");
    if (!shown_->HasCategory(id))
        return ProjectLogger::LogError("[ShopWindowScenario] Category with name '" + id + "' not found.");
    shown_->current_category_id.SetValue(id);
}

void ShopWindowScenario::ShowChestContents(const LootboxInfoRequest& request) {
    const auto& rewards = request.product->Rewards().rewards;
    // The first chest among the rewards is described, wherever it stands in the list. A product
    // without one opens no bubble.
    const auto chest = std::ranges::find_if(rewards, reward_previews::IsChest);
    if (chest == rewards.end()) return;
    AddModalScenario(ScenarioType::Bubble,
                     BubbleWindowScenarioModel{.bubble_position = request.position,
                                               .description = services_.rewards.localization.GetValue("Shop/MayHold"),
                                               .chest_id = chest->reward});
}

// --- buying ---

void ShopWindowScenario::HandleBuyButtonClicked(const shop::IStoreProductRuntimeReadonly& product) {
    // If this returns true, the click starts nothing new.
    if (EndEarlierPurchase(product.Id())) return;

    const purchases::Price price = purchases::PayablePriceOf(product);
    const auto& prices = product.PurchaseMethods();
    // The same window for coins as for gems: coins are bought with gems.
    if (!price && !prices.empty() && prices.back()->Type() == StoreNamesHelper::SoftPurchaseType)
        return AddModalScenario(ScenarioType::NotEnoughGems, NotEnoughGemsWindowScenarioModel{ScenarioToken()});

    const bool is_money = price && price->Type() == StoreNamesHelper::HardPurchaseType;
    if (!price || (is_money && IsOffline()))
        return AddModalScenario(ScenarioType::ConnectionLost, screens::ConnectionLostWindowScenarioModel{
                                                                  screens::ConnectionLostStateType::Default,
                                                                  screens::ConnectionLostWindowType::Purchase});
    // The price is set from here on. Paying with money goes behind a waiting window; the other
    // prices are paid directly.
    is_money ? InitiatePurchaseBehindWaitingWindow(product.Id(), price) : InitiatePurchase(product.Id(), *price);
}

void ShopWindowScenario::HandlePurchaseDone(const shop::PurchaseDoneArgs& purchase) {
    SellingScenario::HandlePurchaseDone(purchase);
    // Reads the mark and clears it in one step. If two offers have expired since the last
    // purchase, the list is rebuilt once for both. The base runs first, so the purchase is dealt
    // with before the cards change.
    if (std::exchange(any_offer_expired_, false)) UpdateActiveOffersToken();
}

// --- offers ---

void ShopWindowScenario::WatchOffers() {
    using Reason = economy::offers::OfferDeactivationReason;
    any_offer_expired_ = false;
    UpdateActiveOffersToken();
    subscriptions += offers_.OfferActivated.Subscribe([this](const auto&) { UpdateActiveOffersToken(); });
    subscriptions += offers_.ProfileReplaced.Subscribe([this] { UpdateActiveOffersToken(); });
    // A bought offer leaves the list at once. An expired one is only marked, and its card stays
    // until a purchase is done or another event rebuilds the list. Other reasons change nothing
    // here.
    subscriptions += offers_.OfferDeactivated.Subscribe([this](const auto& ended) {
        if (ended.reason == Reason::Purchase) UpdateActiveOffersToken();
        if (ended.reason == Reason::Expiration) any_offer_expired_ = true;
    });
}

void ShopWindowScenario::UpdateActiveOffersToken() {
    // The list is built anew each time rather than edited, so it matches the active offers at that
    // moment. Each entry points to a countdown it does not own, which has to live as long as the
    // entry is used.
    std::vector<ActiveOfferViewModel> active;
    for (const economy::offers::OfferModel& offer : offers_.ActiveOffers())
        active.push_back({offer.offer_id, &offers_.GetOfferTimerController(offer.offer_id)});
    shown_->active_offers_token.SetValue(std::move(active));
}

} // namespace feature_windows::shop_window
