/*
 * Pins down the JSON text that general_codec and repository_codec write and read, and what
 * JsonConverter and EngineJsonConverter do on top of them. Values are written and compared with
 * exact text, texts are read and compared with expected Values, and randomly damaged texts must
 * keep their form once they have been read and written. The converter tests look at both sides of
 * a failure: the default or empty optional handed back, and the message given to the logger. The
 * tests share nothing except that the random sequence goes on when they are repeated in one
 * process.
 */
#include "library/core/serialize/json.h"

#include <gmock/gmock.h>

#include <limits>

#include "engine/base/text.h"
#include "library/core/io/system_io.h"

namespace core::serialize {
namespace {

using engine::ReadJson;
using engine::WriteJson;

std::string Written(const Value& value, const engine::JsonRules& codec) { return WriteJson(value, codec); }

TEST(Codecs, WriteTheSameTextButForFractions) {
    const Dictionary tree{
        {"a", List{std::int64_t(1), 2.5, "\"é\t/"}}, {"b", true}, {"c", nullptr}, {"d", UINT64_MAX}, {"e", List()}};
    // The string is raw, so its backslashes belong to the JSON: é and the tab come out as escapes,
    // the slash stays bare. UINT64_MAX is beyond the signed range and must still keep all its
    // digits.
    const std::string expected = R"({"a":[1,2.5,"\"\u00e9\t/"],"b":true,"c":null,"d":18446744073709551615,"e":[]})";
    EXPECT_EQ(Written(tree, general_codec), expected);
    EXPECT_EQ(Written(tree, repository_codec), expected);

    // Each row holds a number, its general text and its repository text. They part where the short
    // form loses digits: a float third has 7 digits against 9, a double third 15 against 17, and 9
    // and 17 are enough to read the same number back. 0.1 needs no more than the short form in
    // either. Negative zero loses its sign, and NaN, which JSON lacks, becomes null.
    const std::tuple<Value, const char*, const char*> numbers[] = {
        {0.1f, "0.1", "0.1"},
        {1 / 3.f, "0.3333333", "0.333333343"},
        {0.1, "0.1", "0.1"},
        {1 / 3., "0.333333333333333", "0.33333333333333331"},
        {1e7f, "1E+07", "1E+07"},
        {0.00001, "1E-05", "1E-05"},
        {1.5e20, "1.5E+20", "1.5E+20"},
        {123456.0, "123456", "123456"},
        {-0.0, "0", "0"},
        {std::numeric_limits<double>::quiet_NaN(), "null", "null"}};
    for (const auto& [number, general, repository] : numbers) {
        EXPECT_EQ(Written(number, general_codec), general);
        EXPECT_EQ(Written(number, repository_codec), repository);
    }
}

TEST(Codecs, ReadEachOthersNumbers) {
    const std::tuple<const char*, Value, Value> cases[] = {{"5", std::int64_t(5), std::int64_t(5)},
                                                           {"2.50", 2.5, 2.5},
                                                           {"1e3", 1000.0, 1000.0},
                                                           {"1e-2", 0.01, 0.01},
                                                           {"1E22", 1e22, 1e22},
                                                           {"\u00a0\u20037\u3000", std::int64_t(7), std::int64_t(7)},
                                                           {"1E+15", 1e15, 1e15},
                                                           {"1E-05", 1e-5, 1e-5},
                                                           {"99999999999999999999", std::int64_t(0), std::int64_t(0)},
                                                           {"1.0e999", 0.0, 0.0},
                                                           {"-nan(e)", 0.0, 0.0},
                                                           {"-", std::int64_t(0), std::int64_t(0)}};
    for (const auto& [text, general, repository] : cases) {
        EXPECT_EQ(ReadJson(text, general_codec), general) << text;
        EXPECT_EQ(ReadJson(text, repository_codec), repository) << text;
    }
}

struct Player {
    std::string name;
    std::vector<int> scores;
    // The order of the Field calls is the order of the keys in the written object, as the exact
    // text in the test below requires.
    static void Describe(auto& type) {
        type.Field("name", &Player::name);
        type.Field("scores", &Player::scores);
    }
};

TEST(JsonConverters, GiveDefaultsAndTellTheLogger) {
    std::vector<std::string> failures;
    const ConvertLogger logger = [&](const ConvertException& failure) { failures.push_back(failure.what()); };

    EXPECT_EQ(JsonConverter::FromJson<std::int64_t>("5", 7, logger), 5);
    // Empty text gives the default silently; it does not count as a failure.
    EXPECT_EQ(JsonConverter::FromJson<std::int64_t>("", 7, logger), 7);
    EXPECT_TRUE(failures.empty());
    // The text that converted to int64 above is not accepted as int32: the default comes back and
    // the logger gets its first message.
    EXPECT_EQ(JsonConverter::FromJson<std::int32_t>("5", 7, logger), 7);
    // No logger is passed here, so the broken escape adds nothing to failures and the count below
    // stays at one.
    EXPECT_TRUE(JsonConverter::FromJson("\"\\u12").IsNull());
    ASSERT_EQ(failures.size(), 1u);
    EXPECT_THAT(failures[0], testing::HasSubstr("[FromJson]bad convert from ( std::string ) to type( int )"));

    // The message quotes the text it could not convert, but cuts it to 1024 symbols and names the
    // full length. Counting the letter q measures the quoted part, as the rest of the message has
    // none.
    EXPECT_FALSE(EngineJsonConverter::TryFromJson<Player>(std::string(2000, 'q'), logger));
    const std::string marker = "...[Cut length more 1024 symbols. Original len(2000)]...";
    EXPECT_EQ(std::count(failures[1].begin(), failures[1].end(), 'q'), std::ptrdiff_t(1024));
    EXPECT_THAT(failures[1], testing::HasSubstr(marker));

    const Player player{"Zoë", {1, 2}};
    const std::string json = EngineJsonConverter::ToJson(player);
    EXPECT_EQ(json, R"({"name":"Zoë","scores":[1,2]})");
    EXPECT_EQ(EngineJsonConverter::FromJson<Player>(json).scores, player.scores);

    Value endless = List();
    // A copied Value shares its list, so the list now contains itself. Writing it cannot end
    // normally: the default comes back and the logger gets the third message.
    endless.Items().push_back(endless);
    EXPECT_EQ(JsonConverter::ToJson(endless, "{}", logger), "{}");
    EXPECT_EQ(failures.size(), 3u);
    // Emptying the list breaks the cycle, which would otherwise keep the list alive after the
    // test.
    endless.Items().clear();
    // A null Value gives the default too, but without a message, so the count stays at three.
    EXPECT_EQ(JsonConverter::ToJson(Value(), "{}", logger), "{}");
    EXPECT_EQ(failures.size(), 3u);
}

TEST(JsonConverters, LetModelsWriteThemselves) {
    struct Operation : IJsonModel {
        // Appends to json instead of assigning, so whatever has been written before the model is
        // kept.
        void ToString(std::string& json) const override { json += R"({"op":"set"})"; }
    };
    const List operations{Value(std::shared_ptr<IJsonModel>(std::make_shared<Operation>()))};
    EXPECT_EQ(JsonConverter::ToJson(operations), R"([{"op":"set"}])");
}

// Every repeat goes on with new texts: --gtest_repeat in the sanitizer build looks longer.
TEST(Codecs, SurviveAnyText) {
    // The seeds cover different ground: a valid text with a surrogate pair and raw UTF-8, 300
    // nested lists, and numbers out of range followed by an unfinished string.
    const std::string seeds[] = {
        R"({"a":[1,2.5,-1E-05,"x\u00e9\ud83d\ude00"],"b":{"c":null,"d":[true,false]},"e":"é😀"})",
        std::string(300, '[') + std::string(300, ']'), "[" + std::string(400, '9') + ",1e999,-,\"\\"};
    static std::uint32_t state = 1;
    // A linear congruential step in 32 bits, where overflow simply wraps. The low bits of such a
    // generator repeat soonest, so eight of them are dropped. The start value is fixed, so a
    // failure comes back in a new run.
    const auto random = [] { return state = state * 1664525 + 1013904223, state >> 8; };
    constexpr std::string_view pieces = "{}[]\",:\\u0deE+-.9\0\x80\xC3\xED\xF4 tn/";
    for (int i = 0; i < 1000; ++i) {
        std::string text = seeds[random() % std::size(seeds)];
        // One to eight changes, each putting zero to two copies of one byte in place of up to
        // three bytes; replace cuts the length off at the end of the text.
        for (std::uint32_t changes = 1 + random() % 8; changes > 0; --changes) {
            const std::size_t at = random() % text.size(), length = random() % 4;
            text.replace(at, length, std::string(random() % 3, pieces[random() % pieces.size()]));
            // The next change takes a remainder by text.size(), which must not be zero.
            if (text.empty()) text = "{";
        }
        for (const io::Encoding encoding : {io::Encoding::Utf8, io::Encoding::Utf16}) {
            const std::string decoded = io::Decoded(text, encoding);
            // Decoding has to yield valid UTF-8 from any bytes, or the way through UTF-16 would
            // alter it.
            EXPECT_EQ(engine::ToUtf8(engine::ToUtf16(decoded)), decoded);
        }
        for (const engine::JsonRules& codec : {general_codec, repository_codec, engine::JsonRules()})
            if (const auto tree = engine::TryReadJson(text, nullptr, codec)) {
                // The first writing may change spacing and number forms, so it is not compared
                // with the input. From then on the text has to stay the same.
                const std::string once = WriteJson(*tree, repository_codec);
                EXPECT_EQ(WriteJson(ReadJson(once, repository_codec), repository_codec), once) << text;
            }
    }
}

TEST(JsonConverter, DoesNotTakeBrokenTextForAnEmptyCollection) {
    // The closing brace is missing, so the entry already read must not be returned as if the text
    // were whole.
    EXPECT_EQ(JsonConverter::TryFromJson<Dictionary>(R"({"a": 1)"), std::nullopt);
    EXPECT_EQ(JsonConverter::FromJson<List>("[1", {2}), List{2});
}

TEST(JsonConverter, ReadsBackTheLargestNumbers) {
    // This number lies above the int64 range and needs more than the 53 bits of a double, which
    // would round it to 2 to the power of 64. It survives only if it stays an unsigned integer
    // both ways.
    const std::vector<std::uint64_t> largest{UINT64_MAX - 1};
    const std::string json = EngineJsonConverter::ToJson(largest);
    EXPECT_EQ(EngineJsonConverter::TryFromJson<std::vector<std::uint64_t>>(json), largest);
    EXPECT_EQ(JsonConverter::TryFromJson<std::vector<std::uint64_t>>(json), largest);
}

} // namespace
} // namespace core::serialize
