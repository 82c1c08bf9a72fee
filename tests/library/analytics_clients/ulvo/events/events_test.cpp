/*
 * Checks how events are written for the collector: values as texts, an event's saved JSON, the
 * parameter sets of the standard events and the reading of submodule versions. Standard events go
 * through a test device, which is made to deliver before the posted parameters are compared as
 * exact JSON, so names and order count too.
 */
#include "library/analytics_clients/ulvo/events/service_events.h"
#include "library/analytics_clients/ulvo/events/standard_events.h"
#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

using engine::List;
using engine::Value;

TEST(UlvoEvents, EveryValueBecomesAText) {
    const std::pair<Value, const char*> cases[]{
        {nullptr, ""},
        {"say \"hi\"", "say \"hi\""},
        {true, "True"},
        {-7, "-7"},
        {std::int64_t(1) << 40, "1099511627776"},
        {0.1f, "0.1"},
        {12.345, "12.345"},
        {5.0, "5"},
        {List{"a", 2, nullptr, "", List{false}}, R"(["a", 2, [False]])"},
        {List{nullptr, ""}, "[]"},
        {Dictionary{{"coins", 3}}, "[[coins, 3]]"},
    };
    // Inside a list, texts are quoted while numbers and booleans are bare, and null or empty
    // entries drop out. A dictionary is written as a list of pairs.
    for (const auto& [value, text] : cases) EXPECT_EQ(UMDEventParameter::TextOf(value), text);
}

TEST(UlvoEvents, TheSavedJsonFollowsChangedParametersButNeitherTimeNorSignature) {
    TestDevice device;
    UMDEventFactory factory;
    // Uses up one number, so the event under test carries 1 as its id and index.
    factory.Create(1, "first", nullptr);
    const Dictionary parameters{{"z", 1}, {"a", 2}}, changes{{"b", 3}, {"z", 4}};
    UMDEvent event = factory.Create(77, "shown", &parameters, UMDEventType::Ad);
    // A changed parameter keeps its place and a new one goes to the end: z becomes 4 but stays
    // first, b comes last.
    event.UpdateParameters(&changes);
    event.UpdateEventTime(5);
    event.Sign({}, UMDCrypt(device.Settings()));
    EXPECT_EQ(event.Json(),
              R"({"session_id":"77","event_time":1780308000000,"event_type":"shown","ulvo_event_type":"ad",)"
              R"("event_id":"1","event_index":1,"signature":"","parameters":[{"_key":"z","_value":"4"},)"
              R"({"_key":"a","_value":"2"},{"_key":"b","_value":"3"}]})");
    EXPECT_EQ(UMDEvent::FromJson(event.Json())->UmdEventType(), UMDEventType::Ad);
}

struct Arguments final : IUMDBaseEventArgs {
    explicit Arguments(Dictionary values) : values(std::move(values)) {}
    Value Argument(std::string_view name) const override {
        const Value* const value = values.Find(name);
        // Stands for an argument that cannot be read at the moment; a name that is absent yields a
        // null value instead.
        if (value && *value == Value("throws")) throw engine::StateError("not now");
        return value ? *value : Value();
    }
    Dictionary values;
};

TEST(UlvoEvents, StandardEventsSendTheirSetsUnderTheCollectorsNames) {
    using enum UMDDefaultEventTypes;
    // Pins the numeric values at compile time, so inserting an enumerator ahead of these breaks
    // the build rather than shifting them unnoticed.
    static_assert(int(AppPausedEvent) == 4 && int(SessionEnd) == 49 && int(TutorialStepEvent) == 56);
    static_assert(int(UMDBoostType::Whistle) == 81);
    TestDevice device;
    const std::vector boosts{UMDBoostType::MagicLamp, UMDBoostType::Hint};
    // The collector's order and names apply, not the caller's: SKU comes out first, and "Odd",
    // which is not in the set, is dropped.
    device->LogEvent(HardPurchaseEvent, Arguments({{"Price", 0.5}, {"TransactionID", "t"}, {"Sku", "s"}, {"Odd", 1}}));
    device->LogEvent(SessionTickEvent, Arguments({{"Cutoff", WireText(UMDCutoff::Cutoff30Sec)}, {"LevelNumber", 3}}));
    device->LogEvent(LevelStartedEvent, Arguments({{"Boosts", WireText(boosts)}}));
    // An empty list counts as no value, so the parameter is left out altogether.
    device->LogEvent(LevelFailedEvent, Arguments({{"Boosts", List()}}));
    // Reading "Attempt" throws, yet the event is still sent with the level number.
    device->LogEvent(LevelWonEvent, Arguments({{"LevelNumber", 3}, {"Attempt", "throws"}, {"Score", 9}}));
    device->LogEvent(UMDSessionEndEvent(1.5, UMDSessionTimeoutReason::Timeout));
    EXPECT_THROW(device->LogEvent(NotSet), engine::ArgumentError);
    device.Deliver();
    EXPECT_EQ(device.ParametersOf("HardPurchaseEvent"), R"({"SKU":"s","transaction_id":"t","price":"0.5"})");
    EXPECT_EQ(device.ParametersOf("SessionTickEvent"), R"({"cutoff":"30sec","level_number":"3"})");
    EXPECT_EQ(device.ParametersOf("LevelStartedEvent"), R"({"boosts":"[\"magic_lamp\", \"hint\"]"})");
    EXPECT_EQ(device.ParametersOf("LevelFailedEvent"), "{}");
    EXPECT_EQ(device.ParametersOf("LevelWonEvent"), R"({"level_number":"3"})");
    EXPECT_EQ(device.ParametersOf("SessionEnd"), R"({"duration":"1.5","reason":"Timeout"})");
}

TEST(UlvoEvents, AListOfVersionsLosesOnlyItsBadLines) {
    engine::LogCapture log;
    // The line is split at its first equals sign, so the last one gives "a=b", which replaces the
    // earlier core but keeps its place. "ads" stays with an empty value, and the header and blank
    // line are no errors.
    const Dictionary versions = SubmoduleVersionsReader::ReadVersions("[Ours]\n\ncore=1\r\nads=\nbroken\ncore=a=b");
    EXPECT_EQ(engine::WriteJson(versions), R"({"core":"a=b","ads":""})");
    EXPECT_EQ(log.Count(engine::LogChannel::Error), 1);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Bad line ='broken'"), 1);
}

} // namespace
} // namespace ulvo
