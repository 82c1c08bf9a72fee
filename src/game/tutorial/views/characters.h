// Figures that come in and speak. Each showing and hiding ends when its animator has reached its state.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/tutorial/views/hand.h"

namespace tutorial::views {

struct TutorialGraphCharacterViewModel {
    Ref<SceneObject> parent;
    TutorialCharacterConfig config;
};

class TutorialGraphCharacterView final : public TutorialGraphSpecificViewElement<TutorialGraphCharacterViewModel> {
public:
    // The figure may be relied on only after the returned task has ended, so a caller whose next
    // step needs it on screen awaits this, and Hide likewise.
    engine::Task<> Show();
    engine::Task<> Hide();
    // Where the character's bubble sits.
    const Ref<SceneObject>& BubbleParent() const { return bubble_parent_; }

    // The texts name the fields for the type's description. They are separate from the members'
    // names, so renaming a member leaves them as they are.
    static void Describe(auto& type) {
        type.Field("animator", &TutorialGraphCharacterView::animator_);
        type.Field("flipping_container", &TutorialGraphCharacterView::flipping_container_);
        type.Field("bubble_parent", &TutorialGraphCharacterView::bubble_parent_);
    }

private:
    void OnInitialize() override;

    Ref<engine::animation::Animator> animator_;
    Ref<SceneObject> flipping_container_, bubble_parent_;
};

struct TutorialGraphCharacterBubbleViewModel {
    // Two separate objects, so the bubble's parent need not be the object that gives it its
    // position.
    Ref<SceneObject> parent, bubble_position_holder;
    TutorialCharacterBubbleConfig config;
};

class TutorialGraphCharacterBubbleView final
    : public TutorialGraphSpecificViewElement<TutorialGraphCharacterBubbleViewModel> {
public:
    engine::Task<> Show();
    engine::Task<> Hide();
    void Clear() override;

    static void Describe(auto& type) {
        type.Field("animator", &TutorialGraphCharacterBubbleView::animator_);
        type.Field("localize", &TutorialGraphCharacterBubbleView::localize_);
        type.Field("hand_view", &TutorialGraphCharacterBubbleView::hand_view_);
    }

private:
    void OnInitialize() override;
    engine::Routine ShowHand();

    Ref<engine::animation::Animator> animator_;
    Ref<engine::texts::LocalizedText> localize_;
    Ref<HandView> hand_view_;
    // A member, so that methods other than the one that starts the routine can reach it, Clear
    // among them.
    engine::Routine hand_showing_;
};

struct TutorialGraphCharactersViewModel {
    Ref<SceneObject> parent;
};

// Holds characters and their bubbles by the character's id. What can't be done is an error in the log, and a view that
// is refused goes back to its pool.
class TutorialGraphCharactersView final : public TutorialGraphSpecificViewElement<TutorialGraphCharactersViewModel> {
public:
    // A bubble alone is enough: with no characters and one bubble left this is still true.
    bool AnyElements() const { return !characters_.empty() || !bubbles_.empty(); }
    bool HasCharacter(const std::string& id) const { return characters_.contains(id); }
    bool HasCharacterBubble(const std::string& id) const { return bubbles_.contains(id); }

    // The config is a copy that belongs to the task, however long it waits. The view is only a
    // reference and has to outlive the task.
    engine::Task<> AddCharacterView(TutorialGraphCharacterView& view, TutorialCharacterConfig config);
    // Ends the blackout, too, whichever character has brought it.
    engine::Task<> RemoveCharacterView(std::string id);
    engine::Task<> AddCharacterBubbleView(TutorialGraphCharacterBubbleView& view, TutorialCharacterBubbleConfig config);
    // The id is taken by value: a reference to the map's own key would dangle if its entry were
    // erased during the wait.
    engine::Task<> RemoveCharacterBubbleView(std::string id);

    engine::Task<> EnableBlackout();
    engine::Task<> DisableBlackout();

    static void Describe(auto& type) {
        type.Field("characters_container", &TutorialGraphCharactersView::characters_container_);
        type.Field("bubble_container", &TutorialGraphCharactersView::bubble_container_);
        type.Field("blackout_animator", &TutorialGraphCharactersView::blackout_animator_);
    }

private:
    void OnInitialize() override { PlaceUnder(ViewModel().parent); }

    Ref<SceneObject> characters_container_, bubble_container_;
    Ref<engine::animation::Animator> blackout_animator_;
    // There is at most one view for an id. The map is sorted by id, so walking it does not give
    // the order in which the characters came.
    std::map<std::string, Ref<TutorialGraphCharacterView>> characters_;
    std::map<std::string, Ref<TutorialGraphCharacterBubbleView>> bubbles_;
};

} // namespace tutorial::views
