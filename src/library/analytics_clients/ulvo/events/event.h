// One event, as the queue's file and the collector know it.
#pragma once

#include "engine/data/type.h"
#include "library/analytics_clients/ulvo/ulvo_client.h"

namespace ulvo {

class UMDCrypt;
struct UMDOptions;

struct UMDEventParameter {
    std::string key, value;

    // Empty for null, "True" and "False" for flags, and a list as `["text", 2]`, without what is empty.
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
    // Empty until it is sent.
    std::string signature;
    std::vector<UMDEventParameter> parameters;
    // Not so when it was made without parameters; an empty list counts.
    bool has_parameter_list = false;

    UMDEventType UmdEventType() const;
    bool ContainsKey(std::string_view key) const { return GetValue(key).has_value(); }
    std::optional<std::string> GetValue(std::string_view key) const;

    // What the file gets: the event as it was at the last `UpdateJson`.
    const std::string& Json() const { return json_; }
    void UpdateJson();
    // Known keys keep their places, new ones come last.
    void UpdateParameters(const engine::Dictionary* changes);
    // These two do not reach the file.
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

// Numbers the events of one run of the program, from 0.
class UMDEventFactory {
public:
    UMDEvent Create(std::uint32_t session_id, std::string name, const engine::Dictionary* parameters,
                    UMDEventType kind = UMDEventType::Game);

private:
    std::uint32_t next_number_ = 0;
};

} // namespace ulvo
