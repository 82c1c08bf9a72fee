// Parts of the wheel's window: the buttons that turn it, a prize, and the panel that shows what was won.
#pragma once

#include "game/screens/wheel/view_models.h"
#include "game/window_layer/pictures/references_dictionary.h"

namespace screens::wheel {

// One class serves for each kind of payment. What differs comes from the model: the type sent with
// the click and the text of the price.
class DailySpinSpinView final : public BaseSpecificUiElementView<DailySpinSpinViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("spin_button", &DailySpinSpinView::spin_button_);
        type.Field("price_amount_label", &DailySpinSpinView::price_amount_label_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;

    Ref<Button> spin_button_;
    // May be missing.
    Ref<labels::UiTextView> price_amount_label_;
};

// Used for the won prize in the panel, where the model is made without glow and without a bubble.
class DailySpinRewardView final : public BaseSpecificUiElementView<DailySpinRewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("amount_label", &DailySpinRewardView::amount_label_);
        type.Field("glow_scene_object", &DailySpinRewardView::glow_scene_object_);
        type.Field("bubble", &DailySpinRewardView::bubble_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<labels::UiTextView> amount_label_;
    // May be missing.
    Ref<SceneObject> glow_scene_object_;
    // May be missing, and is then skipped. The check in Bind is for this view, not for the model,
    // whose bubble can be null on its own.
    Ref<BoundView> bubble_;
};

// Closing takes a round trip: the button sends an action, the scenario answers with the close
// event, and that event starts Close.
class DailySpinRewardsPanelView final : public BaseSpecificUiElementView<DailySpinRewardsPanelViewModel> {
    using Self = DailySpinRewardsPanelView;

public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("template_references", &Self::template_references_);
        type.Field("rewards_parent", &Self::rewards_parent_);
        type.Field("hide_rewards_button", &Self::hide_rewards_button_);
        type.Field("animator", &Self::animator_);
        type.Field("close_animation_trigger_name", &Self::close_animation_trigger_name_);
        type.Field("closed_animation_state_name", &Self::closed_animation_state_name_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void OnStartActive() override;
    // Resets the panel's model after the wait for the closed state, so the prize stays set while
    // the animation plays.
    engine::Routine Close();

    // Bind searches it by the model's reward_id for the template of the prize's view.
    std::shared_ptr<pictures::SceneObjectReferencesDictionary> template_references_;
    Ref<SceneObject> rewards_parent_;
    Ref<Button> hide_rewards_button_;
    Ref<engine::animation::Animator> animator_;
    // Close sets the first as a trigger and then waits for the second as a state. They belong
    // together: the trigger has to lead the animator to that state.
    std::string close_animation_trigger_name_ = "CloseAward", closed_animation_state_name_ = "AwardClosed";
    // Set by the first close event and cleared at the next OnStartActive, so each activation
    // starts Close at most once.
    bool is_closing_ = false;
};

} // namespace screens::wheel
