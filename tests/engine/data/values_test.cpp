#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/data/calls.h"
#include "engine/data/json.h"

namespace engine {
namespace {

NAMED_ENUM(Colour, int, Red = 1, Green, Blue = 8, Sea = Blue)
NAMED_FLAGS(Walls, std::int8_t, None = 0, North = 1, East = 2, NorthAndEast = 3, South = 4)

struct Inner {
    int count = 3;
    bool is_open = false;
    static void Describe(auto& type) {
        type.Field("count", &Inner::count);
        type.Field("is_open", &Inner::is_open);
    }
};
struct Sample {
    float speed = 1.5f;
    Colour colour = Colour::Green;
    std::vector<Inner> inner;
    std::map<std::string, int> map;
    Color tint;
    static void Describe(auto& type) {
        type.Field("speed", &Sample::speed);
        type.Field("colour", &Sample::colour);
        type.Field("inner", &Sample::inner);
        type.Field("map", &Sample::map);
        type.Field("tint", &Sample::tint);
    }
};

TEST(Values, DescribedRecordsSurviveTheTripThroughJson) {
    Sample sample{.speed = 0.1f, .colour = Colour::Blue, .inner = {{}, {7, true}}, .map = {{"a", 1}}};
    const std::string json = WriteJson(ToValue(sample));
    EXPECT_EQ(
        json,
        R"({"speed":0.1,"colour":8,"inner":[{"count":3,"is_open":false},{"count":7,"is_open":true}],"map":{"a":1},"tint":[1,1,1,1]})");
    const auto read = FromValue<Sample>(ReadJson(json));
    EXPECT_EQ(WriteJson(ToValue(read)), json);

    const auto partial = FromValue<Sample>(ReadJson(R"({"colour":"Red","unknown":5,"tint":"#FF000080"})"));
    EXPECT_EQ(partial.speed, 1.5f);
    EXPECT_EQ(partial.colour, Colour::Red);
    EXPECT_FLOAT_EQ(partial.tint.a, 128 / 255.f);
    EXPECT_THROW(FromValue<Sample>(ReadJson(R"({"inner":[{"count":"many"}]})")), FormatError);
}

TEST(Values, CombinedFlagsAreWrittenWithAllTheirNames) {
    EXPECT_EQ(ToText(Walls(5)), "North, South");
    EXPECT_EQ(ToText(Walls(7)), "NorthAndEast, South");
    EXPECT_EQ(ToText(Walls(0)), "None");
    EXPECT_EQ(ToText(Walls(9)), "9");
    EXPECT_EQ(ToText(Colour(3)), "3");
    EXPECT_EQ(ParseEnum<Walls>("North, South"), Walls(5));
    EXPECT_EQ(ParseEnum<Walls>("North, West"), std::nullopt);
    EXPECT_EQ(ParseEnum<Walls>("300"), std::nullopt);
}

TEST(Values, JsonRefusesWhatIsBroken) {
    for (const char* text :
         {"", "{", "[1,]", "{\"a\" 1}", "\"abc", "\"\\x\"", "tru", "1 2", "-", "{a:1}", "\"\\u12g4\""}) {
        std::string error;
        EXPECT_FALSE(TryReadJson(text, &error)) << text;
        EXPECT_THAT(error, testing::HasSubstr("line 1")) << text;
    }
    EXPECT_THROW(ReadJson(std::string(100000, '[')), FormatError);
    EXPECT_EQ(ReadJson(R"("\ud83d\ude00 \ud83d \u00e9")").As<std::string>(), "😀 \uFFFD é");
    EXPECT_EQ(ReadJson("[1, 5000000000, 1.5]"), Value(List{1, std::int64_t(5000000000), 1.5}));
}

TEST(Values, ForgivingJsonTakesNullForWhatIsBroken) {
    const std::pair<const char*, const char*> cases[] = {{"[1,,2 3,]", "[1,2,3]"},
                                                         {"{\"a\":1 \"a\":2,}rest", "{\"a\":2}"},
                                                         {"{\"a\" 1}", "null"},
                                                         {"{a:1}", "null"},
                                                         {"[tru,}:]", "[null,null,null]"},
                                                         {"[1", "null"},
                                                         {"\"a\\xb", "\"ab\""},
                                                         {"\"a\\", "\"a\""},
                                                         {"", "null"},
                                                         {"{\"a\":", "null"},
                                                         {"[{\"a\":[1,2}", "null"},
                                                         {"-", "null"}};
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(WriteJson(ReadJson(text, {.is_forgiving = true})), expected) << text;
    EXPECT_THROW(ReadJson(std::string(100000, '['), {.is_forgiving = true}), FormatError);
    EXPECT_THROW(ReadJson("\"\\u12", {.is_forgiving = true}), FormatError);
    EXPECT_EQ(WriteJson("é😀\t\x7F", {.is_ascii_only = true}), R"("\u00e9\ud83d\ude00\t\u007f")");
}

TEST(Values, DictionariesKeepTheirOrderWhateverTheirSize) {
    Dictionary dictionary;
    for (int i = 0; i < 500; ++i) dictionary["key" + ToText(i * 7919 % 500)] = i;
    for (int i = 0; i < 500; i += 2) EXPECT_TRUE(dictionary.Remove("key" + ToText(i * 7919 % 500)));
    EXPECT_EQ(dictionary.size(), 250u);
    int expected = 1;
    for (const auto& [key, value] : dictionary) {
        EXPECT_EQ(value.As<std::int32_t>(), expected);
        EXPECT_EQ(dictionary.Find(key), &value);
        expected += 2;
    }
    EXPECT_THROW(Value(1).As<std::int64_t>(), CastError);
}

TEST(Numbers, TextsAreTheSameEverywhere) {
    EXPECT_EQ(ToText(0.2f), "0.2");
    EXPECT_EQ(ToText(100000.0), "100000");
    EXPECT_EQ(ToText(1e30), "1e+30");
    EXPECT_EQ(ParseNumber<double>(" 2.5 "), 2.5);
    EXPECT_EQ(ParseNumber<int>("2.5"), std::nullopt);
    EXPECT_EQ(ParseNumber<int>("99999999999"), std::nullopt);
    const std::tuple<double, int, const char*> fixed[] = {
        {0.125, 2, "0.13"}, {1.005, 2, "1.01"},        {9.999, 2, "10.00"},    {-0.001, 2, "0.00"}, {-1.5, 0, "-2"},
        {0.4, 0, "0"},      {1234567, 1, "1234567.0"}, {0.000001, 3, "0.000"}, {99.95, 1, "100.0"}, {0.5, 0, "1"}};
    for (const auto& [number, digits, text] : fixed) EXPECT_EQ(ToFixedText(number, digits), text) << number;
    EXPECT_EQ(Saturated<int>(3e10), INT32_MAX);
    EXPECT_EQ(Saturated<int>(-2.9f), -2);
    EXPECT_EQ(Saturated<std::int64_t>(1e30), INT64_MAX);
    EXPECT_EQ(SaturatedSum(INT32_MAX, 5), INT32_MAX);
}

TEST(Time, ReachesFromYearOneTo9999) {
    EXPECT_EQ(Format(DateTime(), "dd.MM.yyyy HH:mm:ss"), "01.01.0001 00:00:00");
    EXPECT_EQ(Format(DateTime::Last(), "dd.MM.yyyy HH:mm:ss"), "31.12.9999 23:59:59");
    EXPECT_EQ(DateTime::Last() + TimeSpan::Days(5), DateTime::Last());
    const auto date = DateTime::From(2024, 2, 29, 13, 5, 9);
    ASSERT_TRUE(date);
    EXPECT_EQ(Format(*date, "MM/dd/yyyy HH:mm:ss"), "02/29/2024 13:05:09");
    EXPECT_EQ(ParseDateTime("29.02.2024 13:05:09", "dd.MM.yyyy HH:mm:ss"), date);
    EXPECT_EQ(ParseDateTime("13:05:09.061", "HH:mm:ss.fff").value().Millisecond(), 61);
    for (const char* text :
         {"30.02.2024 13:05:09", "29.2.2024 13:05:09", "29.02.2024 13:05:09 ", "29.02.2024 24:05:09"})
        EXPECT_FALSE(ParseDateTime(text, "dd.MM.yyyy HH:mm:ss")) << text;
    EXPECT_EQ(Format(TimeSpan::Minutes(125), "h\\:mm"), "2:05");
    EXPECT_EQ(date->DayOfWeek(), 4);
    EXPECT_EQ(DateTime::FromUnixSeconds(0).Year(), 1970);
}

TEST(Time, FollowsThePlayerIntoAnotherTimeZone) {
    const DateTime noon = DateTime::From(2026, 6, 1, 12, 0, 0, TimeZone::Utc).value();
    for (const auto& [zone, hour] : {std::pair("EST5", 7), {"CET-1CEST,M3.5.0,M10.5.0/3", 14}, {"UTC0", 12}}) {
        setenv("TZ", zone, 1);
        EXPECT_EQ(noon.ToLocal().Hour(), hour);
        EXPECT_EQ(noon.ToLocal().ToUtc(), noon);
    }
    unsetenv("TZ");
}

TEST(Text, Utf16CountsAndBrokenBytes) {
    EXPECT_EQ(Utf16Length("a😀é"), 4u);
    EXPECT_EQ(ToUtf8(ToUtf16("a😀é")), "a😀é");
    EXPECT_EQ(ToUtf8(ToUtf16("\xF0\x9F x \xC0\x80")), "\uFFFD\uFFFD x \uFFFD\uFFFD");
}

struct Lamp : Object {
    int level = 0;
    void Set(int value) { level = value; }
    const Type* DescribedType() const override { return &TypeOf<Lamp>(); }
    static void Describe(auto& type) { type.Operation("Set", &Lamp::Set); }
};

TEST(Calls, ReachLivingTargetsOnly) {
    LogCapture log;
    auto lamp = std::make_unique<Lamp>();
    Calls calls;
    calls.all = {{Ref<Object>(lamp.get()), "Set", 3}, {Ref<Object>(lamp.get()), "Unknown", {}}};
    calls.Invoke();
    EXPECT_EQ(lamp->level, 3);
    EXPECT_EQ(log.Count(LogChannel::Error, "Unknown"), 1);
    lamp = nullptr;
    calls.Invoke();
    EXPECT_EQ(log.Lines().size(), 1u);
}

} // namespace
} // namespace engine
