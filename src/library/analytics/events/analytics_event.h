// An event of the events description at run time: it listens to its triggers, and raises `Fired`.
#pragma once

#include "library/analytics/description/events_description.h"
#include "library/analytics/expressions/expression.h"

namespace analytics::events {

using WhiteListElement = description::WhiteListElementDescription;
using ParameterDetails = description::ParameterDetailsDescription;

struct Parameter {
    // Of several `Details` for one back end the first counts. A parameter without any is sent under its own name.
    bool IsSendable(std::string_view analytics_name) const;
    const std::string& GetDisplayNameByAnalytics(std::string_view analytics_name) const;

    bool IsEvalWarningSuppressed = false;
    std::string Name;
    std::shared_ptr<expressions::Expression> Expression;
    std::vector<ParameterDetails> Details;
};

struct AnalyticsEventTrigger {
    // Raises `Pulled` if the condition holds now.
    void TryPull() const {
        if (Validator.Validate(*Condition)) Pulled.Raise();
    }

    std::string Type;
    expressions::ExpressionValidator Validator;
    std::shared_ptr<expressions::Expression> Condition;
    engine::Event<> Pulled;
};

struct AnalyticsEventArgs {
    bool IsInWhiteList(std::string_view analytics_name) const;
    const std::string& GetDisplayName(std::string_view analytics_name) const;

    std::string Name;
    std::vector<WhiteListElement> WhiteList;
    std::vector<Parameter> Parameters;
};

class AnalyticsEvent {
public:
    // The name under which all user-attributes events are fired.
    static constexpr const char* user_attributes_name = "UpdateAttributes";

    AnalyticsEvent(const description::EventDescription& description, std::vector<Parameter> parameters,
                   std::vector<AnalyticsEventTrigger> triggers,
                   std::vector<dynamic_properties::IDynamicProperty*> property_triggers);
    AnalyticsEvent(const AnalyticsEvent&) = delete;

    const bool IsUserAttributesEvent;
    const std::string Name;
    const std::vector<WhiteListElement>& WhiteList() const { return args_.WhiteList; }
    const std::vector<Parameter>& Parameters() const { return args_.Parameters; }
    const std::vector<AnalyticsEventTrigger>& Triggers() const { return triggers_; }
    const std::vector<dynamic_properties::IDynamicProperty*> PropertyTriggers;

    void Fire() { Fired.Raise(args_); }
    engine::Event<const AnalyticsEventArgs&> Fired;

private:
    const AnalyticsEventArgs args_;
    std::vector<AnalyticsEventTrigger> triggers_;
    engine::Subscriptions subscriptions_;
};

} // namespace analytics::events
