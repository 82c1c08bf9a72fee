#pragma once

#include <list>

#include "library/analytics/events/analytics_event.h"

namespace analytics::events {

// Holds all events of an events description.
class EventsProvider {
public:
    // A parameter or trigger that can't be parsed is left out of its event, with one error in the log for each event.
    EventsProvider(const description::EventsDescription& descriptions, const expressions::ExpressionParser& parser,
                   const dynamic_properties::DynamicPropertyProvider& properties,
                   const std::shared_ptr<core::logging::ILogging>& logger);
    EventsProvider(const EventsProvider&) = delete;

    std::list<AnalyticsEvent>& Events() { return events_; }
    // Tries every trigger of this type, in the order of the description.
    void Inform(std::string_view trigger_type) const;

private:
    std::list<AnalyticsEvent> events_;
    std::map<std::string_view, std::vector<const AnalyticsEventTrigger*>> triggers_by_type_;
};

} // namespace analytics::events
