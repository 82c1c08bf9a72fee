/*
 * Checks how a chest turns slots of weighted candidates into rewards, how pity timers replace part
 * of them, and how openings are counted and saved. A test describes its chests, starts the manager
 * with them and compares the rewards of each opening as text. Weights and amounts are expressions,
 * worked out by the evaluator of the shared fixture. Most tests rule out chance by giving each
 * candidate its own slot; the others accept either order or a range.
 */
#include "game/economy/chests/chests_manager.h"
#include "tests/game/economy/bare_economy.h"

namespace economy::chests {
namespace {

using testing::ElementsAre;
using Candidate = ChestResourceRewardDescriptionModel;

// Splits the full id into tag and id with the manager's own parser; the 0 passed there is dropped,
// as the amount comes from the expression.
Candidate One(const std::string& full_id, std::string amount = "1", std::string weight = "1") {
    const auto parts = ChestRewardModel::FromFullId(full_id, 0);
    return {.reward_tag = parts.reward_tag, .reward_id = parts.reward_id, .weight = {weight}, .amount = {amount}};
}
// Each reward has a slot of its own, so that the draw leaves nothing to chance.
std::vector<ChestSlot> Surely(const std::vector<Candidate>& candidates) {
    std::vector<ChestSlot> slots;
    for (const Candidate& candidate : candidates) slots.push_back({.rewards = {candidate}, .quantity = 1});
    return slots;
}

struct Chests : BareEconomy {
    void Have(std::vector<ChestModel> all) {
        chests.Run();
        // The fixed seed makes the draws repeatable. Of the two ratings for gems the later one, 3,
        // is used.
        chests.Initialize(evaluator, {.chests = all},
                          {.descriptions = {{.id = "gems", .rating = 1}, {.id = "gems", .rating = 3}}},
                          std::make_unique<game_foundation::random::RandomProvider>(7));
    }
    std::string Open(const std::string& id, std::string grant_type = "Store") {
        // Throws when the chest could not be opened, so a test that expects a refusal calls
        // OpenChest itself.
        return chests.OpenChest(id, {.type = grant_type}).value().ToString();
    }

    ChestsManager chests;
};

TEST_F(Chests, DrawEachCandidateOfASlotOnceAndOnlyWithAWeight) {
    // Three draws meet only two candidates with a positive weight. Each is drawn once and the
    // third draw gives nothing; weights of 0 and -1 are never drawn.
    Have({{.id = "a",
           .slots = {{.rewards = {One("p.x"), One("p.never", "1", "0"), One("p.y"), One("p.nor", "1", "-1")},
                      .quantity = 3}}}});
    for (int i = 0; i < 20; ++i) EXPECT_THAT(Open("a"), testing::AnyOf("p.x:1, p.y:1", "p.y:1, p.x:1"));
}

TEST_F(Chests, KeepTheProportionsOfLargeWeights) {
    Have({{.id = "a", .slots = {{.rewards = {One("p.x", "1", "100000"), One("p.y", "1", "100000")}, .quantity = 1}}}});
    int last = 0;
    // Counts the openings that gave p.y. Equal weights make 500 of 1000 likely, and 60 is almost
    // four standard deviations.
    for (int i = 0; i < 1000; ++i) last += Open("a") == "p.y:1";
    EXPECT_NEAR(last, 500, 60);
}

TEST_F(Chests, LetAmountsDependOnWhatWasDrawnBefore) {
    // The rating drawn so far starts at 0, so the first gems are 2 + 0 = 2. At rating 3 they bring
    // it to 6, and coins become 50 - 6 = 44. The last gems add 3, which makes 5 in all, and dust
    // with amount 0 is left out.
    Have({{.id = "a",
           .rating = 50,
           .slots = Surely({One("p.gems", "2 + {current_chest_rating}"),
                            One("p.coins", "{chest_rating} - {current_chest_rating}"),
                            One("p.gems", "{resource_rating}"), One("p.dust", "0")})}});
    EXPECT_EQ(Open("a"), "p.gems:5, p.coins:44");
    // Nothing is drawn here, so the current rating stays 0 and coins read 50. Gems read 3, not the
    // sum of both slots, and the tags are left out.
    EXPECT_EQ(chests.GetPossibleRewards("a")->ToString(), ".gems:3, .coins:50");
}

TEST_F(Chests, SwapPityUnitsIntoThePlacesOfWhatTheyReplace) {
    const std::vector<PityTimerResetDataModel> rare{{.reward = "rare", .reward_tag = "equipment"}};
    const auto sword = Surely({One("equipment.sword.rare", "2")});
    const auto sword_after = [&](int openings) {
        return ChestPityTimerDataModel{
            .id = "t", .pity_timer = openings, .reset_in_case_of_rewards = rare, .slots = sword};
    };
    // On the third opening two sword units replace two of the five coins, and the count starts
    // again. With a timer of 1, two swords take the places of p.a and p.b.
    Have({{.id = "third", .slots = Surely({One("p.coins", "5")}), .pity_timers = {sword_after(3)}},
          {.id = "place", .slots = Surely({One("p.a"), One("p.b"), One("p.c")}), .pity_timers = {sword_after(1)}},
          {.id = "itself",
           .slots = Surely({One("p.a"), One("p.b")}),
           .pity_timers = {{.id = "t", .pity_timer = 1, .slots = Surely({One("p.lamp", "2")})}}},
          {.id = "lucky", .slots = Surely({One("equipment.bow.rare")}), .pity_timers = {sword_after(2)}},
          {.id = "empty", .pity_timers = {sword_after(1)}}});

    EXPECT_THAT((std::array{Open("third"), Open("third"), Open("third"), Open("third")}),
                ElementsAre("p.coins:5", "p.coins:5", "p.coins:3, equipment.sword.rare:2", "p.coins:5"));
    EXPECT_EQ(Open("place"), "equipment.sword.rare:2, p.c:1");
    EXPECT_EQ(Open("itself"), "p.lamp:1, p.b:1");
    // The ordinary draw already gave a rare piece of equipment, which sets the timer back to 0.
    EXPECT_EQ(Open("lucky"), "equipment.bow.rare:1");
    EXPECT_EQ(chests.GetChestPityTimer("lucky", "t"), 0);
    // Without ordinary rewards the pity units have no place to take, so the chest opens with
    // nothing in it.
    EXPECT_EQ(Open("empty"), "");
}

TEST_F(Chests, SaveTheirCountsUnderNamesThatAServerCanKeep) {
    Have({{.id = "a.b", .pity_timers = {{.id = "t", .pity_timer = 9}}}});
    const Saved saved(chests);
    std::vector<std::string> told;
    listening += chests.OpenCountChanged.Subscribe([&](const std::string& key) { told.push_back(key); });
    Open("a.b");
    Open("a.b", "");
    // Each opening tells the chest id first and then the grant type, even an empty one.
    EXPECT_THAT(told, ElementsAre("a.b", "Store", "a.b", ""));
    // A dot in a key is written as %2E and an empty key as a single percent sign.
    EXPECT_THAT(Json(saved.text).GetNestedRepository("chests").Keys(), ElementsAre("%", "Store", "a%2Eb"));

    ChestsManager next_run;
    next_run.SetMemento(Json(saved.text));
    EXPECT_EQ(TextOf(next_run.GetMemento()), saved.text);
    EXPECT_EQ(next_run.GetChestPityTimer("a.b", "t"), 2);
    EXPECT_EQ(next_run.GetOpenCount("Store"), 1);
    EXPECT_EQ(next_run.GetOpenCount("a.b"), 0);
}

TEST_F(Chests, LogAnErrorForUnknownAndRepeatedIdsAndForASecondStart) {
    // Opening before the start returns nothing and logs the first of the errors counted below.
    EXPECT_FALSE(chests.OpenChest("a", {}));
    Have({{.id = "a", .rating = 1}, {.id = "a", .rating = 2}});
    // The second start is refused as a whole, so chest b stays unknown and a keeps the rating of
    // its first entry.
    Have({{.id = "b"}});
    EXPECT_FALSE(chests.OpenChest("b", {}));
    EXPECT_EQ(chests.GetChestData("a")->rating, 1);
    for (const char* error : {"was not initialized!", "already contains chest with id a!", "was already initialized!",
                              "Not found chest with id b!"})
        EXPECT_EQ(Errors(error), 1) << error;
}

} // namespace
} // namespace economy::chests
