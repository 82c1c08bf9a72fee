// The events description as records: which analytics events there are, and what fires them.
#pragma once

#include <string>
#include <vector>

namespace analytics::description {

// A back end that receives the event.
struct WhiteListElementDescription {
    std::string AnalyticsName;
    // The event's name at this back end; empty for the event's own name.
    std::string EventDisplayName;

    static void Describe(auto& type) {
        type.Field("_analyticsName", &WhiteListElementDescription::AnalyticsName);
        type.Field("_eventDisplayName", &WhiteListElementDescription::EventDisplayName);
    }
};

// How a parameter differs for one back end.
struct ParameterDetailsDescription {
    bool IsSendable = false;
    std::string AnalyticsName;
    // The parameter's name at this back end; empty for the parameter's own name.
    std::string DisplayName;

    static void Describe(auto& type) {
        type.Field("_isSendable", &ParameterDetailsDescription::IsSendable);
        type.Field("_analyticsName", &ParameterDetailsDescription::AnalyticsName);
        type.Field("_displayName", &ParameterDetailsDescription::DisplayName);
    }
};

struct ParameterDescription {
    // A parameter without a value is left out; this suppresses the warning about it.
    bool IsEvalWarningSuppressed = false;
    std::string DisplayName, ValueExpression;
    std::vector<ParameterDetailsDescription> Details;

    static void Describe(auto& type) {
        type.Field("_isEvalWarningSuppressed", &ParameterDescription::IsEvalWarningSuppressed);
        type.Field("_displayName", &ParameterDescription::DisplayName);
        type.Field("_valueExpression", &ParameterDescription::ValueExpression);
        type.Field("_parameterDetails", &ParameterDescription::Details);
    }
};

struct TriggerDescription {
    std::string TriggerType;
    // The trigger fires only when this expression is true; an empty text is always true.
    std::string Condition;

    static void Describe(auto& type) {
        type.Field("_triggerType", &TriggerDescription::TriggerType);
        type.Field("_condition", &TriggerDescription::Condition);
    }
};

struct EventDescription {
    bool IsUserAttributesEvent = false;
    std::string Name;
    std::vector<WhiteListElementDescription> WhiteListElementDescriptions;
    // Names of dynamic properties. Every change of one of them fires the event.
    std::vector<std::string> TriggerProperties;
    std::vector<ParameterDescription> ParameterDescriptions;
    std::vector<TriggerDescription> TriggerDescriptions;

    static void Describe(auto& type) {
        type.Field("_isUserAttributesEvent", &EventDescription::IsUserAttributesEvent);
        type.Field("_name", &EventDescription::Name);
        type.Field("_whiteList", &EventDescription::WhiteListElementDescriptions);
        type.Field("_triggerProperties", &EventDescription::TriggerProperties);
        type.Field("_parameters", &EventDescription::ParameterDescriptions);
        type.Field("_triggerDescriptions", &EventDescription::TriggerDescriptions);
    }
};

using EventsDescription = std::vector<EventDescription>;

} // namespace analytics::description
