/*
 * Registers the booster services and the two startup entries that hand them their configs.
 * Unlocking and storage have an entry each, because unlocking is needed earlier in the start than
 * the counts are.
 */
#include "game/economy/boosters/room.h"

#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/economy/api/booster_configs.h"
#include "game/economy/boosters/storage.h"
#include "game/economy/boosters/unlocking.h"

namespace economy::boosters {
namespace {

using app::server_configs::IServerConfigsManager;
using app::startup::Entry;

// Comes before the player's data is loaded, whose migrations ask when boosters unlock.
void BoostersUnlockModuleInit(IServerConfigsManager& configs, IBoostersUnlockModuleFacade& unlocking) {
    unlocking.Initialize(configs.GetConfig<BoostersUnlockDataProvider>("boosters_unlock_config"));
}

// Init also fills in the first boosters of a new player, so the counts are usable after this
// entry.
void BoosterModuleInit(IServerConfigsManager& configs, IBoosterStorageFacade& storage) {
    storage.Init(configs.GetConfig<BoostersDataConfigModel>("boosters_data_config"));
}

} // namespace

void RegisterServices(engine::Container& services) {
    // Registered as a memento controller too, so that the counts and choices are saved. The
    // unlocking service below has no such line because it keeps no saved state of its own.
    services.Add<BoosterStorageFacade>().As<IBoosterStorageFacade>().As<core::serialize::IMementoController>();
    services.Add<BoostersUnlockModuleFacade>().As<IBoostersUnlockModuleFacade>();
    AddEntry(services, Entry::BoostersUnlockModuleInit, BoostersUnlockModuleInit);
    AddEntry(services, Entry::BoosterModuleInit, BoosterModuleInit);
}

} // namespace economy::boosters
