// The library modules that the program consists of.
#pragma once

#include "engine/base/container.h"
#include "library/core/modules/module_controller.h"

namespace core::modules {

struct ModuleTypeInfo {
    const std::type_info* module;
    const std::type_info* controller;
    std::shared_ptr<IModuleController> (*make_controller)(DynamicParametersObserver& observer);

    template <class Controller>
    static ModuleTypeInfo Of() {
        return {&typeid(typename Controller::Module), &typeid(Controller),
                [](DynamicParametersObserver& observer) -> std::shared_ptr<IModuleController> {
                    return std::make_shared<Controller>(observer);
                }};
    }

    // The namespace of the controller.
    std::string Tag() const;
};

// Of modules that could begin at the same time, the first in the list begins first.
using ModuleCatalogue = std::vector<ModuleTypeInfo>;

// The room of a module lists it in its `RegisterServices`.
template <class Controller>
void AddModule(engine::Container& services) {
    services.AddShared(std::make_shared<ModuleTypeInfo>(ModuleTypeInfo::Of<Controller>()));
}
ModuleCatalogue ModulesOf(engine::Container& services);

// For each text the module whose tag holds it, in any letter case; nothing, with a warning, when none does. Throws
// `KeyError` when several do.
ModuleCatalogue SortedByTags(const ModuleCatalogue& modules, const std::vector<std::string>& tags);

} // namespace core::modules
