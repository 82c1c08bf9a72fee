/*
 * Checks the operations that carry profile changes: their JSON form, the folding of a list, their
 * effect on a document, and the two queues in which they wait and are sent. Expected lists are
 * written as short text that Listed parses. Queue tests store into a MemoryFiles::Disk, so a
 * second storage over the same disk plays a restart.
 */
#include <gtest/gtest.h>

#include "library/profile/operations/optimizer.h"
#include "library/profile/operations/profile_diff_data.h"
#include "tests/library/profile/devices.h"

namespace profile::testing {
namespace {

// "set a=1, get b"
Operations Listed(std::string_view text) {
    Operations operations;
    std::istringstream words{std::string(text)};
    // Words go in pairs, so a value must not hold a space. "set a=1, get b" gives {a, $set, 1} and
    // {b, $get, null}; commas inside a JSON value stay.
    for (std::string op, rest; words >> op >> rest;) {
        if (rest.ends_with(',')) rest.pop_back();
        const std::size_t equals = rest.find('=');
        const Value value =
            equals == rest.npos ? Value() : core::serialize::JsonConverter::FromJson(rest.substr(equals + 1));
        operations.push_back({rest.substr(0, equals), "$" + op, value});
    }
    return operations;
}

TEST(ProfileOperations, TravelAsJsonAndComeBack) {
    const std::pair<ProfileOperation, std::string> cases[]{
        {ProfileOperation::CreateSetOperation("a.b", 120), R"({"key":"a.b","op":"$set","val":120})"},
        {ProfileOperation::CreateSetOperation("say \"hi\"", ""), R"({"key":"say \"hi\"","op":"$set","val":""})"},
        {ProfileOperation::CreatePushOperation("a", false), R"({"key":"a","op":"$push","val":false})"},
        {ProfileOperation::GetAllProfileOperation(), R"({"key":"","op":"$get"})"},
    };
    for (const auto& [operation, text] : cases) {
        EXPECT_EQ(operation.Serialize(), text);
        EXPECT_EQ(ProfileOperation::Deserialize(text).Serialize(), text);
    }
    for (const char* op : {"$SET", "set", ""}) EXPECT_EQ((ProfileOperation{"a", op}).Type(), OperationType::Unknown);

    engine::LogCapture log;
    EXPECT_EQ(OperationsControl::Deserialize(R"([5, {"key": 7}])"), Operations(2));
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "[ProfileOperation][Deserialize] data"), 1);
}

TEST(ProfileOperations, AreFoldedWithoutLosingAWrite) {
    const std::pair<const char*, const char*> cases[]{
        {"set a=1, set b=1, set a=2", "set b=1, set a=2"},
        {"get a, set a=5", "set a=5"},
        {"set a=5, get a", "set a=5"},
        {"set a=1, get a, set a=3", "set a=3"},
        {"set a=1, unset a", "set a=1, unset a"},
        {"unset a, set a=2", "unset a, set a=2"},
        {"push a=1, push a=2", "push a=2"},
        {"set a.b=1, set a.c.d=2, set ab=3, set a={}", "set ab=3, set a={}"},
        {"set a.b=1, unset a", "unset a"},
        {"set a={}, set a.b=1", "set a={}, set a.b=1"},
        {"set a.b=1, get a", "set a.b=1, get a"},
        {"set a.b=1, push a=2", "set a.b=1, push a=2"},
    };
    // Of two equal operations on a key the later one stays, in its later place, and a get yields
    // to a set of the same key. Set and unset of one key both stay. A set or unset of a parent
    // drops earlier sets below it, where a.b is below a but ab is not.
    for (const auto& [before, after] : cases) {
        Operations operations = Listed(before);
        Optimize(operations);
        EXPECT_EQ(Json(operations), Json(Listed(after))) << before;

        MemoryFiles::Disk disk;
        ProfileStorage storage(std::make_shared<MemoryFiles>(disk));
        OperationsControl queue(storage, "queue");
        // The queue folds on each addition, and must end with the same list as folding all at
        // once.
        for (const ProfileOperation& operation : Listed(before)) queue.AddOperations({operation});
        EXPECT_EQ(queue.LoadAsString(), Json(Listed(after))) << before << ", one by one";
    }
}

TEST(ProfileUtils, ADiffGivesTheValuesThatChanged) {
    const struct {
        const char *target, *changes, *operations, *result;
    } cases[]{
        {R"({"a":5})", R"({"a":{"b":1}})", "set a.b=1", R"({"a":{"b":1}})"},
        {R"({"a":{"b":1,"c":2}})", R"({"a":{"b":1,"d":{}}})", "", R"({"a":{"b":1,"c":2,"d":{}}})"},
        {R"({"a":5,"b":[],"c":[1]})", R"({"a":5.5,"b":[],"c":[1]})", "set a=5.5, set c=[1]",
         R"({"a":5.5,"b":[],"c":[1]})"},
    };
    for (const auto& [before, changes, operations, result] : cases) {
        // The target is changed in place. Keys missing from the changes stay, as c does in the
        // second case, where the new empty dictionary d arrives without an operation. The list [1]
        // is reported although it is equal; the empty list is not.
        Dictionary target = Document(before);
        EXPECT_EQ(Json(utils::ApplyDiffToTarget(target, Document(changes))), Json(Listed(operations)));
        EXPECT_EQ(Json(target), result);
    }
    EXPECT_FALSE(utils::IsEquals(std::int64_t(5), 5.0));
}

TEST(ProfileUtils, AppliesOnlyWhatChangesSomething) {
    engine::LogCapture log;
    Dictionary target = Document(R"({"a":1,"y":2,"z":{"w":3}})");
    const char* const skipped_ones = "set a=1, set a.b=2, set c, unset x.y, push z=1, merge z=1";
    Operations skipped;
    // None of the six changes the target: a already is 1 and, being a number, has no room for a.b;
    // c comes without a value; x.y does not exist; push and merge are not applied to z.
    EXPECT_TRUE(utils::ApplyProfileChangesWithResult(target, Listed(skipped_ones), &skipped).empty());
    EXPECT_EQ(skipped, Listed(skipped_ones));
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "[ProfileUtils]"), 2);

    const Operations applied = Listed("get a, set b.c=4, unset z.w");
    EXPECT_EQ(utils::ApplyProfileChangesWithResult(target, applied), applied);
    // Set puts a dictionary in place of the number a, where the operation set a.b=2 above was
    // skipped.
    EXPECT_TRUE(utils::Set(target, "a.b", 1));
    EXPECT_EQ(Json(target), R"({"a":{"b":1},"y":2,"z":{},"b":{"c":4}})");
}

TEST(ProfileUtils, ADocumentBecomesOperations) {
    const Dictionary document = Document(R"({"a":{"b":1,"c":{}},"d":2})");
    EXPECT_EQ(utils::ToProfileOperations(document), Listed("set a.b=1, set d=2"));
    EXPECT_EQ(utils::ToProfileOperations(document, {"a.b"}), Listed("set d=2"));
    EXPECT_EQ(utils::ToProfileOperationsOnlyMainKeys(document, {"d"}), Listed(R"(set a={"b":1,"c":{}})"));
    // Paths that lead nowhere are left out, also d.e, which would go through a number.
    EXPECT_EQ(utils::ToProfileOperationsOfKeys(document, {"a.b", "a.x", "d.e", "x.d"}), Listed("set a.b=1"));
}

TEST(ProfileQueues, NeverSendAnOlderValueAfterANewerOne) {
    MemoryFiles::Disk disk;
    ProfileStorage storage(std::make_shared<MemoryFiles>(disk));
    ProfileDiffData queues(storage, nullptr);
    queues.AddOperations(Listed("set coins=100"));
    queues.PrepareDataToSend();
    queues.AddOperations(Listed("set coins=90"));
    queues.ApplySendData();
    queues.AddOperations(Listed("set coins=80"));
    // The 90 was added while 100 was under way, and 80 after that was done; the queues must be
    // left with 80 alone.
    queues.PrepareDataToSend();
    EXPECT_EQ(queues.GetAllOperations(), Listed("set coins=80"));
}

TEST(ProfileQueues, AnUnansweredRequestGoesFirstAfterARestart) {
    MemoryFiles::Disk disk;
    {
        ProfileStorage storage(std::make_shared<MemoryFiles>(disk));
        ProfileDiffData queues(storage, nullptr);
        queues.AddOperations(Listed("set a=1"));
        queues.PrepareDataToSend();
        queues.AddOperations(Listed("set a=2"));
    }

    ProfileStorage next_storage(std::make_shared<MemoryFiles>(disk));
    ProfileDiffData next(next_storage, nullptr);
    next.Load();
    next.PrepareDataToSend();
    // The first run stopped before a=1 was answered. It must go out again by itself and not be
    // folded into the later a=2.
    EXPECT_EQ(next.GetSendingOperations(), Listed("set a=1"));

    std::vector<TypeOperations> told;
    const auto listening = next.OnOperationsChange.Subscribe([&](TypeOperations type) {
        // Clear empties both queues before it tells anyone, so a listener to the first event
        // already finds nothing.
        EXPECT_FALSE(next.IsExistDiffData());
        told.push_back(type);
    });
    next.Clear();
    EXPECT_EQ(told, (std::vector{TypeOperations::Send, TypeOperations::Dirty}));
}

} // namespace
} // namespace profile::testing
