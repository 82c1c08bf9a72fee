/*
 * Checks how records derived from SavedRecord turn into a dictionary and back. A record names its
 * fields once, in a static Keys function, and the same function serves writing and reading: the
 * key object it receives decides what happens to the field. Gift gathers the kinds of field that
 * need their own form, such as enums, a date, nested records, pairs and a map. The tests go from a
 * record to JSON text and back, then read empty data and data that cannot be converted.
 */
#include "library/core/serialize/saved_record.h"

#include <gtest/gtest.h>

#include "library/core/serialize/json.h"

namespace core::serialize {
namespace {

NAMED_ENUM(Wrapping, int, None, Paper = 3, Box = 7)

struct GiftPicture {
    std::string guid;
    // With Guid and SetGuid the picture is saved as its bare guid text, "picture":"bow", and not
    // as an object.
    const std::string& Guid() const { return guid; }
    void SetGuid(std::string text) { guid = std::move(text); }
    bool operator==(const GiftPicture&) const = default;
};

struct GiftPart : SavedRecord<GiftPart> {
    int amount = 1;
    bool is_new = true;

    static void Keys(auto& key, auto& model) {
        key("amount", model.amount);
        // The third argument is the value for a missing key. It differs from the member's
        // initializer: a new part has is_new true, but one read from data without "new" gets
        // false.
        key("new", model.is_new, false);
    }
    bool operator==(const GiftPart&) const = default;
};

struct Gift : SavedRecord<Gift> {
    std::string id = "plain";
    engine::DateTime sent;
    Wrapping outer = Wrapping::Paper, inner = Wrapping::None;
    std::vector<Wrapping> spare;
    std::vector<std::string> tags;
    GiftPicture picture;
    GiftPart main;
    std::vector<GiftPart> extras;
    // Saved as an object like a map, but in the order of the vector: zoe stays before al, which a
    // std::map would turn round.
    std::vector<std::pair<std::string, GiftPart>> by_friend;
    std::map<std::string, float> shares;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("sent", model.sent);
        key("outer", model.outer);
        // AsNumber writes 3 for Paper where a plain key writes a name, as outer does with "Box".
        // Enums inside a list are numbers as well: spare gives [7].
        key.AsNumber("inner", model.inner);
        key("spare", model.spare);
        key("tags", model.tags);
        key("picture", model.picture);
        key("main", model.main);
        key("extras", model.extras);
        key("by_friend", model.by_friend);
        key("shares", model.shares);
    }
    bool operator==(const Gift&) const = default;
};

struct Incomparable : SavedRecord<Incomparable> {};
// Deriving from SavedRecord must not by itself make a record comparable; a record has to declare
// its own operator==.
static_assert(!std::equality_comparable<Incomparable>);

DataRepository GiftData(std::string_view json) {
    return DataRepository(engine::ReadJson(json, repository_codec).SharedEntries());
}

TEST(SavedRecord, WritesItsKeysInOrderAndReadsThemBack) {
    // Each field of Gift gets a value other than its default, so a field lost on the way shows up
    // when the records are compared.
    const Gift gift{.id = "hint",
                    .sent = *engine::ParseDateTime("03.02.2020", "dd.MM.yyyy"),
                    .outer = Wrapping::Box,
                    .inner = Wrapping::Paper,
                    .spare = {Wrapping::Box},
                    .tags = {"rare"},
                    .picture = {"bow"},
                    .main = {.amount = 2},
                    .extras = {{.amount = 3}},
                    .by_friend = {{"zoe", {.amount = 4}}, {"al", {.amount = 5}}},
                    .shares = {{"al", 0.5f}}};
    const std::string json = engine::WriteJson(DataRepository::Of(gift).GetRawDictionary(), repository_codec);
    EXPECT_EQ(json, R"({"id":"hint","sent":"03.02.2020 00:00:00","outer":"Box","inner":3,"spare":[7],"tags":["rare"],)"
                    R"("picture":"bow","main":{"amount":2,"new":true},"extras":[{"amount":3,"new":true}],)"
                    R"("by_friend":{"zoe":{"amount":4,"new":true},"al":{"amount":5,"new":true}},"shares":{"al":0.5}})");
    Gift read;
    EXPECT_TRUE(read.DeSerialize(GiftData(json)));
    EXPECT_EQ(read, gift);
}

TEST(SavedRecord, MissingKeysGiveDefaultsAndNotWhatItHeldBefore) {
    Gift gift{.id = "old", .outer = Wrapping::Box, .tags = {"old"}, .main = {.amount = 9}, .shares = {{"old", 1.f}}};
    gift.DeSerialize(DataRepository());
    // The old id, tags and shares are gone and the initializers are back. The one difference from
    // a new Gift is main.is_new, whose key has its own default of false.
    EXPECT_EQ(gift, Gift{.main = {.is_new = false}});
}

TEST(SavedRecord, StaysAsItWasWhenTheDataCannotBeRead) {
    GiftPart part{.amount = 9};
    // Keys reads amount before it comes to "new", where "perhaps" is no bool. The amount of 2 must
    // not reach the record, so a failed read changes nothing.
    EXPECT_THROW(part.DeSerialize(GiftData(R"({"amount":2,"new":"perhaps"})")), engine::FormatError);
    EXPECT_EQ(part.amount, 9);
}

} // namespace
} // namespace core::serialize
