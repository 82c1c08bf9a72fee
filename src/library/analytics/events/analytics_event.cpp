/*
 * Joins an event's description with its parameters and triggers, and answers for a given back end
 * whether it is listed, whether it gets a parameter, and under which names. The constructor
 * connects the triggers and the property changes to `Fire`. Where a back end has several entries
 * in a list, the first one counts.
 */
#include "library/analytics/events/analytics_event.h"

namespace analytics::events {

template <class Entry>
static const Entry* FirstFor(const std::vector<Entry>& entries, std::string_view analytics_name) {
    const auto found = std::ranges::find(entries, analytics_name, &Entry::AnalyticsName);
    return found == entries.end() ? nullptr : &*found;
}

// Details state exceptions, so a back end without an entry does get the parameter. The white list
// works the other way round: a back end without an entry there is not in it.
bool Parameter::IsSendable(std::string_view analytics_name) const {
    const auto* const details = FirstFor(Details, analytics_name);
    return !details || details->IsSendable;
}

const std::string& Parameter::GetDisplayNameByAnalytics(std::string_view analytics_name) const {
    const auto* const details = FirstFor(Details, analytics_name);
    return details && !details->DisplayName.empty() ? details->DisplayName : Name;
}

bool AnalyticsEventArgs::IsInWhiteList(std::string_view analytics_name) const {
    return FirstFor(WhiteList, analytics_name);
}

const std::string& AnalyticsEventArgs::GetDisplayName(std::string_view analytics_name) const {
    const auto* const element = FirstFor(WhiteList, analytics_name);
    return element && !element->EventDisplayName.empty() ? element->EventDisplayName : Name;
}

// `args_` is built from the members `IsUserAttributesEvent` and `Name`, so the class must declare
// both before it.
AnalyticsEvent::AnalyticsEvent(const description::EventDescription& description, std::vector<Parameter> parameters,
                               std::vector<AnalyticsEventTrigger> triggers,
                               std::vector<dynamic_properties::IDynamicProperty*> property_triggers)
    : IsUserAttributesEvent(description.IsUserAttributesEvent),
      Name(description.Name),
      PropertyTriggers(std::move(property_triggers)),
      args_{IsUserAttributesEvent ? user_attributes_name : Name, description.WhiteListElementDescriptions,
            std::move(parameters)},
      triggers_(std::move(triggers)) {
    // The loops go over the members, because the constructor's arguments have been moved from by
    // now. Two triggers and one property make three subscriptions, each of them bound to this
    // object's address.
    for (auto& trigger : triggers_) subscriptions_ += trigger.Pulled.Subscribe(this, &AnalyticsEvent::Fire);
    for (auto* const property : PropertyTriggers)
        subscriptions_ += property->Changed.Subscribe(this, &AnalyticsEvent::Fire);
}

} // namespace analytics::events
