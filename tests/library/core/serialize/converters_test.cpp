/*
 * Checks the conversions between primitive values, JSON texts, dictionaries and described records.
 * Single values go through PrimitiveConvertControl, while ConverterProvider supplies converter
 * objects that can be given a default and a logger and can be chained. A failed conversion
 * therefore shows in one of three ways: an empty optional, an error text, or the default together
 * with a report. The optional-value type and its helper are tested last, including input that
 * merely resembles the expected shape.
 */
#include <gmock/gmock.h>

#include "library/core/serialize/nullable_serialize_any.h"

namespace core::serialize {
namespace {

struct Config {
    std::string name;
    // Switched off but still carrying 3, so the written JSON contains both the flag and the value.
    NullableSerializeAny<int> limit{false, 3};
    static void Describe(auto& type) {
        type.Field("name", &Config::name);
        type.Field("limit", &Config::limit);
    }
};
using Texts = std::map<std::string, std::string>;

TEST(Converters, ConvertBetweenFlagsNumbersAndTexts) {
    // Case is ignored but the whole text has to match: the trailing space in "True " makes it
    // false, and so does "1". Neither counts as an error.
    const std::pair<const char*, bool> flags[] = {{"TRUE", true}, {"True ", false}, {"1", false}};
    for (const auto& [text, expected] : flags) EXPECT_EQ(PrimitiveConvertControl::Convert<bool>(text), expected);
    EXPECT_EQ(PrimitiveConvertControl::Convert<std::string>(true), "true");
    // The sum is 0.30000000000000004 as a double, so the text is rounded to fewer digits than
    // would restore the exact number.
    EXPECT_EQ(PrimitiveConvertControl::Convert<std::string>(0.1 + 0.2), "0.3");
    EXPECT_EQ(PrimitiveConvertControl::Convert<std::string>(1e20f), "1E+20");
    EXPECT_EQ(PrimitiveConvertControl::Convert<double>("2.5"), 2.5);
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(PrimitiveConvertControl::Convert<std::int32_t>(2.5), 2);
    EXPECT_EQ(PrimitiveConvertControl::Convert<std::int32_t>(3.5f), 4);
    // An empty value converts to zero and is not a failure.
    EXPECT_EQ(PrimitiveConvertControl::TryConvert<std::int32_t>(Value()), 0);
    std::string error;
    // A text must itself be a whole number, although the number 2.5 is accepted above. The next
    // line fails by range, as 5,000,000,000 exceeds the largest int32, 2,147,483,647.
    EXPECT_FALSE(PrimitiveConvertControl::TryConvert<std::int32_t>("2.5", &error));
    EXPECT_FALSE(PrimitiveConvertControl::TryConvert<std::int32_t>(std::int64_t(5'000'000'000), &error));
    EXPECT_FALSE(PrimitiveConvertControl::TryConvert<std::string>(List(), &error));
    EXPECT_EQ(error, "CanConvertTo_False");
}

TEST(Converters, ConvertBetweenJsonTreesAndRecords) {
    const auto& text_to_config = ConverterProvider::Create<std::string, Config>();
    // Without a default or a logger, the provider hands out the same converter object again, so
    // the reference can be kept.
    EXPECT_EQ(&text_to_config, &(ConverterProvider::Create<std::string, Config>()));

    const std::string json = R"({"name":"é","limit":{"enabled":false,"value":3}})";
    const Config config = text_to_config.Convert(json);
    EXPECT_EQ(config.name, "é");
    EXPECT_EQ((ConverterProvider::Create<Config, std::string>().Convert(config)), json);
    const Dictionary tree = ConverterProvider::Create<Config, Dictionary>().Convert(config);
    EXPECT_EQ((ConverterProvider::Create<Dictionary, Config>().Convert(tree).name), "é");
    EXPECT_EQ((ConverterProvider::Create<Value, Config>().Convert(json).name), "é");
    // This serializer escapes characters beyond ASCII, whereas the converter above writes "é" as
    // it is.
    EXPECT_EQ(CommonSerializer::SerializeByType(Texts{{"a", "1"}, {"b", "é"}}), R"({"a":"1","b":"\u00e9"})");
    EXPECT_EQ(CommonSerializer::SerializeByType(Value(5)), "5");

    const std::string keys[] = {"data", "config"};
    const std::string nested = R"({"data":{"config":)" + json + "}}";
    EXPECT_EQ(ConvertUtils::ModelFromDictionary<Config>(nested, keys).name, "é");
    // The path is not in this JSON, so the result is a default Config with an empty name, not the
    // record found at the top level.
    EXPECT_EQ(ConvertUtils::ModelFromDictionary<Config>(json, keys).name, "");

    engine::LogCapture log;
    const CommonSerializer serializer(nullptr, "Sender", "Response");
    // Empty text means there is no data and quietly gives the default. Broken text gives the same
    // default but is logged once, with the names passed to the serializer in front.
    EXPECT_EQ(serializer.GetDeserialize(Config{.name = "default"}).Convert("").name, "default");
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(serializer.GetDeserialize(Config{.name = "default"}).Convert("{broken").name, "default");
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "[Response][Sender] [FromJson]bad convert from"), 1);
}

TEST(Converters, CanBeCombined) {
    std::vector<std::string> failures;
    const ConvertLogger logger = [&](const ConvertException& failure) { failures.push_back(failure.what()); };
    const auto to_number = ConverterProvider::Create<Value, int>(7, logger);
    // Null yields the default without a report, while a text that is no number yields the default
    // and calls the logger.
    EXPECT_EQ(to_number.Convert(nullptr), 7);
    EXPECT_TRUE(failures.empty());
    EXPECT_EQ(to_number.Convert("many"), 7);
    EXPECT_THAT(failures, testing::ElementsAre(testing::HasSubstr("[DefaultConverter]bad convert from")));
    // The fraction is converted to a whole number first.
    EXPECT_EQ(ConverterProvider::CreateTo<std::string>(engine::ValueKind::Int64).Convert(2.5), "2");

    // The steps run from the last converter to the middle one: the text becomes a dictionary, the
    // entry "data" is taken out and made a text, and that text is read as a Config. A missing key
    // or broken input ends in the default of the middle converter.
    const auto config = FromDictKeyConverter(ConverterProvider::Create<Value, std::string>(),
                                             ConverterProvider::Create<std::string, Config>({"default"}, {}),
                                             ConverterProvider::Create<std::string, Dictionary>(), "data");
    std::vector<std::string> names;
    for (const char* json : {R"({"data":{"name":"a"}})", R"({"other":5})", "broken"})
        config.ConvertAsync(json, [&](const Config& read) { names.push_back(read.name); });
    EXPECT_THAT(names, testing::ElementsAre("a", "default", "default"));
    // An empty callback is accepted.
    config.ConvertAsync("{}", {});
}

TEST(NullableSerializeAny, KeepsAValueThatIsSwitchedOff) {
    const NullableSerializeAny<int> off(false, 3), on(4);
    // The conversion to int ignores the switch and gives the stored number, while Value() insists
    // that it is on.
    EXPECT_EQ(int(off), 3);
    EXPECT_THROW(off.Value(), engine::StateError);
    EXPECT_EQ(on.Value(), 4);

    engine::LogCapture log;
    const auto read = [](const char* json) {
        return NullableSerializeAnyHelper::TryGetParameter<int>(JsonConverter::FromJson<Dictionary>(json), "Filter");
    };
    EXPECT_EQ(read(R"({"enabled":"true","value":"31"})"), 31);
    EXPECT_EQ(read(R"({"enabled":false,"value":31})"), std::nullopt);
    // An additional key means that the dictionary is not such a parameter, so it is passed over
    // without a log entry. Only a flag that cannot be read, as in the list below, is logged as an
    // error.
    EXPECT_EQ(read(R"({"enabled":true,"value":31,"more":1})"), std::nullopt);
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(read(R"({"enabled":[],"value":31})"), std::nullopt);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "For key(Filter) 'enabled' flag is bad([])"), 1);
}

TEST(PrimitiveConvertControl, ReadsNarrowNumbersThatFit) {
    EXPECT_EQ(PrimitiveConvertControl::TryConvert<std::uint8_t>("200"), 200);
    // The range is checked against the target: 200 fits an uint8 but is above 127, the limit of
    // int8. Fractions are rounded to the nearest number and not cut off, so -2.6 gives -3.
    EXPECT_EQ(PrimitiveConvertControl::TryConvert<std::int8_t>(200), std::nullopt);
    EXPECT_EQ(PrimitiveConvertControl::TryConvert<std::int16_t>(-2.6), -3);
    EXPECT_EQ(PrimitiveConvertControl::TryConvert<std::uint16_t>(-1), std::nullopt);
    EXPECT_EQ(PrimitiveConvertControl::TryConvert<char>("x"), 'x');
}

TEST(NullableSerializeAnyHelper, TreatsANullValueAsMissing) {
    // An empty value would convert to false by itself, so the helper has to test for null before
    // it converts.
    const Dictionary optional{{"enabled", true}, {"value", Value()}};
    EXPECT_EQ(NullableSerializeAnyHelper::TryGetParameter<bool>(optional), std::nullopt);
}

} // namespace
} // namespace core::serialize
