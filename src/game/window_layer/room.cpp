/*
 * Gathers the registrations of the window layer, so that a caller needs just two calls.
 * RegisterTypes adds a few shared types and then passes the same list on to the subfolders, while
 * RegisterServices passes on the container.
 */
#include "game/window_layer/room.h"

#include "game/window_layer/badges/room.h"
#include "game/window_layer/bars/room.h"
#include "game/window_layer/controls/room.h"
#include "game/window_layer/hud/room.h"
#include "game/window_layer/infrastructure/room.h"
#include "game/window_layer/labels/room.h"
#include "game/window_layer/motion/room.h"
#include "game/window_layer/pictures/room.h"
#include "game/window_layer/placement/room.h"
#include "game/window_layer/reward_views/room.h"
#include "game/window_layer/scenarios/window_flow.h"
#include "game/window_layer/views/action_buttons.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer {

void RegisterTypes(engine::TypeList& types) {
    types.Add<EmptyUiElementView, ActionButton, CloseButton, AnimatorWindowAsyncFlowComponent>();
    RegisterInfrastructureTypes(types);
    badges::RegisterTypes(types);
    bars::RegisterTypes(types);
    controls::RegisterTypes(types);
    hud::RegisterTypes(types);
    labels::RegisterTypes(types);
    motion::RegisterTypes(types);
    pictures::RegisterTypes(types);
    placement::RegisterTypes(types);
    reward_views::RegisterTypes(types);
}

// Infrastructure and badges are the two parts called here. Another subfolder that gains services
// must be added by hand, as its types are above.
void RegisterServices(engine::Container& services) {
    RegisterInfrastructureServices(services);
    badges::RegisterServices(services);
}

} // namespace window_layer
