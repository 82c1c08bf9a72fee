#include "game/not_yet/room.h"

#include "engine/base/container.h"
#include "game/not_yet/entries.h"
#include "game/not_yet/missing_scenarios.h"

// the shop

// advertisements

// consent and help

// daily features

// accounts and friends

// other games
#include "game/not_yet/cross_promo.h"

namespace not_yet {

// A feature that is built takes out its own lines, here and above, and leaves the headings.
void RegisterServices(engine::Container& services) {
    AddEntries(services);
    services.Add<MissingScenarios>().As<window_layer::IMissingScenarios>();

    // the shop

    // advertisements

    // consent and help

    // daily features

    // accounts and friends

    // other games
    services.Add<StaticCrossPromo>().As<crosspromo::IStaticCrossPromoManager>();
}

} // namespace not_yet
