/*
 * Runs the root view of a visual step: it shows the blackout, takes in the pieces and reports how
 * the player went on. After initialisation the Add methods pair a view with its container and data
 * and pass both to AddNestedElementView. Actions of the pieces arrive in HandleActionDone, which
 * writes the name of the pressed button to the model's token. Clear undoes what the step did,
 * including the canvases it put on objects outside itself.
 */
#include "game/tutorial/views/step_view.h"

#include "engine/graphics/screen.h"
#include "game/window_layer/api/action_type.h"
#include "library/ui_framework/windows/safe_area.h"

namespace tutorial::views {

void TutorialGraphStepView::OnInitialize() {
    PlaceUnder(ViewModel().parent);
    // The window has passed the safe area to its parts before this view was added.
    for (auto* const part : GetObject().FindAll<ui_framework::windows::SafeAreaHelperComponent>())
        part->ApplySafeArea(GetWorld().Part<engine::graphics::Screen>().SafeArea());
    ray_cast_blocker_->SetActive(ViewModel().step_config.block_ray_cast);
    // Replaces the routine of the step before, so an older delay can't bring up its mask in this
    // step.
    blackout_update_ = UpdateBlackout();
    blackout_update_.Start();
}

// With no blackout both masks go off and the routine ends. With a delay of 2 they go off, and the
// chosen one appears two seconds later. With a delay of 0 nothing is hidden first.
engine::Routine TutorialGraphStepView::UpdateBlackout() {
    const TutorialVisualStepConfig& config = ViewModel().step_config;
    // Without a delay the blackout of the last step stays until this one's is shown, or the screen would flash.
    if (!config.blackout || config.mask_delay > 0) ShowBlackout(std::nullopt);
    if (!config.blackout) co_return;
    // The config is a reference into the view model and is read again after this wait, so the
    // routine must not outlive the model.
    co_await engine::Seconds(config.mask_delay);
    if (hard_mask_blackout_) ShowBlackout(config.mask_type);
}

// At most one mask is on afterwards. An empty type equals neither value, so it turns both off.
void TutorialGraphStepView::ShowBlackout(std::optional<TutorialGraphMaskType> type) {
    hard_mask_blackout_->SetActive(type == TutorialGraphMaskType::Hard);
    graph_soft_mask_view_holder_->GetObject().SetActive(type == TutorialGraphMaskType::Soft);
}

void TutorialGraphStepView::HandleActionDone(const UiActionArgs& action) {
    using enum UiElementActionType;
    const UiElementActionType type = action.action_type;
    // Other actions of the pieces are dropped here and don't move the tutorial on.
    if (type != TutorialMessageBoxContinueButtonClicked && type != TutorialTapToContinueButtonClicked &&
        type != TutorialButtonSkipClicked)
        return;
    // A listener to the token may give this view its next model, which has another token.
    const auto token = ViewModel().continue_button_click_token;
    // The value is the name given by the pressed view, such as "skip_steps". The local shared
    // pointer keeps the token alive until all listeners have run.
    token->SetValue(action.data.GetValue<std::string>());
}

// The routine goes first, so it can't show a mask on a cleared view. Highlighted objects belong to
// others and outlive the step: their canvases must go, or they would stay on top and throw when
// highlighted again. An object destroyed meanwhile has left an empty reference, which is skipped.
void TutorialGraphStepView::Clear() {
    blackout_update_ = {};
    TutorialGraphViewElement::Clear();
    for (const auto& canvas : std::exchange(highlighted_element_canvases_, {}))
        if (canvas) canvas->GetObject().Remove(*canvas);
}

// --- the pieces ---

void TutorialGraphStepView::AddElementProxy(TutorialGraphElementProxyView& view, RegisteredUiElement& parent,
                                            RegisteredUiElementsStorage& elements, render::IGameRenderManager& cameras,
                                            const TutorialElementProxyConfig& config, const std::string& window_token) {
    AddNestedElementView(view, {elements_proxy_container_, parent, &elements, &cameras, config, window_token});
}

void TutorialGraphStepView::AddHand(HandView& view, RectTransform& from, RectTransform& to,
                                    const TutorialHandConfig& config,
                                    const std::optional<TutorialHandMoveConfig>& move) {
    AddNestedElementView(view, {hand_container_, from, to, config, move});
}

void TutorialGraphStepView::AddMessageBox(MessageBoxView& view, SceneObject* element,
                                          const TutorialMessageBoxConfig& config) {
    // The element may be null here, and the box then has no object to stand at.
    AddNestedElementView(view, {config, message_box_container_, element});
}

void TutorialGraphStepView::AddBubble(TutorialGraphBubbleView& view, SceneObject& element,
                                      const TutorialBubbleConfig& config) {
    AddNestedElementView(view, {config, bubble_container_, element});
}

void TutorialGraphStepView::AddTapToContinueView(TutorialGraphTapToContinueView& view,
                                                 const TutorialTapToContinueConfig& config) {
    AddNestedElementView(view, {config, tap_to_continue_container_});
}

void TutorialGraphStepView::AddButtonSkipView(TutorialGraphButtonSkipView& view) {
    AddNestedElementView(view, {button_skip_container_});
}

void TutorialGraphStepView::AddHardMaskElement(MaskElementView& view, const TutorialMaskData& mask) {
    AddNestedElementView(view, {hard_mask_container_, mask});
}

void TutorialGraphStepView::AddTutorialClickTargetElement(TutorialGraphClickTargetView& view,
                                                          RegisteredClickableUiElement& target) {
    // Shares its container with the pointer event targets.
    AddNestedElementView(view, {button_container_, target});
}

void TutorialGraphStepView::AddTutorialPointerEventHandlerTargetElement(
    TutorialGraphPointerEventHandlerTargetView& view, RegisteredPointerEventHandlerUiElement& target) {
    AddNestedElementView(view, {button_container_, target});
}

void TutorialGraphStepView::AddSoftMask(std::vector<TutorialMaskData> masks) {
    // The holder is part of this view's own template and doesn't come from the provider. The
    // camera is taken from the model, so the step must be initialised first.
    AddNestedElementView(*graph_soft_mask_view_holder_, {ViewModel().ui_camera, std::move(masks)});
}

void TutorialGraphStepView::AddElementHighlightedEffect(SceneObject& element) {
    // Clear removes the canvases it finds in the list, so an object's own canvas must never get
    // there. This also refuses to highlight an object twice in one step.
    if (element.Get<engine::ui::Canvas>())
        throw engine::StateError("Element : " + element.name + " already contain Canvas component");
    auto& canvas = element.Add<engine::ui::Canvas>();
    // Lets the layer and order below count instead of those of the surrounding canvas.
    canvas.overrides_sorting = true;
    canvas.sorting_layer = engine::graphics::SortingLayerByName("Tutorial");
    canvas.sorting_order = 100;
    highlighted_element_canvases_.push_back(canvas);
}

} // namespace tutorial::views
