// The root of a visual step. It has a container for each kind of piece, the blackout, and what blocks the touches.
#pragma once

#include "engine/ui/canvas.h"
#include "game/tutorial/views/hand.h"
#include "game/tutorial/views/masks.h"
#include "game/tutorial/views/messages.h"
#include "game/tutorial/views/targets.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace tutorial::views {

// Takes the name of the button by which the player goes on.
using ContinueToken = ui_framework::values::DynamicValueModel<std::string>;

// The token is shared with whoever waits for the player. It must be set, since a press writes to
// it without a check. The config is a copy, so the step doesn't depend on where it came from.
struct StepViewModel {
    Ref<engine::graphics::Camera> ui_camera;
    Ref<SceneObject> parent;
    TutorialVisualStepConfig step_config;
    std::shared_ptr<ContinueToken> continue_button_click_token;
};

// Initialise it first, then add pieces, then clear it. It can be given a new model for the next
// step, and the blackout is handled so that it can stay on between the two.
class TutorialGraphStepView final : public TutorialGraphSpecificViewElement<StepViewModel> {
    using Self = TutorialGraphStepView;

public:
    // --- each takes a view from the provider over, until it is cleared ---
    void AddElementProxy(TutorialGraphElementProxyView& view, RegisteredUiElement& parent,
                         RegisteredUiElementsStorage& elements, render::IGameRenderManager& cameras,
                         const TutorialElementProxyConfig& config, const std::string& window_token);
    // Takes two places, for a hand that may move between them; whether and how it does is up to
    // the optional move.
    void AddHand(HandView& view, RectTransform& from, RectTransform& to, const TutorialHandConfig& config,
                 const std::optional<TutorialHandMoveConfig>& move);
    // The element is a pointer because a message box can do without one.
    void AddMessageBox(MessageBoxView& view, SceneObject* element, const TutorialMessageBoxConfig& config);
    // The element is a reference, as a bubble can't be placed without it.
    void AddBubble(TutorialGraphBubbleView& view, SceneObject& element, const TutorialBubbleConfig& config);
    void AddTapToContinueView(TutorialGraphTapToContinueView& view, const TutorialTapToContinueConfig& config);
    void AddButtonSkipView(TutorialGraphButtonSkipView& view);
    // Adds one shape per call, while AddSoftMask takes all its masks together.
    void AddHardMaskElement(MaskElementView& view, const TutorialMaskData& mask);
    void AddTutorialClickTargetElement(TutorialGraphClickTargetView& view, RegisteredClickableUiElement& target);
    void AddTutorialPointerEventHandlerTargetElement(TutorialGraphPointerEventHandlerTargetView& view,
                                                     RegisteredPointerEventHandlerUiElement& target);

    // Takes the list by value and moves it on, so a caller that no longer needs its list can move
    // it in.
    void AddSoftMask(std::vector<TutorialMaskData> masks);
    // Draws the object above everything. Throws `StateError` for one that has a canvas of its own.
    void AddElementHighlightedEffect(SceneObject& element);

    // Also takes the added canvases off the highlighted objects, so it must run even when the
    // pieces are gone already.
    void Clear() override;

    static void Describe(auto& type) {
        type.Field("hard_mask_blackout", &Self::hard_mask_blackout_);
        type.Field("button_container", &Self::button_container_);
        type.Field("message_box_container", &Self::message_box_container_);
        type.Field("bubble_container", &Self::bubble_container_);
        type.Field("tap_to_continue_container", &Self::tap_to_continue_container_);
        type.Field("button_skip_container", &Self::button_skip_container_);
        type.Field("hand_container", &Self::hand_container_);
        type.Field("ray_cast_blocker", &Self::ray_cast_blocker_);
        type.Field("graph_soft_mask_view_holder", &Self::graph_soft_mask_view_holder_);
        type.Field("hard_mask_container", &Self::hard_mask_container_);
        type.Field("elements_proxy_container", &Self::elements_proxy_container_);
    }

private:
    void OnInitialize() override;
    // Receives the actions of the nested pieces and lets through only the three that mean going
    // on.
    void HandleActionDone(const UiActionArgs& action) override;
    engine::Routine UpdateBlackout();
    // Empty hides both masks.
    void ShowBlackout(std::optional<TutorialGraphMaskType> type);

    // The first is also used after the delay to tell whether the view's objects still exist.
    Ref<SceneObject> hard_mask_blackout_, ray_cast_blocker_;
    // Both the switch for the soft blackout and the view that receives the masks.
    Ref<TutorialGraphSoftMaskHolderView> graph_soft_mask_view_holder_;
    // Separate parents keep each kind of piece in its own place among the siblings, whatever the
    // order in which they are added.
    Ref<SceneObject> button_container_, message_box_container_, bubble_container_, tap_to_continue_container_,
        button_skip_container_, hand_container_, hard_mask_container_, elements_proxy_container_;

    // The canvases this step has added to objects it doesn't own. Clear empties the list, and
    // entries may have become empty by then.
    std::vector<Ref<engine::ui::Canvas>> highlighted_element_canvases_;
    // Kept so that a new step or Clear can drop a delay that is still running.
    engine::Routine blackout_update_;
};

} // namespace tutorial::views
