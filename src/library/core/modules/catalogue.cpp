/*
 * Gathers the module descriptions registered in a service container into one list and picks
 * entries from such a list by parts of their tags. A tag is worked out on demand from the
 * controller's type name, so no controller has to exist for the search.
 */
#include "library/core/modules/catalogue.h"

#include "engine/base/text.h"

namespace core::modules {

ModuleCatalogue ModulesOf(engine::Container& services) {
    ModuleCatalogue modules;
    for (const ModuleTypeInfo* const module : services.GetAll<ModuleTypeInfo>()) modules.push_back(*module);
    return modules;
}

// Cuts the simple name and the `::` before it: `game::ads::AdsController` loses 13 + 2 characters
// and gives `game::ads`. The `min` keeps the subtraction from wrapping for a type outside any
// namespace, whose tag is empty.
std::string ModuleTypeInfo::Tag() const {
    const std::string name = engine::NameOf(*controller);
    return name.substr(0, name.size() - std::min(name.size(), runtime::SimpleNameOf(*controller).size() + 2));
}

ModuleCatalogue SortedByTags(const ModuleCatalogue& modules, const std::vector<std::string>& tags) {
    ModuleCatalogue sorted;
    std::vector<std::string> missing;
    for (const std::string& tag : tags) {
        // The search starts from the full list for each text, so two texts that fit one module put
        // it into the result twice.
        ModuleCatalogue fitting = modules;
        std::erase_if(fitting, [part = engine::Lowered(tag)](const ModuleTypeInfo& module) {
            return engine::Lowered(module.Tag()).find(part) == std::string::npos;
        });
        if (fitting.size() > 1) {
            const std::string error =
                "Duplicate module tag(" + fitting[1].Tag() + ") type(" + engine::NameOf(*fitting[1].controller) + ")";
            logging::StaticLogger::Log(logging::TypeLog::Exception, "ModuleHelper", "SortedByTags", error);
            throw engine::KeyError(error);
        }
        if (fitting.empty())
            missing.push_back(tag);
        else
            sorted.push_back(fitting[0]);
    }
    if (!missing.empty())
        logging::StaticLogger::Log(logging::TypeLog::Warning, "ModuleHelper", "SortedByTags",
                                   "Not found modules with tags(" + engine::Joined(missing, ",") + ")");
    return sorted;
}

} // namespace core::modules
