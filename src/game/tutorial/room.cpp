#include "game/tutorial/room.h"

#include "engine/base/container.h"
#include "game/tutorial/simple/tutorials.h"

namespace tutorial {

void RegisterServices(engine::Container& services) {
    services.Add<simple::TutorialsFacade>().As<simple::ITutorialsFacade>().As<core::serialize::IMementoController>();
}

} // namespace tutorial
