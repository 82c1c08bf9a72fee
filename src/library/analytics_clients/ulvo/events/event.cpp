/*
 * Builds events, turns their parameters into text, and converts them from and to JSON. The factory
 * fills in an event and writes its JSON once. Later changes of parameters write it again, whereas
 * a new time or a signature leaves the saved JSON as it was until the next `UpdateJson`.
 */
#include "library/analytics_clients/ulvo/events/event.h"

#include "engine/base/text.h"
#include "engine/base/version.h"
#include "engine/data/json.h"
#include "library/analytics_clients/ulvo/basics/crypt.h"
#include "library/analytics_clients/ulvo/basics/options.h"
#include "library/analytics_clients/ulvo/basics/tools.h"

namespace ulvo {

using engine::Dictionary;
using engine::Value;

static std::string Bracketed(const std::vector<std::string>& texts) { return "[" + engine::Joined(texts, ", ") + "]"; }

// Works recursively. A list of "a", null and 2 becomes `["a", 2]`, with quotes around texts only.
// A dictionary with the entry a = 1 becomes `[[a, 1]]`: its texts get no quotes, and entries with
// an empty value stay.
std::string UMDEventParameter::TextOf(const Value& value) {
    if (const auto* number = value.If<float>()) return engine::ToText(*number);
    if (const auto* number = value.If<double>()) return engine::ToText(*number);
    if (const auto time = value.Object<engine::DateTime>()) return engine::Format(*time, "yyyy-MM-dd HH:mm:ss");
    if (const auto version = value.Object<engine::Version>()) return version->ToString();

    std::vector<std::string> texts;
    if (const auto* items = value.If<engine::List>()) {
        for (const Value& item : *items)
            if (const std::string text = TextOf(item); !text.empty())
                texts.push_back(item.IsText() ? '"' + text + '"' : text);
        return Bracketed(texts);
    }
    if (const auto* entries = value.If<Dictionary>()) {
        for (const auto& [key, item] : *entries) texts.push_back(Bracketed({key, TextOf(item)}));
        return Bracketed(texts);
    }
    return core::runtime::ToText(value);
}

std::optional<UMDEvent> UMDEvent::FromJson(std::string_view json) {
    if (json.empty()) return std::nullopt;
    const Value fields = engine::ReadJson(json);
    if (!fields.IsDictionary()) throw engine::FormatError("an event is a JSON object");
    auto event = engine::FromValue<UMDEvent>(fields);
    // The flag is not among the described fields, so it has to be set here. `Json` isn't either,
    // and stays empty until `UpdateJson` is called.
    event.has_parameter_list = true;
    return event;
}

UMDEventType UMDEvent::UmdEventType() const {
    // The factory saves the kind in lower case, so letter case must not matter here. An unknown or
    // empty kind counts as a game event.
    return engine::ParseEnum<UMDEventType>(ulvo_event_type, engine::Enumeration::Letters::AnyCase)
        .value_or(UMDEventType::Game);
}

std::optional<std::string> UMDEvent::GetValue(std::string_view key) const {
    const auto found = std::ranges::find(parameters, key, &UMDEventParameter::key);
    return found != parameters.end() ? std::optional(found->value) : std::nullopt;
}

void UMDEvent::UpdateJson() { json_ = engine::WriteJson(engine::ToValue(*this)); }

void UMDEvent::UpdateParameters(const Dictionary* changes) {
    has_parameter_list = true;
    if (!changes) return;
    for (const auto& [key, value] : *changes) {
        auto found = std::ranges::find(parameters, key, &UMDEventParameter::key);
        // Inserting may move the elements, so `found` must take the returned iterator, which
        // points to the new parameter.
        if (found == parameters.end()) found = parameters.insert(found, {key});
        found->value = UMDEventParameter::TextOf(value);
    }
    UpdateJson();
}

void UMDEvent::Sign(const UMDOptions& options, const UMDCrypt& crypt) {
    // The order of the texts is part of the signature. The time is signed too, so
    // `UpdateEventTime` has to come before this call.
    signature = crypt.Sign({options.AppId(), options.PlatformId(), options.AppVersion(), options.appsflyer_id,
                            options.static_device_id, event_id, event_type, engine::ToText(event_time)});
}

UMDEvent UMDEventFactory::Create(std::uint32_t session_id, std::string name, const Dictionary* parameters,
                                 UMDEventType kind) {
    UMDEvent event;
    event.session_id = engine::ToText(session_id);
    event.event_time = UMDTools::MillisecondsFromUnixEra();
    event.event_type = std::move(name);
    event.ulvo_event_type = engine::Lowered(engine::ToText(kind));
    event.event_index = next_number_++;
    // The id is the index as text, so the first event of a run has the id "0".
    event.event_id = engine::ToText(event.event_index);
    if (parameters) {
        event.parameters.reserve(parameters->size());
        for (const auto& [key, value] : *parameters)
            event.parameters.push_back({key, UMDEventParameter::TextOf(value)});
    }
    // An empty dictionary counts as no parameters, just like null.
    event.has_parameter_list = !event.parameters.empty();
    event.UpdateJson();
    return event;
}

} // namespace ulvo
