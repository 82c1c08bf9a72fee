#include "library/remote_configs/readers/config_reader.h"

namespace remote_configs {
namespace {

using testing::ElementsAre;
using testing::Pair;

struct Shout {
    std::string text;
    void Deserialize(const std::string& stored) {
        if (stored == "true") throw engine::FormatError("no word");
        text = stored + "!";
    }
};

TEST(ConfigReaders, ConvertWhatIsStored) {
    const ConfigReader config(std::make_shared<ConfigProvider>(ConfigCopy{{}, ConfigDataProvider::FromText(R"({
        "seven": 7, "yes": "TRUE", "nothing": null, "mixed": [1, "a", true, {"x": 1}], "loose": "[a, b ,\"c\"]",
        "pairs": "{a: [1,2], \"b\": \"x\", a: 3}", "test": {"name": "cheap"}, "tests": [{"name": "dear"}]})")}));
    EXPECT_EQ(config.Get("seven", 0), 7);
    EXPECT_EQ(config.Get("eight", 8), 8);
    EXPECT_TRUE(config.Get("yes", false));
    EXPECT_THROW(config.Get("nothing", 0), engine::CastError);
    EXPECT_EQ(config.GetFromJson<AbTestModel>("test").name, "cheap");
    EXPECT_EQ(config.GetFromJson<AbTestModel>("loose").name, "");
    EXPECT_EQ(config.GetDeserializable<Shout>("seven").text, "7!");
    EXPECT_EQ(config.GetDeserializable<Shout>("eight").text, "!");
    EXPECT_EQ(config.Get<std::string>("nothing", "missing"), "");

    EXPECT_THAT(*config.GetAsList("mixed"), ElementsAre("1", "a", "true", R"({"x":1})"));
    EXPECT_THAT(*config.GetAsList("loose"), ElementsAre("a", "b", "c"));
    EXPECT_EQ(config.GetAsList<AbTestModel>("tests")->at(0).name, "dear");
    EXPECT_FALSE(config.GetAsList<AbTestModel>("mixed"));
    EXPECT_THROW(config.GetAsList<Shout>("mixed"), engine::FormatError);
    EXPECT_THAT(*config.GetAsDictionary("pairs"), ElementsAre(Pair("a", "3"), Pair("b", "x")));
    EXPECT_FALSE(config.GetAsDictionary("seven"));
    EXPECT_EQ(config.Cast<Dictionary>().size(), 8u);

    EXPECT_EQ(ConfigReader(nullptr).Get("seven", 3), 3);
    EXPECT_FALSE(ConfigReader(nullptr).GetAsList("mixed"));
}

TEST(ConfigReaders, ConvertUnquotedWordsToWhatTheyLookLike) {
    const std::pair<const char*, Value> words[]{{"", {}},
                                                {"\"\"", {}},
                                                {"\"7\"", "7"},
                                                {"True", true},
                                                {"-", "-"},
                                                {"-.5", -0.5},
                                                {"12", std::int64_t(12)},
                                                {"1e5", "1e5"},
                                                {"1.2.3", std::int64_t(0)},
                                                {"99999999999999999999", std::int64_t(0)}};
    for (const auto& [word, value] : words) EXPECT_EQ(LightweightDeserializer::DeserializeWord(word), value) << word;

    EXPECT_THAT(LightweightDeserializer::Items("a,,b"), ElementsAre("a", "b"));
    EXPECT_THAT(LightweightDeserializer::Items(",{a,b},\"c,d\""), ElementsAre("", "{a,b}", "c,d"));
    EXPECT_THAT(LightweightDeserializer::Items("[]"), ElementsAre());
    EXPECT_EQ(DeserializeHelper::ParseAsDictionary(R"({"a":"12","d":{"e":1}})"),
              (Dictionary{{"a", std::int64_t(12)}, {"d", R"({"e":1})"}}));
    EXPECT_THROW(DeserializeHelper::ParseAsDictionary(R"({"":1})"), engine::FormatError);
}

} // namespace
} // namespace remote_configs
