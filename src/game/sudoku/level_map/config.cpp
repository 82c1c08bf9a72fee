#include "engine/base/errors.h"
#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/api/saga_map_data.h"

namespace sudoku::level_map {

const SagaMapLocationDataModel* SagaMapDataProvider::GetLocationData(const std::string& location_id) const {
    const auto* const found = engine::FirstWith(locations, &SagaMapLocationDataModel::location_id, location_id);
    if (!found) game_foundation::logger::ProjectLogger::LogError("Location with ID " + location_id + " not found.");
    return found;
}

void SagaMapDataProvider::Serialize(IDataRepository& repository) const {
    repository.Put("locations_preload_distance", locations_preload_distance);
    repository.Put("locations_queue", locations_queue);
    repository.Put("saga_map_template_reference", saga_map_template_reference.Guid());
    repository.Put("saga_map_location_flyweight_template_reference",
                   saga_map_location_flyweight_template_reference.Guid());
    repository.Put("locations", locations);
}

bool SagaMapDataProvider::DeSerialize(const IDataRepository& repository) {
    locations_preload_distance =
        repository.Get("locations_preload_distance", SagaMapDataProvider().locations_preload_distance);
    locations_queue = repository.Get("locations_queue", std::vector<std::string>());
    saga_map_template_reference.SetGuid(repository.Get("saga_map_template_reference", ""));
    saga_map_location_flyweight_template_reference.SetGuid(
        repository.Get("saga_map_location_flyweight_template_reference", ""));
    locations = repository.GetArray<SagaMapLocationDataModel>("locations");

    std::set<std::string> ids;
    for (const auto& location : locations)
        if (!ids.insert(location.location_id).second)
            throw engine::KeyError("two locations of the map have the id " + location.location_id);
    return true;
}

} // namespace sudoku::level_map
