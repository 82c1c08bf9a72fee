// The text that says which analytics events there are, as records.
#pragma once

#include <string>
#include <vector>

namespace analytics::description {

// A back end that receives the event.
struct WhiteListElementDescription {
    std::string AnalyticsName;
    // Empty for the event's own.
    std::string EventDisplayName;

    static void Describe(auto& type) {
        type.Field("_analyticsName", &WhiteListElementDescription::AnalyticsName);
        type.Field("_eventDisplayName", &WhiteListElementDescription::EventDisplayName);
    }
};

// What is different about a parameter for one back end.
struct ParameterDetailsDescription {
    bool IsSendable = false;
    std::string AnalyticsName;
    // Empty for the parameter's own.
    std::string DisplayName;

    static void Describe(auto& type) {
        type.Field("_isSendable", &ParameterDetailsDescription::IsSendable);
        type.Field("_analyticsName", &ParameterDetailsDescription::AnalyticsName);
        type.Field("_displayName", &ParameterDetailsDescription::DisplayName);
    }
};

struct ParameterDescription {
    // It is left out without a word when it has no value.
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
    // Empty for always.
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
    // Every change of one of these properties fires it.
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
