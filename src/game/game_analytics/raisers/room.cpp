/*
 * Adds the raisers of every family to the container, together with the manager that runs them.
 * Adding a raiser does not make it listen; that happens when the startup entry calls the manager's
 * Run.
 */
#include "game/game_analytics/raisers/room.h"

#include "game/app/api/startup.h"
#include "game/game_analytics/raisers/families.h"
#include "game/game_analytics/raisers/specific_events_manager.h"

namespace game_analytics::raisers {

void RegisterServices(engine::Container& services) {
    AddApplicationRaisers(services);
    AddBundleRaisers(services);
    AddCurrencyRaisers(services);
    AddLevelRaisers(services);
    AddNetworkRaisers(services);
    AddRelayingRaisers(services);
    AddWindowRaisers(services);

    // The manager sorts the raisers itself, so the calls above need not follow the order in which
    // they run.
    services.Add<SpecificEventsManager>();
    app::startup::AddEntry(services, app::startup::Entry::InitializeSpecificEventsManager,
                           [](SpecificEventsManager& manager) { manager.Run(); });
}

} // namespace game_analytics::raisers
