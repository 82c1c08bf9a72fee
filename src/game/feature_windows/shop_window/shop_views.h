// The shop's window: the player's money, a button for each category, and the cards of the chosen one.
#pragma once

#include "engine/ui/scroll.h"
#include "game/feature_windows/shop_window/cards.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_layout.h"
#include "game/window_layer/hud/currency_panel.h"

namespace feature_windows::shop_window {

struct ActiveOfferViewModel {
    std::string offer_id;
    labels::Countdown* timer_controller = nullptr;

    bool operator==(const ActiveOfferViewModel&) const = default;
};

struct ShopCategoryPanelViewModel final : IViewModelMarkup {
    std::string category_id;
    SceneObjectReference item_parent_template;
    std::vector<std::shared_ptr<ShopItemViewModel>> items;
};

// What the shop shows now. The scenario changes it, and the views follow.
struct ShopCategoryPanelsViewModel final : IViewModelMarkup {
    ShopCategoryPanelsViewModel(shop::IStoreFacade& store, ShopServices& services) : store(store), services(services) {}

    bool HasCategory(std::string_view id) const;
    // A panel for each category of the tab that has any card. An offer has its card only while it is active.
    std::vector<std::shared_ptr<ShopCategoryPanelViewModel>> GetCategoryPanelViewModels() const;
    // The panel of the selected category, or all panels when the tab lacks that category.
    std::vector<std::shared_ptr<ShopCategoryPanelViewModel>> ShownPanels() const;
    // Null unless the first of several tabs is shown.
    std::shared_ptr<ShopMoreOffersViewModel> GetMoreOffersViewModel() const;

    shop::IStoreFacade& store;
    ShopServices& services;
    // Null until the store is ready.
    DynamicValueModel<std::shared_ptr<shop::StoreTabModel>> current_shop_layout;
    // Empty when no category is selected.
    DynamicValueModel<std::string> current_category_id;
    DynamicValueModel<std::vector<ActiveOfferViewModel>> active_offers_token;
};

struct ShopWindowViewModel {
    std::shared_ptr<hud::HudPanelViewModel> money;
    std::shared_ptr<ShopCategoryPanelsViewModel> category_panels_model;
};

// The cards of one category. The cards that its template brings are only samples, and are removed.
class ShopCategoryPanelView final : public BaseSpecificUiElementView<ShopCategoryPanelViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("products_holder", &ShopCategoryPanelView::products_holder_);
        type.Field("lootboxes_holder", &ShopCategoryPanelView::lootboxes_holder_);
    }

private:
    void Awake() override;
    void Bind(BindingsProvider& bindings) override;

    Ref<SceneObject> products_holder_, lootboxes_holder_;
};

// The list of cards. It starts from the top whenever it shows others.
class ShopScrollView final : public BaseSpecificUiElementView<ShopCategoryPanelsViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("cards_scroll", &ShopScrollView::cards_scroll_);
        type.Field("cards_holder", &ShopScrollView::cards_holder_);
        type.Field("more_offers_holder", &ShopScrollView::more_offers_holder_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    Ref<engine::ui::ScrollRect> cards_scroll_;
    Ref<SceneObject> cards_holder_, more_offers_holder_;
};

// Sends `ShopCategoryButtonClicked` with its category's id. Its animator follows the choice with the flag "IsOn".
class ShopCategoryButtonView final : public BaseSpecificUiElementView<ShopCategoryPanelsViewModel> {
public:
    const std::string& CategoryName() const { return category_name_; }

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("button", &ShopCategoryButtonView::button_);
        type.Field("category_name", &ShopCategoryButtonView::category_name_);
        type.Field("toggle_animator", &ShopCategoryButtonView::toggle_animator_);
    }

private:
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void OnStartActive() override;

    Ref<Button> button_;
    std::string category_name_;
    Ref<Animator> toggle_animator_;
};

// The list with the buttons of those categories that the tab has.
class ShopCategoryPanelsView final : public BaseSpecificUiElementView<ShopCategoryPanelsViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("category_button_views", &ShopCategoryPanelsView::category_button_views_);
        type.Field("scroll_view", &ShopCategoryPanelsView::scroll_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    std::vector<Ref<ShopCategoryButtonView>> category_button_views_;
    Ref<ShopScrollView> scroll_view_;
};

// Builds its cards once more when things can be bought for money, as the store then makes all products anew.
class ShopWindowView final : public BaseSpecificUiElementView<ShopWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("coins_panel", &ShopWindowView::coins_panel_);
        type.Field("gems_panel", &ShopWindowView::gems_panel_);
        type.Field("category_panels_view", &ShopWindowView::category_panels_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    // Both may be missing.
    Ref<hud::CurrencyPanelView> coins_panel_, gems_panel_;
    Ref<ShopCategoryPanelsView> category_panels_view_;

    ManualModelChangeToken store_update_;
};

} // namespace feature_windows::shop_window
