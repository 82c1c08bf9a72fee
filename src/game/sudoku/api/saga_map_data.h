// The config of the level map.
#pragma once

#include "library/bundles/references/references.h"
#include "library/core/serialize/saved_record.h"

namespace sudoku::level_map {

using bundles::references::SceneObjectReference;
using core::serialize::IDataRepository;

struct SagaMapLocationDataModel : core::serialize::SavedRecord<SagaMapLocationDataModel> {
    std::string location_id;
    SceneObjectReference location_template_reference;
    int levels_count = 0;
    float location_height = 0; // in map units; the map is 10.8 wide

    static void Keys(auto& key, auto& model) {
        key("location_id", model.location_id);
        key("location_template_reference", model.location_template_reference);
        key("levels_count", model.levels_count);
        key("location_height", model.location_height);
    }
};

// The config "saga_map_config".
struct SagaMapDataProvider : core::serialize::SavedRecord<SagaMapDataProvider> {
    // How far beyond the edges of the screen locations are kept loaded, in world units.
    float locations_preload_distance = 30;
    // The ids of the locations from the lowest to the highest. An id may occur more than once.
    std::vector<std::string> locations_queue;
    SceneObjectReference saga_map_template_reference;
    SceneObjectReference saga_map_location_flyweight_template_reference;
    std::vector<SagaMapLocationDataModel> locations;

    // Null, with an error in the log, for an unknown id.
    const SagaMapLocationDataModel* GetLocationData(const std::string& location_id) const;

    static void Keys(auto& key, auto& model) {
        key("locations_preload_distance", model.locations_preload_distance);
        key("locations_queue", model.locations_queue);
        key("saga_map_template_reference", model.saga_map_template_reference);
        key("saga_map_location_flyweight_template_reference", model.saga_map_location_flyweight_template_reference);
        key("locations", model.locations);
    }
    // Throws `KeyError` when two locations have the same id.
    bool DeSerialize(const IDataRepository& repository);
};

} // namespace sudoku::level_map
