#pragma once

#include <map>

#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/models/changed_value.h"

namespace game_foundation::dynamic_properties {

// What has changed about a dynamic property, by subgroup.
class DynamicPropertyChangedEventArgs {
public:
    DynamicPropertyChangedEventArgs() = default;
    DynamicPropertyChangedEventArgs(const std::string& subgroup, engine::Value old_value, engine::Value new_value) {
        AddValue(subgroup, std::move(old_value), std::move(new_value));
    }

    // A second change of the same subgroup is an error in the log and is not added.
    void AddValue(const std::string& subgroup, engine::Value old_value, engine::Value new_value) {
        if (!changed_values_.try_emplace(subgroup, std::move(old_value), std::move(new_value)).second)
            logger::ProjectLogger::LogError("ChangedValues dictionary is already contains value for subgroup '" +
                                            subgroup + "'!");
    }
    const std::map<std::string, models::ChangedValue>& ChangedValues() const { return changed_values_; }

private:
    std::map<std::string, models::ChangedValue> changed_values_;
};

} // namespace game_foundation::dynamic_properties
