/*
 * Builds the row of offers from the outside in: the row makes a holder for each active offer, the
 * holder creates the icon that fits the offer's visual id, and the icon shows the timer and
 * reports clicks. Holder and icon share one view model, so the offer is the same in both.
 */
#include "game/screens/main_menu/offer_row.h"

#include "game/window_layer/api/action_type.h"

namespace screens::main_menu {

void OfferIconView::Bind(BindingsProvider& bindings) {
    if (timer_view_) bindings.BindInstance(timer_view_).ToModel(ViewModel().timer);
}

void OfferIconView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(button_, UiElementActionType::MainMenuWindowOfferClicked,
                ICustomObject(ViewModel().offer_model.offer_id));
}

void OfferIconHolderView::Bind(BindingsProvider& bindings) {
    const auto& offer = ViewModel().offer_model;
    bindings
        .BindBlueprint<OfferIconView>(
            [this, &offer] { return icons_skins_provider_->GetTemplate(offer.visual_model.offer_visual_id); })
        .ToModel(SharedViewModel())
        .WithName(offer.offer_id)
        .DestroyOnClear();
}

void OffersHolderView::Bind(BindingsProvider& bindings) {
    auto& offers = ViewModel().active_offers;
    // The list is read through a function, so that `UpdateWhen` can fetch the new vector when the
    // factory replaces it.
    bindings.BindTemplate(holder_template_)
        .ToListModel([&offers] { return offers.Value(); })
        .ToHierarchy(offers_parent_)
        .UpdateWhen(offers);
}

} // namespace screens::main_menu
