#include "game/economy/boosters/room.h"

#include "engine/base/container.h"
#include "game/economy/boosters/storage.h"
#include "game/economy/boosters/unlocking.h"

namespace economy::boosters {

void RegisterServices(engine::Container& services) {
    services.Add<BoosterStorageFacade>().As<IBoosterStorageFacade>().As<core::serialize::IMementoController>();
    services.Add<BoostersUnlockModuleFacade>().As<IBoostersUnlockModuleFacade>();
}

} // namespace economy::boosters
