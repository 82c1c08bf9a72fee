#pragma once

#include <map>

#include "library/analytics/dynamic_properties/dynamic_property.h"
#include "library/core/logging/logging.h"

namespace analytics::dynamic_properties {

// Dynamic properties by name. The provider neither owns nor runs them. With a logger, an operation that fails logs a
// warning.
class DynamicPropertyProvider {
public:
    DynamicPropertyProvider() = default;
    DynamicPropertyProvider(const std::vector<IDynamicProperty*>& properties,
                            std::shared_ptr<core::logging::ILogging> logger);

    int Count() const { return int(properties_.size()); }
    bool HasProperty(std::string_view name) const { return properties_.contains(name); }
    // Null when there is no property of this name.
    IDynamicProperty* GetProperty(std::string_view name) const;

    // A second property of the same name is refused.
    void SetProperty(IDynamicProperty* property);
    void SetProperties(const std::vector<IDynamicProperty*>& properties);
    void RemoveProperty(const std::string& name);
    void RemoveProperties(const std::vector<std::string>& names);

private:
    void Warn(const std::string& what, const std::string& reason) const;

    std::map<std::string, IDynamicProperty*, std::less<>> properties_;
    std::shared_ptr<core::logging::ILogging> logger_;
};

} // namespace analytics::dynamic_properties
