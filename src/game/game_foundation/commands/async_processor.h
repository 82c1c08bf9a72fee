#pragma once

#include "engine/scene/component.h"
#include "game/game_foundation/commands/delayed_actions.h"

namespace game_foundation::commands {

class AsyncProcessor final : public IAsyncProcessor {
public:
    void ProcessWithDelay(float seconds, std::function<void()> action, Time time) override;
    RoutineId StartRoutine(engine::Routine routine) override;
    void StopRoutine(RoutineId id) override;

private:
    // The component that runs the routines. Null while there is no world yet, and when the program ends.
    engine::scene::Component* Host();

    engine::Ref<engine::scene::Component> host_;
    bool has_host_ = false;
};

} // namespace game_foundation::commands
