// The library modules that the program consists of.
#pragma once

#include "library/core/modules/module_controller.h"

namespace core::modules {

struct ModuleTypeInfo {
    const std::type_info* module;
    std::shared_ptr<IModuleController> (*make_controller)(DynamicParametersObserver& observer);

    template <class Controller>
    static ModuleTypeInfo Of() {
        return {&typeid(typename Controller::Module),
                [](DynamicParametersObserver& observer) -> std::shared_ptr<IModuleController> {
                    return std::make_shared<Controller>(observer);
                }};
    }
};

// Of modules that could begin at the same time, the one further up does.
using ModuleCatalogue = std::vector<ModuleTypeInfo>;
ModuleCatalogue LibraryModules();
// Their config assets.
void RegisterTypes(engine::TypeList& types);

} // namespace core::modules
