/*
 * Keeps an index from names to properties that others own. A refused or failed operation ends in a
 * warning and not in an exception, so a list of properties or names is worked through to its end
 * even when some entries are bad. The pointers are stored as they come, so a property has to be
 * removed here before it is destroyed.
 */
#include "library/analytics/dynamic_properties/property_provider.h"

namespace analytics::dynamic_properties {

constexpr const char* no_name = "Property name is null or empty";

DynamicPropertyProvider::DynamicPropertyProvider(const std::vector<IDynamicProperty*>& properties,
                                                 std::shared_ptr<core::logging::ILogging> logger)
    : logger_(std::move(logger)) {
    // The logger is already set at this point, so refusals among these first properties are
    // reported too.
    SetProperties(properties);
}

// A miss is logged; where a missing property is normal, ask `HasProperty` first.
IDynamicProperty* DynamicPropertyProvider::GetProperty(std::string_view name) const {
    const auto found = properties_.find(name);
    if (found != properties_.end()) return found->second;
    Warn("Dynamic property was not found",
         name.empty() ? no_name : "There is no property with name '" + std::string(name) + "'");
    return nullptr;
}

void DynamicPropertyProvider::SetProperty(IDynamicProperty* property) {
    const auto refuse = [&](const std::string& reason) { Warn("Couldn't add dynamic property", reason); };
    if (!property) return refuse("Property is null");
    const std::string& name = property->Name();
    if (name.empty()) return refuse(no_name);
    // `try_emplace` leaves an existing entry alone, so of two properties with one name the first
    // stays. To replace it, remove the name first.
    if (!properties_.try_emplace(name, property).second)
        refuse("Dynamic property storage already contains property with name '" + name + "'");
}

void DynamicPropertyProvider::SetProperties(const std::vector<IDynamicProperty*>& properties) {
    for (IDynamicProperty* const property : properties) SetProperty(property);
}

void DynamicPropertyProvider::RemoveProperty(const std::string& name) {
    // `erase` returns how many entries went, here 0 or 1, so removing the same name twice warns
    // the second time.
    if (properties_.erase(name)) return;
    Warn("Couldn't remove dynamic property",
         name.empty() ? no_name : "Dynamic property storage doesn't contain property with name '" + name + "'");
}

void DynamicPropertyProvider::RemoveProperties(const std::vector<std::string>& names) {
    for (const std::string& name : names) RemoveProperty(name);
}

void DynamicPropertyProvider::Warn(const std::string& what, const std::string& reason) const {
    core::logging::IsWarn(logger_.get(), this).Log(what + " because of: '" + reason + "'");
}

} // namespace analytics::dynamic_properties
