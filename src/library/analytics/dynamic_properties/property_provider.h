#pragma once

#include <map>

#include "library/analytics/dynamic_properties/dynamic_property.h"
#include "library/core/logging/logging.h"

namespace analytics::dynamic_properties {

// Properties by name. It neither owns nor runs them. Whatever it can't do is a warning, if it has a logger.
class DynamicPropertyProvider {
public:
    DynamicPropertyProvider() = default;
    DynamicPropertyProvider(const std::vector<IDynamicProperty*>& properties,
                            std::shared_ptr<core::logging::ILogging> logger);

    int Count() const { return int(properties_.size()); }
    bool HasProperty(std::string_view name) const { return properties_.contains(name); }
    // Null when there is none.
    IDynamicProperty* GetProperty(std::string_view name) const;

    // The first of a name stays.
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
