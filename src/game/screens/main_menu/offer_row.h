// The row of icons in the main menu, one for each offer that is active.
#pragma once

#include "game/app/api/skins.h"
#include "game/economy/api/offer_models.h"
#include "game/window_layer/labels/timer_views.h"

namespace screens::main_menu {

using namespace window_layer;

// Pairs an offer with the view model of its countdown. The offer is taken by value and moved in,
// so the icon keeps its own copy even when the list it came from changes.
struct OfferIconViewModel final : IViewModelMarkup {
    OfferIconViewModel(economy::offers::OfferModel offer, labels::Countdown& countdown)
        : offer_model(std::move(offer)), timer(std::make_shared<labels::TimerViewModel>(countdown)) {}

    // Constant for the life of the icon. A changed offer needs a new view model, and the factory
    // makes new ones at each update of the row.
    const economy::offers::OfferModel offer_model;
    const std::shared_ptr<labels::TimerViewModel> timer;
};

// What the factory and the row's view share: the factory puts in a new list, and the view rebuilds
// its holders from it.
struct OffersHolderViewModel final : IViewModelMarkup {
    // Replaced as a whole through `SetValue`, which is what the view waits for. An empty vector
    // gives a row without icons.
    DynamicValueModel<std::vector<std::shared_ptr<OfferIconViewModel>>> active_offers;
};

// Sends `MainMenuWindowOfferClicked` with the offer's id.
class OfferIconView final : public BaseSpecificUiElementView<OfferIconViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("timer_view", &OfferIconView::timer_view_);
        type.Field("button", &OfferIconView::button_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;

    Ref<labels::TimerView> timer_view_; // may be missing
    Ref<Button> button_;
};

// One place in the row. It loads the icon template for its offer's visual id.
class OfferIconHolderView final : public BaseSpecificUiElementView<OfferIconViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("icons_skins_provider", &OfferIconHolderView::icons_skins_provider_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Set through `Describe`. `Bind` asks it for a template by the offer's visual id, so offers
    // can look different and still share this holder.
    std::shared_ptr<app::skins::SkinsProvider> icons_skins_provider_;
};

// Makes a copy of `holder_template_` under `offers_parent_` for each entry of the list.
class OffersHolderView final : public BaseSpecificUiElementView<OffersHolderViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("offer_icon_view_holder_template", &OffersHolderView::holder_template_);
        type.Field("offers_parent", &OffersHolderView::offers_parent_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<OfferIconHolderView> holder_template_;
    Ref<SceneObject> offers_parent_;
};

} // namespace screens::main_menu
