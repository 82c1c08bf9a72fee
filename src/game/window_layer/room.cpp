#include "game/window_layer/room.h"

#include "game/window_layer/example/daily_bonus.h"
#include "game/window_layer/infrastructure/room.h"
#include "game/window_layer/scenarios/window_flow.h"
#include "game/window_layer/scenarios/window_list.h"
#include "game/window_layer/views/action_buttons.h"

namespace window_layer {

using Windows = WindowList<example::DailyBonusScenario, example::DailyBonusView>;

void RegisterTypes(engine::TypeList& types) {
    types.Add<EmptyUiElementView, ActionButton, CloseButton, AnimatorWindowAsyncFlowComponent>();
    RegisterInfrastructureTypes(types);
    Windows::RegisterTypes(types);
}

void RegisterServices(engine::Container& services) {
    RegisterInfrastructureServices(services);
    Windows::RegisterServices(services);
}

} // namespace window_layer
