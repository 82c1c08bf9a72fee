#include "game/economy/room.h"

#include "game/economy/boosters/room.h"
#include "game/economy/chests/room.h"
#include "game/economy/energy/room.h"
#include "game/economy/gifts/room.h"
#include "game/economy/offers/room.h"
#include "game/economy/rewards/room.h"
#include "game/economy/ungiven_rewards/room.h"

namespace economy {

void RegisterTypes(engine::TypeList& types) { rewards::RegisterTypes(types); }

void RegisterServices(engine::Container& services) {
    rewards::RegisterServices(services);
    boosters::RegisterServices(services);
    chests::RegisterServices(services);
    energy::RegisterServices(services);
    offers::RegisterServices(services);
    gifts::RegisterServices(services);
    ungiven_rewards::RegisterServices(services);
}

} // namespace economy
