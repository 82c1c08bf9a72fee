// Shows characters and what they say. All of them share one view, which lies in the window of the first and is there
// until the last has gone. Each task ends with its animation.
#pragma once

#include "game/tutorial/views/provider.h"

namespace tutorial::steps {

class TutorialGraphCharactersVisualController {
    using Parent = engine::Ref<engine::scene::SceneObject>;

public:
    explicit TutorialGraphCharactersVisualController(views::TutorialGraphViewsProvider& views) : views_(views) {}

    // Nothing happens for a character that is there already.
    engine::Task<> AddCharacterView(views::TutorialCharacterConfig config, Parent parent);
    // Removes the character and its bubble.
    engine::Task<> RemoveCharacterView(std::string id);
    engine::Task<> AddCharacterBubbleView(views::TutorialCharacterBubbleConfig config, Parent parent);
    engine::Task<> RemoveCharacterBubbleView(std::string character_id);

private:
    views::TutorialGraphCharactersView& GetCharactersView(const Parent& parent);
    void ReleaseIfEmpty();

    views::TutorialGraphViewsProvider& views_;
    engine::Ref<views::TutorialGraphCharactersView> view_;
};

} // namespace tutorial::steps
