#include "game/economy/energy/room.h"

#include "engine/base/container.h"
#include "game/economy/energy/flow.h"
#include "game/economy/energy/refill.h"
#include "game/economy/energy/settings.h"
#include "game/economy/energy/unlimited.h"

namespace economy::energy {

// Nothing starts energy. A game with energy would put an item into the wallet, hand the settings to the three that
// have an `Initialize`, and save the progress provider and the unlimited energy.
void RegisterServices(engine::Container& services) {
    services.Add<EnergyRefillSettingsProvider>().As<IEnergyRefillSettingsProvider>();
    services.Add<EnergyRefillProgressProvider>();
    services.Add<EnergyRefillController>().As<IEnergyRefillController>();
    services.Add<EnergyFlowController>().As<IEnergyFlowController>();
    services.Add<UnlimitedEnergyManager>().As<IUnlimitedEnergyManager>();
}

} // namespace economy::energy
