/*
 * Holds the properties in a plain vector in the order of their adding and finds them by a linear
 * search for the name.
 */
#pragma once

#include "game/game_foundation/dynamic_properties/dynamic_properties.h"

namespace game_foundation::dynamic_properties {

class DynamicPropertiesContainer final : public IDynamicPropertiesContainer {
public:
    const std::vector<IDynamicProperty*>& Properties() const override { return properties_; }
    void AddProperty(IDynamicProperty& property) override;
    void RemoveProperty(IDynamicProperty& property) override;
    IDynamicProperty* GetProperty(std::string_view name) const override;

private:
    // Not owned: a property must be removed before it is destroyed.
    std::vector<IDynamicProperty*> properties_;
};

} // namespace game_foundation::dynamic_properties
