/*
 * Adds and removes tutorial characters and their bubbles as tasks around one shared view.
 * `GetCharactersView` makes the view on first need, and `ReleaseIfEmpty` destroys it once it holds
 * nothing. Tasks can interleave at each `co_await`, so `view_` may change across one.
 */
#include "game/tutorial/steps/characters_controller.h"

#include "game/game_foundation/logger/project_logger.h"
#include "game/tutorial/views/characters.h"

namespace tutorial::steps {

using engine::Task;
using game_foundation::logger::ProjectLogger;

// The arguments come by value because the task may go on after the caller's own are gone.
Task<> TutorialGraphCharactersVisualController::AddCharacterView(views::TutorialCharacterConfig config, Parent parent) {
    co_await views_.LoadViewElements();
    // Asked after the wait, since another task may have added the character meanwhile.
    if (view_ && view_->HasCharacter(config.id)) co_return;
    auto& character = views_.GetTutorialCharacterView(config.template_id);
    co_await GetCharactersView(parent).AddCharacterView(character, config);
}

Task<> TutorialGraphCharactersVisualController::RemoveCharacterView(std::string id) {
    if (!view_)
        co_return ProjectLogger::LogWarning(
            "Can not remove tutorial character view: there is no characters view object!");
    // Detached, so the bubble leaves alongside the character instead of before it.
    if (view_->HasCharacterBubble(id)) view_->RemoveCharacterBubbleView(id).Detach();
    co_await view_->RemoveCharacterView(id);
    ReleaseIfEmpty();
}

Task<> TutorialGraphCharactersVisualController::AddCharacterBubbleView(views::TutorialCharacterBubbleConfig config,
                                                                       Parent parent) {
    co_await views_.LoadViewElements();
    auto& bubble = views_.GetTutorialCharacterBubbleView(config.bubble_orientation);
    co_await GetCharactersView(parent).AddCharacterBubbleView(bubble, config);
    ReleaseIfEmpty();
}

Task<> TutorialGraphCharactersVisualController::RemoveCharacterBubbleView(std::string character_id) {
    if (!view_)
        co_return ProjectLogger::LogWarning(
            "Can not remove tutorial character bubble view: there is no characters view object!");
    co_await view_->RemoveCharacterBubbleView(character_id);
    ReleaseIfEmpty();
}

views::TutorialGraphCharactersView& TutorialGraphCharactersVisualController::GetCharactersView(const Parent& parent) {
    // The parent matters only when the view is made; later calls with another parent still get the
    // existing view.
    if (!view_) {
        view_ = views_.GetTutorialCharactersView();
        view_->Initialize({parent});
    }
    return *view_;
}

void TutorialGraphCharactersVisualController::ReleaseIfEmpty() {
    // `view_` is cleared along with the destruction, so the next addition makes a new view.
    if (view_ && !view_->AnyElements()) views::DestroyViewElement(*std::exchange(view_, nullptr));
}

} // namespace tutorial::steps
