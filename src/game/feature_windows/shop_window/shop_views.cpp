/*
 * Turns the store's layout into cards and keeps them in step with the player's choice.
 * `ShopCategoryPanelsViewModel` computes panels afresh from the layout, the active offers and the
 * selected category, and stores none of them. The views bind to these computations and name the
 * values that trigger a new one. A click on a category button only sends an action; the button and
 * the list react once the model's category changes.
 */
#include "game/feature_windows/shop_window/shop_views.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::shop_window {

// --- what is shown ---

bool ShopCategoryPanelsViewModel::HasCategory(std::string_view id) const {
    const auto& tab = current_shop_layout.Value();
    // Without a layout no category exists, so callers need no null check of their own.
    return tab && std::ranges::count(tab->categories, id, &shop::StoreCategoryDataModel::id) > 0;
}

std::vector<std::shared_ptr<ShopCategoryPanelViewModel>> ShopCategoryPanelsViewModel::GetCategoryPanelViewModels()
    const {
    std::vector<std::shared_ptr<ShopCategoryPanelViewModel>> panels;
    // Both conditions are needed: products are looked up in the store's manager, and categories
    // are read from the layout.
    if (!store.IsStoreReady() || !current_shop_layout.Value()) return panels;
    const auto& offers = active_offers_token.Value();
    // Counts across all categories, so the start animations run on from one panel to the next.
    // With a wait of 0.1 seconds and categories of three and two cards, the second category starts
    // at 0.3 and 0.4.
    int cards = 0;
    for (const shop::StoreCategoryDataModel& category : current_shop_layout.Value()->categories) {
        const auto panel = std::make_shared<ShopCategoryPanelViewModel>();
        panel->category_id = category.id;
        panel->item_parent_template = services.visuals.item_parent_template;
        for (const auto& entry : category.products) {
            const bool is_offer = !entry.offer_id.empty();
            // A plain product searches with an empty id here. Its result must not be used, which
            // is why `is_offer` guards both the skip and the timer below.
            const auto* const offer = engine::FirstWith(offers, &ActiveOfferViewModel::offer_id, entry.offer_id);
            if (is_offer && !offer) continue;
            // The counter grows only when a card is really made, so inactive offers and unknown
            // products leave no gap in the animation.
            if (const auto product = store.StoreManager()->Get(entry.id))
                panel->items.push_back(
                    std::make_shared<ShopItemViewModel>(services, product, is_offer ? offer->timer_controller : nullptr,
                                                        services.visuals.wait_time_before_animation * cards++));
            else
                game_foundation::logger::ProjectLogger::LogError("The shop's layout names no product: " + entry.id);
        }
        // A category can end up without cards, for example when it holds nothing but inactive
        // offers. It then gets no panel.
        if (!panel->items.empty()) panels.push_back(panel);
    }
    return panels;
}

std::vector<std::shared_ptr<ShopCategoryPanelViewModel>> ShopCategoryPanelsViewModel::ShownPanels() const {
    auto panels = GetCategoryPanelViewModels();
    // The check looks at the layout, not at the panels. A selected category whose offers are all
    // inactive therefore gives an empty list, and not the cards of the other categories.
    if (const std::string& selected = current_category_id.Value(); HasCategory(selected))
        std::erase_if(panels, [&](const auto& panel) { return panel->category_id != selected; });
    return panels;
}

std::shared_ptr<ShopMoreOffersViewModel> ShopCategoryPanelsViewModel::GetMoreOffersViewModel() const {
    if (!store.IsStoreReady() || !current_shop_layout.Value()) return nullptr;
    const auto& tabs = store.StoreLayoutProvider()->Tabs();
    // With a single tab there is nothing more to point to, and on later tabs the hint is not
    // shown.
    if (tabs.size() < 2 || tabs.front().id != current_shop_layout.Value()->id) return nullptr;
    std::size_t cards = 0;
    // The delay equals the number of cards in the whole tab, so this entry animates after the last
    // of them: five cards at 0.1 seconds give 0.5.
    for (const auto& panel : GetCategoryPanelViewModels()) cards += panel->items.size();
    return std::make_shared<ShopMoreOffersViewModel>(services.visuals.wait_time_before_animation * cards);
}

// --- the cards ---

void ShopCategoryPanelView::Awake() {
    const auto children = products_holder_->Children();
    // The children are copied first, so that the loop does not walk a list that destroying them
    // may change.
    for (SceneObject* const sample : std::vector(children.begin(), children.end())) sample->Destroy();
}

void ShopCategoryPanelView::Bind(BindingsProvider& bindings) {
    // Lootboxes go to a holder of their own. The id is compared literally, so renaming that
    // category in the layout would move its cards to the common holder.
    bindings.BindReference<ShopItemParentView>(ViewModel().item_parent_template)
        .ToListModel(ViewModel().items)
        .ToHierarchy(ViewModel().category_id == "lootbox_category" ? lootboxes_holder_ : products_holder_);
}

void ShopScrollView::Bind(BindingsProvider& bindings) {
    ShopCategoryPanelsViewModel& model = ViewModel();
    // Any of the three values rebuilds the panels, while the entry for more offers below follows
    // the layout alone.
    bindings.BindReference<ShopCategoryPanelView>(model.services.visuals.category_template)
        .ToListModel([&model] { return model.ShownPanels(); })
        .ToHierarchy(cards_holder_)
        .UpdateWhen(model.current_shop_layout, model.current_category_id, model.active_offers_token);
    bindings.BindReference<ShopMoreOffersView>(model.services.visuals.more_offers_template)
        .ToModel([&model] { return model.GetMoreOffersViewModel(); })
        .ToHierarchy(more_offers_holder_)
        .UpdateWhen(model.current_shop_layout);
}

void ShopScrollView::OnStartActive() {
    // A vertical position of 1 is the top of the list.
    const auto to_top = [this] { cards_scroll_->SetPosition({0, 1}); };
    to_top();
    // Changes of the active offers are left out on purpose of these subscriptions: they rebuild
    // cards but keep the scroll position.
    subscriptions += ViewModel().current_shop_layout.ModelChanged.Subscribe(to_top);
    subscriptions += ViewModel().current_category_id.ModelChanged.Subscribe(to_top);
}

// --- the categories ---

void ShopCategoryButtonView::OnButtonsSubscribe(ButtonsPool&) {
    // The same `category_name_` is sent here, compared with the selected id for the animator, and
    // looked up in the layout, so it must equal the category's id there.
    SendOnClick(button_, UiElementActionType::ShopCategoryButtonClicked, ICustomObject(category_name_));
}

void ShopCategoryButtonView::OnStartActive() {
    const auto show = [this](const std::string& id) { toggle_animator_->SetFlag("IsOn", id == category_name_); };
    // The subscription reports later changes only, so the current choice has to be applied once by
    // hand.
    show(ViewModel().current_category_id.Value());
    subscriptions += ViewModel().current_category_id.Changed.Subscribe(show);
}

void ShopCategoryPanelsView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(scroll_view_).ToModel(SharedViewModel());
    for (const auto& button : category_button_views_)
        bindings.BindInstance(button)
            .ToModel(SharedViewModel())
            .ToState([this, button] { return ViewModel().HasCategory(button->CategoryName()); })
            .UpdateWhen(ViewModel().current_shop_layout);
}

// --- the window ---

void ShopWindowView::Bind(BindingsProvider& bindings) {
    // `money` is read only for a panel that exists.
    if (coins_panel_) bindings.BindInstance(coins_panel_).ToModel(ViewModel().money->gold_model);
    if (gems_panel_) bindings.BindInstance(gems_panel_).ToModel(ViewModel().money->gems_model);
    // The model object stays the same when the store renews its products, so the token is what
    // forces a new binding.
    bindings.BindInstance(category_panels_view_).ToModel(ViewModel().category_panels_model).UpdateWhen(store_update_);
}

void ShopWindowView::OnStartActive() {
    subscriptions +=
        ViewModel().category_panels_model->store.InAppsInitialized.Subscribe([this] { store_update_.Raise(); });
}

} // namespace feature_windows::shop_window
