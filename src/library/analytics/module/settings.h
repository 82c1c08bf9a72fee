#pragma once

#include "library/analytics/analytics.h"
#include "library/analytics/dynamic_properties/dynamic_property.h"
#include "library/analytics/expressions/functions.h"
#include "library/analytics/expressions/terms.h"
#include "library/core/modules/module_config.h"

namespace analytics {

struct Config : core::modules::BaseConfig {
    expressions::ExpressionsType ExpressionsType = expressions::ExpressionsType::All;
    std::string EventsConfigPath;
    // Runs the hub as soon as it is built, which may be before the modules that its back ends need.
    bool AutoRun = true;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("ExpressionsType", &Config::ExpressionsType);
        type.Field("EventsConfigPath", &Config::EventsConfigPath);
        type.Field("AutoRun", &Config::AutoRun);
    }
};

// Everything that the settings point to must outlive the module.
struct AnalyticServicesSettings {
    analytics::Config Config;
    IContextProvider* ContextProvider = nullptr;
    std::vector<dynamic_properties::IDynamicProperty*> DynamicProperties;
    std::vector<IAnalytics*> Analytics;
    std::vector<expressions::IFunction*> CustomFunctions;
};

} // namespace analytics
