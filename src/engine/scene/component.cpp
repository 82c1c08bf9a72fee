/*
 * Switches components on and off and runs their routines. A change of the enabled flag goes to the
 * owning object, which works out whether the component is now active. Routines live in a list made
 * on the first start, and are found by number, with 0 meaning that none is running.
 */
#include "engine/scene/component.h"

#include "engine/scene/world.h"

namespace engine::scene {

int detail::NextTypeNumber() {
    static int last = 0;
    return ++last;
}

World& Component::GetWorld() const { return object_->GetWorld(); }

void Component::SetEnabled(bool enabled) {
    if (is_enabled_ == enabled) return;
    is_enabled_ = enabled;
    object_->RefreshComponent(*this);
}

Component::RoutineId Component::StartRoutine(Routine routine) {
    static RoutineId last = 0;
    const RoutineId id = ++last;
    if (!object_->IsActive()) return 0;
    if (!routines_) routines_ = std::make_unique<std::vector<RunningRoutine>>();
    std::erase_if(*routines_, [](const RunningRoutine& running) { return running.routine.IsDone(); });
    // Its first step may start or stop others, and move this list.
    Routine* const started = &routines_->emplace_back(id, std::move(routine)).routine;
    started->Start();
    // Looked up by id again, because the first step may have stopped this routine or moved the
    // list under the pointer.
    const auto place = std::ranges::find(*routines_, id, &RunningRoutine::id);
    if (place == routines_->end()) return 0;
    if (!place->routine.IsDone()) return id;
    routines_->erase(place);
    return 0;
}

void Component::StopRoutine(RoutineId id) {
    if (!routines_) return;
    const auto place = std::ranges::find(*routines_, id, &RunningRoutine::id);
    if (place == routines_->end()) return;
    // Moved out before the erase, so that whatever its destruction runs finds the list already
    // without it.
    const Routine ended = std::move(place->routine);
    routines_->erase(place);
}

void Component::StopAllRoutines() {
    if (routines_) const auto ended = std::exchange(*routines_, {});
}

} // namespace engine::scene
