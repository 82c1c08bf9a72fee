// The level map as its config lists it.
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
    float location_height = 0; // in units of the map, which is 10.8 wide

    static void Keys(auto& key, auto& model) {
        key("location_id", model.location_id);
        key("location_template_reference", model.location_template_reference);
        key("levels_count", model.levels_count);
        key("location_height", model.location_height);
    }
};

// The config "saga_map_config".
struct SagaMapDataProvider {
    // How far beyond the screen locations are loaded, in units of the world.
    float locations_preload_distance = 30;
    // Ids, the lowest first. One may come more than once.
    std::vector<std::string> locations_queue;
    SceneObjectReference saga_map_template_reference;
    SceneObjectReference saga_map_location_flyweight_template_reference;
    std::vector<SagaMapLocationDataModel> locations;

    // Null, with an error in the log, for an unknown id.
    const SagaMapLocationDataModel* GetLocationData(const std::string& location_id) const;

    void Serialize(IDataRepository& repository) const;
    // Throws `KeyError` when two locations have one id.
    bool DeSerialize(const IDataRepository& repository);
};

} // namespace sudoku::level_map
