/*
 * Builds the analytics module from one of two sets of settings, and carries back ends between
 * modules as plain lists. External settings win as a whole, in the check as well as in the build.
 * One static helper turns a back end into a list, and GetAnalytics turns the published lists into
 * back ends that the caller owns.
 */
#include "library/analytics/module/controller.h"

#include "library/analytics/description/config_reader.h"
#include "library/analytics/module/analytics_module.h"
#include "library/analytics/module/custom_analytic.h"

namespace analytics {

bool AnalyticServicesBuilder::Validation() const {
    if (!(external_ ? *external_ : own_).ContextProvider)
        throw engine::ArgumentError("AnalyticsServices: ContextProvider is missing");
    return true;
}

std::shared_ptr<IAnalyticsModule> AnalyticServicesBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    // The setters for plain options write to config_, so it is copied into own_ before the choice
    // is made. External settings bring a Config of their own.
    own_.Config = config_;
    const AnalyticServicesSettings& settings = external_ ? *external_ : own_;
    const description::EventsConfigReader reader(settings.Config.EventsConfigPath, parts.logger);
    const auto module = std::make_shared<AnalyticsModule>(settings, reader.Read(resources_), parts.logger);
    if (config_.AutoRun) module->Run();
    return module;
}

void AnalyticServicesController::OnInitModule(Builder& builder) {
    builder.SetResources(Observer().GetParameter<engine::assets::Assets>().get());
}

engine::Value AnalyticServicesController::GetParametersForAnalyticTarget(IAnalytics* back_end) {
    return CustomAnalytic::GetParameters(back_end);
}

std::vector<std::unique_ptr<IAnalytics>> AnalyticServicesController::GetAnalytics() const {
    std::vector<std::unique_ptr<IAnalytics>> back_ends;
    // A value that is no list gives null; it is logged with its key, and the loop goes on.
    for (const auto& [key, entries] : Observer().GetParametersByFullOrPartKey(published_key)) {
        if (auto back_end = CustomAnalytic::GetAnalytic(entries))
            back_ends.push_back(std::move(back_end));
        else
            core::logging::StaticLogger::LogError(this, "GetAnalytics",
                                                  "Parameter(" + key + ") don't have need parameters");
    }
    return back_ends;
}

} // namespace analytics
