#include "game/not_yet/entries.h"

#include "game/app/api/startup.h"
#include "game/game_foundation/logger/project_logger.h"

namespace not_yet {

using app::startup::Entry;

[[maybe_unused]] static void NotBuilt(engine::Container& services, Entry entry) {
    using game_foundation::logger::ProjectLogger;
    AddEntry(services, entry, [entry] { ProjectLogger::Log(engine::ToText(entry) + " is not available yet."); });
}

// A feature that is built adds its entries in its own door, takes their lines out here, and leaves the headings.
void AddEntries(engine::Container& services) {
    // advertisements

    // consent and help

    // daily features

    // other games
    NotBuilt(services, Entry::CrossPromoInit);
}

} // namespace not_yet
