/*
 * Fills the map's data from a repository and finds a location by its id, which has to be unique.
 */
#include "engine/base/errors.h"
#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/api/saga_map_data.h"

namespace sudoku::level_map {

// The caller gets a pointer to the provider's own entry, not a copy, so it must not outlive a
// change of `locations`.
const SagaMapLocationDataModel* SagaMapDataProvider::GetLocationData(const std::string& location_id) const {
    const auto* const found = engine::FirstWith(locations, &SagaMapLocationDataModel::location_id, location_id);
    if (!found) game_foundation::logger::ProjectLogger::LogError("Location with ID " + location_id + " not found.");
    return found;
}

bool SagaMapDataProvider::DeSerialize(const IDataRepository& repository) {
    core::serialize::ReadKeys(*this, repository);
    std::set<std::string> ids;
    // A lookup returns the first match, so a second location with the same id could never be
    // reached.
    for (const auto& location : locations)
        if (!ids.insert(location.location_id).second)
            throw engine::KeyError("two locations of the map have the id " + location.location_id);
    return true;
}

} // namespace sudoku::level_map
