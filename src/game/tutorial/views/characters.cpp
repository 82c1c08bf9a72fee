/*
 * Shows and hides characters and their bubbles by setting animator flags and waiting for a named
 * state. The view for all of them keeps characters and bubbles by character id: adding enters the
 * view in its map before it is animated, and removing takes it out before it is hidden and
 * destroyed. A bubble can only be added for a character that is there. Views can be destroyed
 * during a wait, which is why references are tested after it.
 */
#include "game/tutorial/views/characters.h"

namespace tutorial::views {

using engine::Task;

// An animator that sleeps, in a pool or in a window that was closed, would never get there.
static Task<> SetFlagAndWait(Ref<engine::animation::Animator> animator, std::string flag, bool value,
                             std::string state) {
    // The parameters are values because the coroutine outlives the call, and its callers pass
    // temporary strings.
    if (animator) animator->SetFlag(flag, value);
    // The wait also ends when the animator is destroyed, so its end does not prove that the state
    // was reached.
    co_await engine::Until(
        [=] { return !animator || !animator->IsActiveAndEnabled() || animator->CurrentState() == state; });
}

static void LogCharactersError(const std::string& text) { engine::LogError("views.TutorialGraphCharactersView", text); }

// --- a character ---

void TutorialGraphCharacterView::OnInitialize() {
    const auto& [parent, config] = ViewModel();
    PlaceUnder(parent);
    GetObject().SetLocalPosition({config.position, 0});
    // A scale of -1 on x mirrors the drawing; unmirrored, it looks to the right.
    flipping_container_->SetLocalScale({config.look_to_the_right ? 1.f : -1.f, 1, 1});
    animator_->SetFlag("IsVisible", false);
}

Task<> TutorialGraphCharacterView::Show() {
    // Set before IsVisible, so that the animator knows both when it begins to show the character.
    animator_->SetFlag("ShowFirst", ViewModel().config.show_first);
    return SetFlagAndWait(animator_, "IsVisible", true, "Idle");
}

Task<> TutorialGraphCharacterView::Hide() { return SetFlagAndWait(animator_, "IsVisible", false, "Hidden"); }

// --- its bubble ---

void TutorialGraphCharacterBubbleView::OnInitialize() {
    const auto& [parent, holder, config] = ViewModel();
    PlaceUnder(parent);
    // The bubble sits in the shared container; the character's holder only gives the position.
    MoveOver(GetObject(), holder->Position());
    localize_->SetTerm(config.localization_key);
    animator_->SetFlag("IsVisible", true);
    // Kept in a member so that Clear can end it during its wait.
    hand_showing_ = ShowHand();
    hand_showing_.Start();
}

engine::Routine TutorialGraphCharacterBubbleView::ShowHand() {
    // Hidden even when no hand is wanted, as the hand could otherwise be visible from the start.
    hand_view_->GetObject().SetActive(false);
    if (!ViewModel().config.show_hand) co_return;
    co_await engine::Seconds(3);
    if (!hand_view_) co_return;
    hand_view_->GetObject().SetActive(true);
    hand_view_->TapOnBubble();
}

Task<> TutorialGraphCharacterBubbleView::Show() { return SetFlagAndWait(animator_, "IsVisible", true, "Idle"); }
Task<> TutorialGraphCharacterBubbleView::Hide() { return SetFlagAndWait(animator_, "IsVisible", false, "Hidden"); }

// Drops the routine first, or the hand could still appear after the view was cleared.
void TutorialGraphCharacterBubbleView::Clear() {
    hand_showing_ = {};
    TutorialGraphViewElement::Clear();
}

// --- all of them ---

Task<> TutorialGraphCharactersView::AddCharacterView(TutorialGraphCharacterView& view, TutorialCharacterConfig config) {
    if (HasCharacter(config.id)) {
        // A refused view is destroyed here and not given back, so the caller must not use it
        // afterwards.
        DestroyViewElement(view);
        co_return LogCharactersError("Character view with id " + config.id + " already exists!");
    }
    // The local reference is tested after the blackout, which is awaited first: the view may be
    // gone by then, and there is nothing left to show.
    const Ref<TutorialGraphCharacterView> character = characters_[config.id] = view;
    AddNestedElementView(view, {characters_container_, config});
    if (config.blackout) co_await EnableBlackout();
    if (character) co_await character->Show();
}

Task<> TutorialGraphCharactersView::RemoveCharacterView(std::string id) {
    if (!HasCharacter(id)) co_return LogCharactersError("There is no character view with id " + id + "!");
    // This view may itself be destroyed during the waits, and `self` tells whether its members can
    // still be used.
    const Ref<TutorialGraphCharactersView> self(this);
    // Taken out before the waits, so the id is free at once while the old character is still
    // hiding.
    const auto character = characters_.extract(id).mapped();
    co_await DisableBlackout();
    if (character) co_await character->Hide();
    if (self && character) RemoveNestedElementView(*character);
}

Task<> TutorialGraphCharactersView::AddCharacterBubbleView(TutorialGraphCharacterBubbleView& view,
                                                           TutorialCharacterBubbleConfig config) {
    const std::string& id = config.character_id;
    if (HasCharacterBubble(id) || !HasCharacter(id)) {
        DestroyViewElement(view);
        // If both reasons hold, the existing bubble is the one reported.
        co_return LogCharactersError(HasCharacterBubble(id)
                                         ? "Bubble view for character " + id + " already exists!"
                                         : "Can not add bubble view: there is no character view with id " + id + "!");
    }
    bubbles_[id] = view;
    AddNestedElementView(view, {bubble_container_, characters_[id]->BubbleParent(), config});
    co_await view.Show();
}

Task<> TutorialGraphCharactersView::RemoveCharacterBubbleView(std::string id) {
    if (!HasCharacterBubble(id)) co_return LogCharactersError("There is no bubble view with id " + id + "!");
    const Ref<TutorialGraphCharactersView> self(this);
    // As with a character, the entry goes before the animation; the character itself stays.
    const auto bubble = bubbles_.extract(id).mapped();
    co_await bubble->Hide();
    if (self && bubble) RemoveNestedElementView(*bubble);
}

// Both directions drive the same flag but wait for different states: "Fade" when switched on,
// "Idle" when switched off.
Task<> TutorialGraphCharactersView::EnableBlackout() {
    return SetFlagAndWait(blackout_animator_, "Fade", true, "Fade");
}
Task<> TutorialGraphCharactersView::DisableBlackout() {
    return SetFlagAndWait(blackout_animator_, "Fade", false, "Idle");
}

} // namespace tutorial::views
