/*
 * Gathers what the analytics module is built from and ties the build to the module system. Plain
 * options go to config_, the parts to own_, and a complete foreign set to external_; Validation
 * and CreateModule both work on external_ when it is present and on own_ otherwise. The controller
 * adds the packaged resources before the build, and helps modules to exchange back ends through
 * the shared parameters.
 */
#pragma once

#include "library/analytics/module/settings.h"
#include "library/core/modules/module_controller.h"

namespace analytics {

class AnalyticServicesBuilder final
    : public core::modules::ModuleBuilder<AnalyticServicesBuilder, IAnalyticsModule, Config> {
public:
    static constexpr const char* module_tag = "AnalyticsServices";
    using Builder = AnalyticServicesBuilder;

    Builder& SetAutoRun(bool auto_run) { return Set(config_.AutoRun, auto_run); }
    Builder& SetExpressionsType(expressions::ExpressionsType type) { return Set(config_.ExpressionsType, type); }
    // The packaged resources, which hold the events description.
    Builder& SetResources(engine::assets::Assets* resources) { return Set(resources_, resources); }

    // Required: the build fails without a context provider.
    Builder& SetContextProvider(IContextProvider& provider) { return Set(own_.ContextProvider, &provider); }
    Builder& SetDynamicProperties(std::vector<dynamic_properties::IDynamicProperty*> properties) {
        return Set(own_.DynamicProperties, std::move(properties));
    }
    Builder& SetAnalytics(std::vector<IAnalytics*> back_ends) { return Set(own_.Analytics, std::move(back_ends)); }
    Builder& SetCustomFunctions(std::vector<expressions::IFunction*> functions) {
        return Set(own_.CustomFunctions, std::move(functions));
    }
    // Replaces everything that was set on the builder, except `AutoRun`.
    Builder& SetModuleSettings(AnalyticServicesSettings settings) { return Set(external_, {std::move(settings)}); }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "1.9.3"}; }
    bool Validation() const override;
    std::shared_ptr<IAnalyticsModule> CreateModule(const core::modules::BuilderInfo& parts) override;

    // Its Config keeps the defaults until CreateModule copies config_ into it.
    AnalyticServicesSettings own_;
    // Its presence alone decides: a set without a context provider fails the check even when own_
    // has one.
    std::optional<AnalyticServicesSettings> external_;
    engine::assets::Assets* resources_ = nullptr;
};

class AnalyticServicesController final
    : public core::modules::ModuleControllerExtension<IAnalyticsModule, AnalyticServicesBuilder> {
public:
    explicit AnalyticServicesController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Builder::module_tag) {}

    // --- back ends of other modules, published among the shared parameters under keys that contain `published_key` ---
    static constexpr std::string_view published_key = core::modules::keys::analytic_parameters.name;
    // Only makes the list; the caller has to publish it.
    static engine::Value GetParametersForAnalyticTarget(IAnalytics* back_end);
    // The caller owns the results. Settings take raw pointers, so keep these objects alive for as
    // long as a module uses them.
    std::vector<std::unique_ptr<IAnalytics>> GetAnalytics() const;

private:
    void OnInitModule(Builder& builder) override;
};

} // namespace analytics
