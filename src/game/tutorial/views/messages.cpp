/*
 * Places the pieces of a tutorial step that show text or wait for a press. On initialisation a
 * view reads its model, hangs its object under the parent and moves it into place, and those with
 * a button subscribe to its click. A press ends in OnActionDone with an action type and a short
 * name, and the step view reacts to the three types used here. The message box also loads a
 * background in a routine that may finish long after the box is shown.
 */
#include "game/tutorial/views/messages.h"

#include "engine/input/input.h"
#include "library/bundles/references/loading.h"

namespace tutorial::views {

// --- message boxes ---

void MessageBoxView::Awake() { usual_size_ = content_->SizeDelta(); }

void MessageBoxView::OnInitialize() {
    text_message_->SetTerm(ViewModel().config.message_text_localization_key);
    PlaceUnder(ViewModel().parent);
    PlaceBox();
    if (ViewModel().config.background_sprite_id.empty()) return;
    background_loading_ = LoadBackground();
    background_loading_.Start();
}

void MessageBoxView::PlaceBox() {
    const auto& [config, parent, element] = ViewModel();
    constexpr Vector2 middle{0.5f, 0.5f};
    content_->SetAnchors(config.override_anchors ? config.anchor_min : middle,
                         config.override_anchors ? config.anchor_max : middle);
    content_->SetPivot(config.override_anchors ? config.pivot : middle);
    SceneObject& box = content_->GetObject();
    MoveOver(box, element ? element->Position() : Vector3());
    // MoveOver works in world space, so depth and offset are settled afterwards in the parent's
    // space. A local position of (120, 40, -7) with an offset of (0, 50, 0) becomes (120, 90, 0).
    box.SetLocalPosition(Vector3(box.LocalPosition().XY(), 0) + config.offset);

    // The box may be a used copy, so the size from Awake is put back when the config gives none.
    // The fitter is on only then, or it would compete with the fixed size.
    content_->SetSize(config.override_box_size ? config.box_size : usual_size_);
    content_size_fitter_->SetEnabled(!config.override_box_size);
}

engine::Routine MessageBoxView::LoadBackground() {
    const auto& reference = background_sprites_->GetSpriteReferenceOrDefault(ViewModel().config.background_sprite_id);
    const auto sprite = co_await bundles::references::LoadRequired(reference);
    // Both are checked after the wait, in which the image may have gone.
    if (sprite && image_background_) image_background_->SetSprite(sprite);
}

void MessageBoxView::Clear() {
    // Lets go of a load still under way before the base clears the view.
    background_loading_ = {};
    TutorialGraphViewElement::Clear();
}

void MessageBoxWithButtonView::OnInitialize() {
    MessageBoxView::OnInitialize();
    continue_button_text_->SetTerm(std::string(terms_prefix) + ViewModel().config.button_text_localization_key);
    subscriptions += continue_button_->onClick.Subscribe(
        [this] { OnActionDone(UiElementActionType::TutorialMessageBoxContinueButtonClicked, "message_box"); });
}

// --- the rest ---

void TutorialGraphBubbleView::OnInitialize() {
    const auto& [config, parent, element] = ViewModel();
    if (pointer_) pointer_->SetActive(config.is_pointer);
    text_message_->SetTerm(std::string(terms_prefix) + config.message_text_localization_key);
    PlaceUnder(parent);
    // Unlike the message box, a bubble has no place to fall back to, so the element must be set.
    MoveOver(GetObject(), element->Position());
}

void TutorialGraphTapToContinueView::OnInitialize() {
    PlaceUnder(ViewModel().parent);
    RectOf(*this).SetAnchoredPosition(ViewModel().config.offset.XY());
    const bool is_seen = GetObject().IsActive();
    continue_button_->GetObject().SetActive(is_seen);
    // show_text decides about the words alone: without them the button still takes presses.
    content_->SetActive(is_seen && ViewModel().config.show_text);
    subscriptions += continue_button_->onClick.Subscribe([this] { Continue(); });
}

void TutorialGraphTapToContinueView::Update(float) {
    SceneObject& button = continue_button_->GetObject();
    if (!button.IsActive() || !GetWorld().Part<engine::input::Input>().WentDown(engine::input::Key::Back)) return;
    // An inactive button also marks the press as used, so the next Update returns early. It goes
    // off before Continue, because a new initialisation caused by Continue may turn it on again,
    // and that must last.
    button.SetActive(false);
    Continue();
}

void TutorialGraphButtonSkipView::OnInitialize() {
    PlaceUnder(ViewModel().parent);
    subscriptions += button_->onClick.Subscribe(
        [this] { OnActionDone(UiElementActionType::TutorialButtonSkipClicked, "skip_steps"); });
}

} // namespace tutorial::views
