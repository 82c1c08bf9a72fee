// An event in the form in which it is saved and sent to the collector.
#pragma once

#include "engine/data/type.h"
#include "library/analytics_clients/ulvo/ulvo_client.h"

namespace ulvo {

class UMDCrypt;
struct UMDOptions;

struct UMDEventParameter {
    std::string key, value;

    // The text that is sent for a value: empty for null, "True" or "False" for a boolean, and `["text", 2]` for a list,
    // whose empty elements are left out.
    static std::string TextOf(const engine::Value& value);

    static void Describe(auto& type) {
        type.Field("_key", &UMDEventParameter::key);
        type.Field("_value", &UMDEventParameter::value);
    }
};

class UMDEvent {
public:
    // None for an empty text. Throws `FormatError` for one that is no event.
    static std::optional<UMDEvent> FromJson(std::string_view json);

    std::string session_id;
    // In milliseconds since 1970.
    std::uint64_t event_time = 0;
    std::string event_type, ulvo_event_type, event_id;
    std::uint32_t event_index = 0;
    // Empty until the event is sent.
    std::string signature;
    std::vector<UMDEventParameter> parameters;
    // False when the event was created without parameters. An event that was read with an empty list has one.
    bool has_parameter_list = false;

    UMDEventType UmdEventType() const;
    bool ContainsKey(std::string_view key) const { return GetValue(key).has_value(); }
    std::optional<std::string> GetValue(std::string_view key) const;

    // The event as it is saved: as it was at the last `UpdateJson`.
    const std::string& Json() const { return json_; }
    void UpdateJson();
    // Changes the values of existing parameters in place, and appends new ones.
    void UpdateParameters(const engine::Dictionary* changes);
    // `UpdateEventTime` and `Sign` do not change `Json`.
    void UpdateEventTime(std::uint64_t time) { event_time = time; }
    void Sign(const UMDOptions& options, const UMDCrypt& crypt);

    static void Describe(auto& type) {
        type.Field("session_id", &UMDEvent::session_id);
        type.Field("event_time", &UMDEvent::event_time);
        type.Field("event_type", &UMDEvent::event_type);
        type.Field("ulvo_event_type", &UMDEvent::ulvo_event_type);
        type.Field("event_id", &UMDEvent::event_id);
        type.Field("event_index", &UMDEvent::event_index);
        type.Field("signature", &UMDEvent::signature);
        type.Field("parameters", &UMDEvent::parameters);
    }

private:
    std::string json_;
};

// Creates events. Numbers them from 0 in each run of the program.
class UMDEventFactory {
public:
    UMDEvent Create(std::uint32_t session_id, std::string name, const engine::Dictionary* parameters,
                    UMDEventType kind = UMDEventType::Game);

private:
    std::uint32_t next_number_ = 0;
};

} // namespace ulvo
