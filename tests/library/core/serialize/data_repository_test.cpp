/*
 * Tests a keyed store whose contents are written to JSON and read back. Put turns a value into a
 * storable form, and Get converts the stored form to the type of the default passed with it. Reads
 * are checked on the repository as filled and on one parsed from JSON, because the two may hold
 * different kinds for the same key. The remaining tests settle which mismatches give the default,
 * which give an empty result and which throw.
 */
#include "library/core/serialize/data_repository.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/data/json.h"
#include "library/core/serialize/json.h"

namespace core::serialize {
namespace {

using testing::ElementsAre;

NAMED_ENUM(Booster, int, None, Hint, MagicLamp)

struct Chest {
    int level = 1;
    void Serialize(IDataRepository& repository) const { repository.Put("level", level); }
    // Returning false rejects the record. A missing level is read as 1 and accepted, so only a
    // stored level of zero or less is refused.
    bool DeSerialize(const IDataRepository& repository) {
        level = repository.Get("level", 1);
        return level > 0;
    }
};

// The repository as it comes back from a save.
DataRepository AfterTheTrip(const DataRepository& repository) {
    // Writing and reading have to use the same codec, or the comparison after the trip would say
    // nothing about the repository.
    const std::string json = engine::WriteJson(repository.GetRawDictionary(), repository_codec);
    return DataRepository(engine::ReadJson(json, repository_codec).SharedEntries());
}
DataRepository Parsed(std::string_view json) {
    return DataRepository(engine::ReadJson(json, repository_codec).SharedEntries());
}

TEST(DataRepository, GivesBackWhatWasPutAlsoAfterATripThroughJson) {
    const auto date = *engine::DateTime::From(2024, 3, 5, 7, 8, 9);
    DataRepository repository;
    repository.Put("flag", true);
    repository.Put("int", -5);
    repository.Put("float", 0.1f);
    repository.Put("text", "é");
    repository.Put("date", date);
    repository.Put("vector", engine::Vector2{1, 2.5f});
    repository.Put("color", engine::Color{0.1f, 0.2f, 0.3f, 1});
    repository.Put("ints", std::vector{1, 2});
    repository.Put("texts", std::vector<std::string>{"a", "b"});
    repository.Put("booster", Booster::MagicLamp);
    repository.PutEnumAsInt("booster_number", Booster::MagicLamp);
    repository.PutEnumArrayAsIntArray("boosters", std::vector{Booster::Hint, Booster::MagicLamp});
    repository.Put("chest", Chest{3});
    // The chest with level 0 is written like the others but refused when read, so three go in and
    // two come back.
    repository.Put("chests", std::vector{Chest{1}, Chest{0}, Chest{2}});
    repository.PutAsDictionary("named", std::map<std::string, Chest>{{"x", {4}}});
    repository.Put("null", nullptr);
    // Dates are stored as text with the day first. Reading depends on this form, and a date
    // written as "2024-03-05" is not recognised.
    EXPECT_EQ(repository.GetRawDictionary()->Find("date")->As<std::string>(), "05.03.2024 07:08:09");

    // The same expectations apply before and after the trip, so a value must not depend on whether
    // it has been saved yet.
    for (const DataRepository& read : {repository, AfterTheTrip(repository)}) {
        EXPECT_TRUE(read.Get("flag", false));
        EXPECT_EQ(read.Get("int", 0), -5);
        EXPECT_EQ(read.Get("float", 0.f), 0.1f);
        EXPECT_EQ(read.Get("text", ""), "é");
        EXPECT_EQ(read.Get("date", engine::DateTime()), date);
        EXPECT_EQ(read.Get("vector", engine::Vector2()), (engine::Vector2{1, 2.5f}));
        EXPECT_EQ(read.Get("color", engine::Color()), (engine::Color{0.1f, 0.2f, 0.3f, 1}));
        EXPECT_THAT(read.Get("ints", std::vector<int>()), ElementsAre(1, 2));
        EXPECT_THAT(read.Get("texts", std::vector<std::string>()), ElementsAre("a", "b"));
        EXPECT_EQ(read.Get("booster", Booster::None), Booster::MagicLamp);
        EXPECT_EQ(read.Get("booster_number", Booster::None), Booster::MagicLamp);
        EXPECT_THAT(read.GetEnumArray<Booster>("boosters"), ElementsAre(Booster::Hint, Booster::MagicLamp));
        EXPECT_EQ(read.Get<Chest>("chest").level, 3);
        EXPECT_EQ(read.Get<Chest>("missing").level, 1);
        EXPECT_EQ(read.GetArray<Chest>("chests").size(), 2u);
        EXPECT_EQ(read.GetDictionary<Chest>("named").at(0).second.level, 4);
        // The key exists, so the default is not used: a stored null reads as an empty text. Only a
        // missing key gives the default.
        EXPECT_EQ(read.Get("null", "default"), "");
        EXPECT_EQ(read.Get("missing", 7), 7);
    }
}

TEST(DataRepository, WritesAKeyOnceAndSharesNestedData) {
    DataRepository repository;
    repository.Put("level", 1);
    // Put does not overwrite. The failed call leaves the first value, 1, in place.
    EXPECT_THROW(repository.Put("level", 2), engine::KeyError);
    EXPECT_EQ(repository.Get("level", 0), 1);
    EXPECT_THROW(repository.Put("nan", std::numeric_limits<float>::quiet_NaN()), engine::ArgumentError);

    DataRepository nested;
    repository.Put("nested", nested);
    // Written after the nested repository was put, yet visible in the parent, because both refer
    // to the same entries and not to a copy.
    nested.Put("a", 1);
    repository.GetNestedRepository("nested").Put("b", 2);
    EXPECT_THAT(nested.Keys(), ElementsAre("a", "b"));
    // For a missing key a separate, empty repository is returned. Writing to it works but does not
    // create the key in the parent.
    repository.GetNestedRepository("missing").Put("a", 1);
    EXPECT_FALSE(repository.HasKey("missing"));
    repository.Remove("missing");
    repository.Remove("level");
    EXPECT_THAT(repository.Keys(), ElementsAre("nested"));
}

TEST(DataRepository, ConvertsStoredKinds) {
    engine::LogCapture log;
    const DataRepository read = Parsed(R"({"n":5,"x":2.5,"list":[2.5,3.5,"4"],"t":" True","yes":"yes","half":"2.5",
        "null":null,"unknown":"Unknown","enums":[0,1,99],"mixed":[{"level":1},5,{"level":0}],"day":"2024-03-05"})");
    EXPECT_EQ(read.Get("n", 0.f), 5.f);
    EXPECT_EQ(read.Get("n", ""), "5");
    // A single number becomes the enum without a check, even if no name belongs to it. In the
    // array read by GetEnumArray, the undefined 99 is left out instead.
    EXPECT_EQ(read.Get("n", Booster::None), Booster(5));
    EXPECT_EQ(read.Get("enums", ""), "[0,1,99]");
    EXPECT_EQ(read.Get("x", 0), 2);
    EXPECT_EQ(read.Get("half", 0.f), 2.5f);
    // Each element is converted on its own: 2.5 rounds to the even 2, 3.5 to 4, and the text "4"
    // is parsed.
    EXPECT_THAT(read.Get("list", std::vector<int>()), ElementsAre(2, 4, 4));
    EXPECT_TRUE(read.Get("t", false));
    EXPECT_EQ(read.Get("unknown", Booster::Hint), Booster::Hint);
    EXPECT_THAT(read.GetEnumArray<Booster>("enums"), ElementsAre(Booster::None, Booster::Hint));
    EXPECT_EQ(read.GetArray<Chest>("mixed").size(), 1u);
    EXPECT_EQ(read.Get("day", engine::DateTime(5)).Ticks(), 5);
    EXPECT_EQ(read.Get("n", engine::DateTime(5)).Ticks(), 5);
    EXPECT_EQ(read.Get("list", engine::Vector2{1, 1}), (engine::Vector2{1, 1}));
    // A text is no list of texts, and the result is empty instead of the default. Read as a list
    // of ints, a text gives its character codes, as the next line shows.
    EXPECT_TRUE(read.Get("t", std::vector<std::string>{"default"}).empty());
    EXPECT_THAT(read.Get("yes", std::vector<int>()), ElementsAre('y', 'e', 's'));
    EXPECT_TRUE(read.GetNestedRepository("null").Keys().empty());

    EXPECT_THROW(read.Get("yes", false), engine::FormatError);
    EXPECT_THROW(read.Get("half", 0), engine::FormatError);
    EXPECT_THROW(read.Get("yes", std::vector<float>()), engine::FormatError);
    EXPECT_THROW(read.Get("null", 0), engine::NullError);
    // The format and null errors so far were thrown without a log entry. The failed cast at the
    // end is both thrown and logged.
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_THROW(read.Get("list", 0), engine::CastError);
    EXPECT_THROW(read.GetNestedRepository("n"), engine::CastError);

    // Filled directly and not from JSON, so the entry is an int32, and asking for an int64 is
    // refused although the number would fit.
    DataRepository fresh;
    fresh.Put("n", 5);
    EXPECT_THROW(fresh.Get("n", std::int64_t(0)), engine::CastError);
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "Key [n] Cannot cast from int32 to int64"), 1);
}

TEST(DataRepository, KeepsTheOrderOfNamedModelsAndReadsOddTextsAsMissing) {
    const DataRepository read(
        engine::ReadJson(R"({"named": {"z": {}, "a": {}}, "colour": "", "booster": "Hint,MagicLamp"})")
            .SharedEntries());
    // "z" stays first because models keep the order of the text and are not sorted by key.
    EXPECT_EQ(read.GetDictionary<Chest>("named").front().first, "z");
    EXPECT_EQ(read.Get("colour", engine::Color{1, 0, 0, 1}), (engine::Color{1, 0, 0, 1}));
    // Two names joined by a comma are not taken as a combination of values, so the default is
    // returned.
    EXPECT_EQ(read.Get("booster", Booster::None), Booster::None);
}

} // namespace
} // namespace core::serialize
