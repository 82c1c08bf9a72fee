#pragma once

#include "game/feature_windows/vocabulary.h"
#include "game/shop/api/store_manager.h"

namespace feature_windows::purchases {

// What the price says, without the tag for a picture in the line: the button's decoration is that picture.
std::string PriceTextOf(const shop::IPriceController& price);

struct BuyButtonViewModel final : IViewModelMarkup {
    explicit BuyButtonViewModel(std::shared_ptr<shop::IStoreProductRuntimeReadonly> product)
        : product(std::move(product)) {}

    const std::shared_ptr<shop::IStoreProductRuntimeReadonly> product;
};

// Shows the first price that can be paid, or else the last, and follows all of them. For a free product that was taken
// it counts down to the next one. Sends `BuyButtonClicked` with the product. Its registered element is called
// "product." and the product's id.
class BuyButtonView final : public BaseSpecificUiElementView<BuyButtonViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("button", &BuyButtonView::button_);
        type.Field("button_text", &BuyButtonView::button_text_);
        type.Field("custom_button_text", &BuyButtonView::custom_button_text_);
        type.Field("price_ready_content", &BuyButtonView::price_ready_content_);
        type.Field("price_not_ready_content", &BuyButtonView::price_not_ready_content_);
        type.Field("countdown", &BuyButtonView::countdown_);
        type.Field("time_left", &BuyButtonView::time_left_);
        type.Field("visual_dictionary", &BuyButtonView::visual_dictionary_);
        type.Field("button_visual_transform_parent", &BuyButtonView::button_visual_parent_);
    }

private:
    void OnModelResolve() override;
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    // Once more, as the countdown runs only in an active object.
    void OnStartActive() override { UpdateView(); }
    void UpdateView();
    Routine CountDown(std::shared_ptr<shop::IPriceController> price);
    SceneObjectReference DecorationOf(const shop::IPriceController* price) const;

    Ref<Button> button_;
    Ref<Text> button_text_;
    // The template has words of its own in place of the price.
    bool custom_button_text_ = false;
    Ref<SceneObject> price_ready_content_, price_not_ready_content_;
    // Shown instead of `price_not_ready_content` while it is known how long the player has to wait.
    Ref<SceneObject> countdown_;
    Ref<Text> time_left_;
    // The decorations, with the keys "hard", "free", "coins", "gems", "ad" and "ad_cooldown".
    std::shared_ptr<pictures::SceneObjectReferencesDictionary> visual_dictionary_;
    Ref<SceneObject> button_visual_parent_;

    // The picture on the button; empty for a price without one.
    DynamicValueModel<SceneObjectReference> decoration_;
};

} // namespace feature_windows::purchases
