/*
 * Keeps the list of passed tutorials and raises `MementoChanged` when a call changes it, while a
 * restored save replaces the list silently.
 */
#include "game/tutorial/simple/tutorials.h"

#include "engine/base/first_with.h"

namespace tutorial::simple {

using core::serialize::IDataRepository;

// An id without a record counts as not passed.
bool TutorialsFacade::IsTutorialPassed(std::string_view id) const {
    const auto* const found = engine::FirstWith(tutorials_, &TutorialUserDataModel::id, id);
    return found && found->is_passed;
}

void TutorialsFacade::SetTutorialPassed(std::string_view id) {
    auto found = std::ranges::find(tutorials_, id, &TutorialUserDataModel::id);
    if (found == tutorials_.end()) found = tutorials_.insert(found, {.id = std::string(id)});
    // `exchange` returns the old flag, so passing a tutorial twice raises the events once.
    if (std::exchange(found->is_passed, true)) return;
    TutorialPassed.Raise(std::string(id));
    MementoChanged.Raise(*this);
}

void TutorialsFacade::ResetTutorial(std::string_view id) {
    const auto found = std::ranges::find(tutorials_, id, &TutorialUserDataModel::id);
    if (found == tutorials_.end()) return;
    // The record goes entirely; if passed again, the tutorial joins the end of the list.
    tutorials_.erase(found);
    MementoChanged.Raise(*this);
}

IDataRepository TutorialsFacade::GetMemento() {
    IDataRepository memento;
    memento.Put("tutorials", tutorials_);
    return memento;
}

void TutorialsFacade::SetMemento(const IDataRepository& memento) {
    tutorials_ = memento.GetArray<TutorialUserDataModel>("tutorials");
}

} // namespace tutorial::simple
