/*
 * Keeps the list of running properties and tells listeners when it changes. Adding and removing
 * both look the name up first, so a name occurs once at most.
 */
#include "game/game_foundation/dynamic_properties/dynamic_properties_container.h"

#include "game/game_foundation/logger/project_logger.h"

namespace game_foundation::dynamic_properties {

using logger::ProjectLogger;

void DynamicPropertiesContainer::AddProperty(IDynamicProperty& property) {
    if (GetProperty(property.Name())) {
        ProjectLogger::LogError("Property with name: " + property.Name() + " already exist");
        return;
    }
    // Runs before it is listed, so listeners of `PropertyAdded` meet a running property that
    // `GetProperty` already finds.
    property.Run();
    properties_.push_back(&property);
    PropertyAdded.Raise(property);
}

void DynamicPropertiesContainer::RemoveProperty(IDynamicProperty& property) {
    IDynamicProperty* const present = GetProperty(property.Name());
    if (!present) {
        ProjectLogger::LogError("Property with name: " + property.Name() + " doesn't exist");
        return;
    }
    property.Stop();
    // Erased before the event, so a listener that looks the name up gets null.
    std::erase(properties_, present);
    PropertyRemoved.Raise(property.Name());
}

IDynamicProperty* DynamicPropertiesContainer::GetProperty(std::string_view name) const {
    const auto found = std::ranges::find(properties_, name, &IDynamicProperty::Name);
    return found == properties_.end() ? nullptr : *found;
}

} // namespace game_foundation::dynamic_properties
