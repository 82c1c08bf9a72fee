/*
 * Turns event descriptions into live events and routes trigger notices to them. For each
 * description the constructor parses the parameters, then the triggers, moves both into a new
 * event in the list, and indexes that event's triggers by type. `Inform` looks up this index and
 * pulls the triggers it finds, so a condition is evaluated at the moment of the notice. The index
 * is filled only during construction and refers to data inside the events, so the two must live
 * and stay together.
 */
#include "library/analytics/events/events_provider.h"

namespace analytics::events {
namespace {

using namespace expressions;
using description::EventDescription;

// Parses the expressions of one event and collects the errors.
struct EventsConfigParser {
    // Null when the expression can't be parsed.
    std::shared_ptr<Expression> Parse(const std::string& text, const char* kind, const std::string& name) {
        const auto fail = [&](const std::string& reason) {
            errors += std::string("Can't parse ") + kind + " '" + name + "'.\n" + reason + "\n";
            return nullptr;
        };
        // Only an empty parameter text gets here, since `Triggers` replaces an empty trigger text
        // before parsing.
        if (text.empty()) return fail("Empty expressions are not allowed.");
        const auto parsed = parser.Parse(text);
        return parsed.IsSuccess() ? *parsed.Result : fail("Can't parse " + text + ".\n" + parsed.Message);
    }

    std::vector<Parameter> Parameters(const EventDescription& event) {
        std::vector<Parameter> parameters;
        for (const auto& described : event.ParameterDescriptions)
            if (const auto value = Parse(described.ValueExpression, "parameter", described.DisplayName))
                parameters.push_back(
                    {described.IsEvalWarningSuppressed, described.DisplayName, value, described.Details});
        return parameters;
    }

    std::vector<AnalyticsEventTrigger> Triggers(const EventDescription& event, const ExpressionValidator& validator) {
        std::vector<AnalyticsEventTrigger> triggers;
        // An empty text stands for a trigger without a condition: it is parsed as `true`, so the
        // type of the notice alone decides.
        for (const auto& [type, text] : event.TriggerDescriptions)
            if (const auto condition = Parse(text.empty() ? "true" : text, "trigger description", type))
                triggers.push_back({type, validator, condition});
        return triggers;
    }

    const ExpressionParser& parser;
    std::string errors;
};

} // namespace

EventsProvider::EventsProvider(const description::EventsDescription& descriptions, const ExpressionParser& parser,
                               const dynamic_properties::DynamicPropertyProvider& properties,
                               const std::shared_ptr<core::logging::ILogging>& logger) {
    for (const EventDescription& described : descriptions) {
        // A fresh parser for each event keeps the collected errors apart, so that the log entry
        // holds those of one event.
        EventsConfigParser parts{parser};
        auto parameters = parts.Parameters(described);
        auto triggers = parts.Triggers(described, ExpressionValidator(logger, described.Name));
        std::vector<dynamic_properties::IDynamicProperty*> watched;
        // A name without a property is skipped, so `watched` holds no null pointers.
        for (const std::string& name : described.TriggerProperties)
            if (auto* const property = properties.GetProperty(name)) watched.push_back(property);

        const AnalyticsEvent& event =
            events_.emplace_back(described, std::move(parameters), std::move(triggers), std::move(watched));
        // The pointers and the `string_view` keys refer to the triggers inside the event, not to
        // the local vector that was moved from. They stay valid because a `std::list` does not
        // move its elements when it grows.
        for (const auto& trigger : event.Triggers()) triggers_by_type_[trigger.Type].push_back(&trigger);
        if (!parts.errors.empty())
            core::logging::IsError(logger.get(), this).Log("Event '" + event.Name + "' parse errors:\n" + parts.errors);
    }
}

void EventsProvider::Inform(std::string_view trigger_type) const {
    const auto found = triggers_by_type_.find(trigger_type);
    if (found == triggers_by_type_.end()) return;
    for (const AnalyticsEventTrigger* const trigger : found->second) trigger->TryPull();
}

} // namespace analytics::events
