/*
 * Stores callable functions by name for the expression evaluator. Registering an object wraps it
 * in a plain function, so lookup knows one kind of entry only. Refused registrations and failed
 * lookups end in a warning and leave the stored functions unchanged.
 */
#include "library/analytics/expressions/functions.h"

#include "library/core/logging/logging.h"

namespace analytics::expressions {

const Function* FunctionProvider::GetFunction(std::string_view name) const {
    const auto found = functions_.find(name);
    // The pointer leads into the map and stays valid while other names are added or removed, until
    // this name is unregistered.
    if (found != functions_.end()) return &found->second;
    Warn(name.empty()
             ? "Can't get custom function as it's name is empty or null."
             : "Can't get custom function with name " + std::string(name) + " as it is not presented in storage.");
    return nullptr;
}

void FunctionProvider::RegisterFunction(const std::string& name, Function function) {
    if (!function) return Warn("Can't register custom function as it is null.");
    if (name.empty()) return Warn("Can't register custom function as it's name is empty or null.");
    // `try_emplace` leaves an existing entry untouched, so the first registration wins.
    if (!functions_.try_emplace(name, std::move(function)).second)
        Warn("Can't register custom function " + name + " as it is already presented in storage.");
}

void FunctionProvider::RegisterFunction(IFunction* function) {
    // Passes a null function on, so that the other overload refuses it and logs the warning.
    if (!function) return RegisterFunction("", nullptr);
    // The wrapper keeps the bare pointer, so the object must live as long as its registration.
    RegisterFunction(function->Name(), [function](Arguments arguments) { return function->Evaluate(arguments); });
}

void FunctionProvider::RegisterFunctions(const std::vector<IFunction*>& functions) {
    for (IFunction* const function : functions) RegisterFunction(function);
}

void FunctionProvider::UnregisterFunctions(const std::vector<std::string>& names) {
    for (const std::string& name : names) UnregisterFunction(name);
}

void FunctionProvider::Warn(const std::string& problem) const {
    core::logging::IsWarn(logger_.get(), this).Log(problem);
}

} // namespace analytics::expressions
