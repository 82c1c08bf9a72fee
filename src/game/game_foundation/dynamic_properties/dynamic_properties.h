// The named values of all rooms, which conditions read as [Name] or [Name.subgroup].
#pragma once

#include "library/analytics/dynamic_properties/dynamic_property.h"

namespace game_foundation::dynamic_properties {

using analytics::dynamic_properties::IDynamicProperty;

class IDynamicPropertiesContainer {
public:
    virtual ~IDynamicPropertiesContainer() = default;

    engine::Event<IDynamicProperty&> PropertyAdded;
    engine::Event<const std::string&> PropertyRemoved;

    // All properties in the order in which they were added.
    virtual const std::vector<IDynamicProperty*>& Properties() const = 0;
    // Runs the property and adds it. A second property of the same name is an error in the log and is not added.
    virtual void AddProperty(IDynamicProperty& property) = 0;
    virtual void RemoveProperty(IDynamicProperty& property) = 0;
    // Null when there is no property of this name.
    virtual IDynamicProperty* GetProperty(std::string_view name) const = 0;

    void AddProperties(const std::vector<IDynamicProperty*>& properties) {
        for (IDynamicProperty* const property : properties) AddProperty(*property);
    }
    void RemoveProperties(const std::vector<IDynamicProperty*>& properties) {
        for (IDynamicProperty* const property : properties) RemoveProperty(*property);
    }
};

// For properties that give a date: "ToLocal" or "ToUtc". Throws `ArgumentError` for anything else.
inline bool NeedLocalKindOfTime(std::string_view subgroup) {
    if (subgroup == "ToLocal") return true;
    if (subgroup == "ToUtc") return false;
    throw engine::ArgumentError("Invalid time subgroup: " + std::string(subgroup));
}

} // namespace game_foundation::dynamic_properties
