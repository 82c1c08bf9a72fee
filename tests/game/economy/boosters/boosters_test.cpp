/*
 * Checks how booster counts are first filled, changed and saved, and how unlocking a booster adds
 * some to try. The fixture listens to one storage in two ways: count changes are written into a
 * running text, and saved data is kept as JSON. Comparing both shows which calls change a count,
 * which are ignored and which reach the profile. The unlocking test puts a features activator and
 * an unlock module around the same storage, so its gifts appear in the same text.
 */
#include "game/economy/boosters/storage.h"
#include "game/economy/boosters/unlocking.h"
#include "game/game_foundation/features_activator/features_activator.h"
#include "tests/game/economy/bare_economy.h"

namespace economy::boosters {
namespace {

using enum BoosterType;

struct BoosterStorage : BareEconomy {
    BoosterStorage() {
        // Writes a change as "Use 3>2 ;": reason, old and new count, then the description. An
        // empty description still leaves the space before the semicolon.
        listening += storage.BoosterCountChanged.Subscribe([this](const BoosterCountChangedArgs& change) {
            told += engine::ToText(change.reason) + " " + std::to_string(change.old_value) + ">" +
                    std::to_string(change.new_value) + " " + change.modification_context.description + ";";
        });
    }

    // Hint is listed twice on purpose: the first entry counts, so the tests expect 3 and not 9.
    const BoostersDataConfigModel config{.boosters = {{.booster_type = Hint, .default_count = 3},
                                                      {.booster_type = MagicEye, .default_count = 2},
                                                      {.booster_type = Hint, .default_count = 9}}};
    BoosterStorageFacade storage;
    Saved saved{storage};
    std::string told;
};

TEST_F(BoosterStorage, GivesTheFirstBoostersOnceWhetherConfigOrProfileComesFirst) {
    // A stored 0 counts as already given and stays 0, while MagicEye, which the profile lacks,
    // gets its default of 2 once the config comes. Until then its amount reads -1.
    storage.SetMemento(Json(R"({"Hint": 0})"));
    storage.Run();
    EXPECT_EQ(storage.GetAmount(MagicEye), -1);
    storage.Init(config);
    EXPECT_EQ(TextOf(storage.GetMemento()),
              R"({"Hint":0,"MagicLamp":0,"QuickPick":0,"CellCheck":0,"MagicEye":2,"do_not_ask":[]})");

    // Now the config is known first, and an empty profile gets the defaults on Run. Neither order
    // raises a count event or a save.
    storage.Stop();
    storage.SetMemento(Json("{}"));
    storage.Run();
    EXPECT_EQ(storage.GetAmount(Hint), 3);
    EXPECT_EQ(saved.count, 0);
    EXPECT_EQ(told, "");
}

TEST_F(BoosterStorage, RaisesAnEventForEveryChangeOfACount) {
    storage.Init(config);
    storage.Use(Hint, {});
    // There is no MagicLamp to use, so nothing is told. The later use of Hint is silent too,
    // because unlimited mode leaves its count alone.
    storage.Use(MagicLamp, {});
    storage.SetUnlimitedModeEnable(Hint, true);
    storage.Use(Hint, {});
    // A count may fall below zero: 2 - 5 gives -3. A reset from 0 to 0 is still told, and adding
    // the largest int to 2 stops at 2147483647 instead of overflowing.
    storage.Add(Hint, -5, {});
    storage.Reset(MagicLamp, {});
    storage.Add(MagicEye, std::numeric_limits<int>::max(), {});
    EXPECT_THROW(storage.Reset(None, {}), engine::ArgumentError);
    EXPECT_EQ(told, "Use 3>2 ;Add 2>-3 ;Reset 0>0 ;Add 2>2147483647 ;");
    EXPECT_EQ(saved.count, 4);
}

TEST_F(BoosterStorage, RemembersWhichBoostersAreBoughtWithoutAQuestion) {
    storage.ChangeDoNotAskBeforeBuyBooster(QuickPick);
    storage.ChangeDoNotAskBeforeBuyBooster(QuickPick);
    storage.RemoveDoNotAskBeforeBuyBooster(QuickPick);

    // The saved mark outlives two Change calls and one Remove, yet a single Remove clears it in
    // the next run.
    BoosterStorageFacade next_run;
    next_run.SetMemento(Json(saved.text));
    EXPECT_TRUE(next_run.DoNotAskBeforeBuyBooster(QuickPick));
    next_run.RemoveDoNotAskBeforeBuyBooster(QuickPick);
    EXPECT_FALSE(next_run.DoNotAskBeforeBuyBooster(QuickPick));
}

TEST_F(BoosterStorage, GetsBoostersToTryWithEachUnlock) {
    game_foundation::features_activator::FeaturesActivator features;
    features.Initialize(
        {.features = {
             {.feature_name = "Button",
              .feature_elements = {{.feature_element_name = "Count", .start_state = false, .final_state = true}}},
             {.feature_name = "Slot",
              .feature_elements = {{.feature_element_name = "Slot", .start_state = false, .final_state = true}}}}});
    features.Run();
    // An empty config gives no first boosters, so the gift for Hint starts from 0.
    storage.Init({});
    BoostersUnlockModuleFacade unlocking(features, storage);
    unlocking.Initialize(
        {.boosters_unlock_data = {{.booster_type = Hint,
                                   .feature_names = {"Button", "Slot"},
                                   .required_progress = 3,
                                   .boosters_on_start = 2},
                                  {.booster_type = Hint, .required_progress = 0, .boosters_on_start = 50},
                                  {.booster_type = MagicEye, .required_progress = 0, .boosters_on_start = 7}}});
    listening += unlocking.BoosterUnlocked.Subscribe([this](BoosterType type) { told += engine::ToText(type); });

    // Only one of Hint's two features is final, so it stays locked. The second Hint entry, which
    // requires no progress, does not open it either.
    features.ChangeFeatureState(game_foundation::features_activator::FeatureState::Final, "Slot");
    EXPECT_FALSE(unlocking.IsBoosterUnlocked(Hint));
    // The second unlock of Hint adds nothing. MagicEye names no features and already counts as
    // unlocked, so its 7 boosters are not given; QuickPick has no entry and stays locked.
    for (const BoosterType type : {Hint, Hint, MagicEye, QuickPick}) unlocking.UnlockBooster(type);
    EXPECT_EQ(told, "Add 0>2 BoosterUnlocked;Hint");
    EXPECT_TRUE(unlocking.IsBoosterUnlocked(MagicEye));
    EXPECT_FALSE(unlocking.IsBoosterUnlocked(QuickPick));
}

} // namespace
} // namespace economy::boosters
