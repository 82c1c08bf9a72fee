/*
 * Turns a missing or throwing system plug-in into an ordinary answer that callers can read without
 * a try block.
 */
#include "library/device_services/system_helper/guarded_plugin.h"

#include "library/core/runtime/texts.h"

namespace device_services::system_helper {

std::string Result::ToString() const { return Exception ? engine::Describe(Exception) : core::runtime::ToText(Value); }

ISystemPlugin& GuardedPlugin::Get() const {
    if (!plugin) throw engine::NullError("There is no system plug-in.");
    return *plugin;
}

Result GuardedPlugin::Ask(const core::logging::LogName& asker, const std::function<bool()>& question) const {
    try {
        // The question must call `Get` itself: only then does the exception for a missing plug-in
        // land in the handler below.
        return {question()};
    } catch (...) {
        core::logging::IsException(logger.get(), asker).Log(std::current_exception());
        return {false, std::current_exception()};
    }
}

} // namespace device_services::system_helper
