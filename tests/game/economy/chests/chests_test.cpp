#include "game/economy/chests/chests_manager.h"
#include "tests/game/economy/bare_economy.h"

namespace economy::chests {
namespace {

using testing::ElementsAre;
using Candidate = ChestResourceRewardDescriptionModel;

Candidate One(const std::string& full_id, std::string amount = "1", std::string weight = "1") {
    const auto parts = ChestRewardModel::FromFullId(full_id, 0);
    return {parts.reward_tag, parts.reward_id, {weight}, {amount}};
}
// A slot for each, so that nothing is left to chance.
std::vector<ChestSlot> Surely(const std::vector<Candidate>& candidates) {
    std::vector<ChestSlot> slots;
    for (const Candidate& candidate : candidates) slots.push_back({{candidate}, 1});
    return slots;
}

struct Chests : BareEconomy {
    void Have(std::vector<ChestModel> all) {
        chests.Run();
        chests.Initialize(evaluator, {all}, {{{"gems", 1}, {"gems", 3}}},
                          std::make_unique<game_foundation::random::RandomProvider>(7));
    }
    std::string Open(const std::string& id, std::string grant_type = "Store") {
        return chests.OpenChest(id, {.type = grant_type}).value().ToString();
    }

    ChestsManager chests;
};

TEST_F(Chests, DrawEachCandidateOfASlotOnceAndOnlyWithAWeight) {
    Have({{"a", 0, {{{One("p.x"), One("p.never", "1", "0"), One("p.y"), One("p.nor", "1", "-1")}, 3}}}});
    for (int i = 0; i < 20; ++i) EXPECT_THAT(Open("a"), testing::AnyOf("p.x:1, p.y:1", "p.y:1, p.x:1"));
}

TEST_F(Chests, KeepTheProportionsOfLargeWeights) {
    Have({{"a", 0, {{{One("p.x", "1", "100000"), One("p.y", "1", "100000")}, 1}}}});
    int last = 0;
    for (int i = 0; i < 1000; ++i) last += Open("a") == "p.y:1";
    EXPECT_NEAR(last, 500, 60);
}

TEST_F(Chests, LetAmountsDependOnWhatWasDrawnBefore) {
    Have({{"a", 50,
           Surely({One("p.gems", "2 + {current_chest_rating}"),
                   One("p.coins", "{chest_rating} - {current_chest_rating}"), One("p.gems", "{resource_rating}"),
                   One("p.dust", "0")})}});
    EXPECT_EQ(Open("a"), "p.gems:5, p.coins:44");
    EXPECT_EQ(chests.GetPossibleRewards("a")->ToString(), ".gems:3, .coins:50");
}

TEST_F(Chests, SwapPityUnitsIntoThePlacesOfWhatTheyReplace) {
    const std::vector<PityTimerResetDataModel> rare{{"rare", "equipment"}};
    const auto sword = Surely({One("equipment.sword.rare", "2")});
    Have({{"third", 0, Surely({One("p.coins", "5")}), {{"t", 3, "", rare, sword}}},
          {"place", 0, Surely({One("p.a"), One("p.b"), One("p.c")}), {{"t", 1, "", rare, sword}}},
          {"itself", 0, Surely({One("p.a"), One("p.b")}), {{"t", 1, "", {}, Surely({One("p.lamp", "2")})}}},
          {"lucky", 0, Surely({One("equipment.bow.rare")}), {{"t", 2, "", rare, sword}}},
          {"empty", 0, {}, {{"t", 1, "", rare, sword}}}});

    EXPECT_THAT((std::array{Open("third"), Open("third"), Open("third"), Open("third")}),
                ElementsAre("p.coins:5", "p.coins:5", "p.coins:3, equipment.sword.rare:2", "p.coins:5"));
    EXPECT_EQ(Open("place"), "equipment.sword.rare:2, p.c:1");
    EXPECT_EQ(Open("itself"), "p.lamp:1, p.b:1");
    EXPECT_EQ(Open("lucky"), "equipment.bow.rare:1");
    EXPECT_EQ(chests.GetChestPityTimer("lucky", "t"), 0);
    EXPECT_EQ(Open("empty"), "");
}

TEST_F(Chests, SaveTheirCountsUnderNamesThatAServerCanKeep) {
    Have({{"a.b", 0, {}, {{"t", 9}}}});
    const Saved saved(chests);
    std::vector<std::string> told;
    listening += chests.OpenCountChanged.Subscribe([&](const std::string& key) { told.push_back(key); });
    Open("a.b");
    Open("a.b", "");
    EXPECT_THAT(told, ElementsAre("a.b", "Store", "a.b", ""));
    EXPECT_THAT(Json(saved.text).GetNestedRepository("chests").Keys(), ElementsAre("%", "Store", "a%2Eb"));

    ChestsManager next_run;
    next_run.SetMemento(Json(saved.text));
    EXPECT_EQ(TextOf(next_run.GetMemento()), saved.text);
    EXPECT_EQ(next_run.GetChestPityTimer("a.b", "t"), 2);
    EXPECT_EQ(next_run.GetOpenCount("Store"), 1);
    EXPECT_EQ(next_run.GetOpenCount("a.b"), 0);
}

TEST_F(Chests, ComplainOfMisuse) {
    EXPECT_FALSE(chests.OpenChest("a", {}));
    Have({{"a", 1}, {"a", 2}});
    Have({{"b"}});
    EXPECT_FALSE(chests.OpenChest("b", {}));
    EXPECT_EQ(chests.GetChestData("a")->rating, 1);
    for (const char* error : {"was not initialized!", "already contains chest with id a!", "was already initialized!",
                              "Not found chest with id b!"})
        EXPECT_EQ(Errors(error), 1) << error;
}

} // namespace
} // namespace economy::chests
