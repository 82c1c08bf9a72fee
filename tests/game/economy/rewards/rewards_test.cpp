/*
 * Runs reward granting with the real chest, booster, energy, avatar and deferred-reward classes
 * around a test wallet and a test ads switch. The Granting fixture builds and initializes these
 * parts, then registers the handlers made by RewardDependenciesManager with the RewardsManager
 * under test. A test passes a list to Grant, compares the returned text, which keeps the order of
 * granting, and then looks at the wallet, boosters or deferred counters for the effect. The tests
 * after the fixture's own use the deferred storage, the name helper and the visual models
 * directly.
 */
#include "game/economy/api/reward_names.h"
#include "game/economy/api/reward_visuals.h"
#include "game/economy/boosters/storage.h"
#include "game/economy/chests/chests_manager.h"
#include "game/economy/energy/flow.h"
#include "game/economy/energy/settings.h"
#include "game/economy/energy/unlimited.h"
#include "game/economy/rewards/deferred_storage.h"
#include "game/economy/rewards/dependencies_manager.h"
#include "game/economy/rewards/rewards_manager.h"
#include "game/social/user_presentation/facade.h"
#include "tests/game/ads/no_ads.h"
#include "tests/game/economy/bare_economy.h"
#include "tests/game/economy/stuck_chest.h"
#include "tests/game/economy/wallet_with_energy.h"

namespace economy::rewards {
namespace {

using boosters::BoosterType;
using testing::ElementsAre;

// Keeps the last value passed to SetIsAvailable. It starts as true, so a false afterwards proves
// that a reward has switched the ads off.
struct Ads final : ads::NoAds {
    void SetIsAvailable(bool is_available) override { are_shown = is_available; }
    bool are_shown = true;
};

// The fox is locked, and the cat is not.
social::user_presentation::UserPresentationDataModel TwoAvatars() {
    return {.all_user_avatars = {{.avatar_id = "cat", .can_select_by_random = true},
                                 {.avatar_id = "fox", .is_need_unlock = true}}};
}

// A chest that always gives the same rewards.
chests::ChestModel Chest(std::string id, const std::vector<RewardModel>& inside) {
    // Both texts are built from the id, so "lucky" shows up as "picture of lucky" and a test can
    // tell whose data it was given.
    chests::ChestModel chest{.id = id,
                             .meta = {.visual_id = "picture of " + id, .name_localization_key = "name of " + id}};
    // Each reward gets a slot of its own with a single candidate and a quantity of 1, so the
    // random draw has nothing to choose between. Amounts go in as text: 5 becomes "5".
    for (const auto& [tag, reward, amount] : inside)
        chest.slots.push_back(
            {.rewards = {{.reward_tag = tag, .reward_id = reward, .weight = {"1"}, .amount = {std::to_string(amount)}}},
             .quantity = 1});
    return chest;
}

struct Granting : BareEconomy {
    // The energy settings and the energy flow are deliberately left without Initialize here,
    // because the test of energy rewards begins from that state and initializes them itself
    // halfway.
    Granting() {
        avatars.Initialize(TwoAvatars(), {.adjectives = {"Calm"}, .nouns = {"Owl"}});
        auto lucky = Chest("lucky", {{"profile", "coins", 9}});
        // The longest timer comes first and two timers tie at 3, so a test can tell the nearest
        // timer from the first one listed, and can see which one wins a tie.
        lucky.pity_timers = {{.id = "slow", .pity_timer = 5, .reward_localization_key = "far"},
                             {.id = "quick", .pity_timer = 3, .reward_localization_key = "near"},
                             {.id = "twin", .pity_timer = 3, .reward_localization_key = "second"}};
        boosters.Init({});
        // "Big" holds "small", which gives two levels of nesting, and "endless" holds itself, so
        // that opening it ends only at the manager's depth limit. The random provider has a fixed
        // seed.
        chests.Initialize(
            evaluator,
            {.chests = {Chest("Big", {{"profile", "gems", 5}, {"chest", "small", 1}}),
                        Chest("small", {{"booster", "hint", 1}}), Chest("endless", {{"chest", "endless", 1}}), lucky}},
            {}, std::make_unique<game_foundation::random::RandomProvider>(1));
        for (const auto& handler : dependencies.GetRewardControllers()) manager.Register(handler);
    }
    // Every grant made through here has the reason Store and the description "sale", which is what
    // listeners of RewardsProceed then see.
    std::string Grant(std::vector<RewardModel> rewards) {
        return TextOf(
            manager.ProcessReward(RewardsModel{std::move(rewards)}, {RewardModificationReason::Store, "sale"}));
    }

    // The order of these members matters: C++ constructs them from top to bottom, and the later
    // ones take references to the earlier ones. The handlers need the wallet, storages and facades
    // above them, and the dependencies need the handlers, chests and providers.
    WalletWithEnergy wallet;
    RewardDeferredStorage deferred;
    energy::EnergyRefillSettingsProvider energy_settings;
    energy::EnergyFlowController energy_flow{wallet};
    energy::UnlimitedEnergyManager unlimited{clock, energy_flow, ticks};
    chests::ChestsManager chests;
    boosters::BoosterStorageFacade boosters;
    Ads ads;
    social::user_presentation::UserPresentationFacade avatars;
    RewardHandlers handlers{wallet, deferred, energy_settings, energy_flow, unlimited, chests, boosters, ads, avatars};
    RewardsStringFormatProvider formats;
    RewardsAnimationDelayProvider delays;
    RewardsDescriptionDataProvider descriptions;
    RewardDependenciesManager dependencies{handlers, chests, formats, delays, descriptions};
    RewardsManager manager;
};

// Contents are listed depth first: the big chest is followed by its gems, then by the small chest
// and the hint inside that, and only then by the coins, the second reward asked for. A key may be
// split into tag and id or given whole with an empty tag, as with "profile.coins".
TEST_F(Granting, ListsWhatWasInsideRightAfterItsChest) {
    std::string told;
    listening += manager.BeforeRewardsProceed.Subscribe([&] { told += "before; "; });
    listening += manager.RewardsProceed.Subscribe(
        [&](const auto& meta, const auto& granted) { told += meta.description + ": " + TextOf(granted); });

    const std::string granted = Grant({{"chest", "big", 1}, {"", "profile.coins", 100}});
    EXPECT_EQ(granted, "chest.big 1, profile.gems 5, chest.small 1, booster.hint 1, profile.coins 100");
    EXPECT_EQ(told, "before; sale: " + granted);
    EXPECT_EQ(wallet.gems.Value(), 5);

    // An amount of 2 opens the chest twice and lists the hint twice instead of merging the two. An
    // amount of 0 opens nothing, but the chest itself is still listed.
    EXPECT_EQ(Grant({{"chest", "small", 2}, {"chest", "small", 0}}),
              "chest.small 2, booster.hint 1, booster.hint 1, chest.small 0");
    // One hint came from the big chest and two from the pair of small ones.
    EXPECT_EQ(boosters.GetAmount(BoosterType::Hint), 3);
}

// Keys are matched by exact case, so "Profile" finds no handler, and the chest with the id "Big"
// is reached as "big" but not as "Big". The cat is left out as well, since it is not locked. The
// last reward shows that the skipped ones don't stop the rest of the list.
TEST_F(Granting, SilentlySkipsWhatIsUnknownOrTooDeep) {
    EXPECT_EQ(
        Grant(
            {{"Profile", "coins", 1}, {"", "", 1}, {"chest", "Big", 1}, {"avatar", "cat", 1}, {"profile", "coins", 2}}),
        "profile.coins 2");
    // Each opened chest adds one more of itself to the list, so five entries are the granted chest
    // and four nested ones before the depth limit ends it.
    EXPECT_EQ(manager.ProcessReward(RewardModel{"chest", "endless", 1}, {}).size(), 5u);
    EXPECT_EQ(Errors(), 0);

    // Granting an unknown reward reports no error, but asking for the description of one does, and
    // returns null.
    EXPECT_EQ(manager.GetDescription("torch"), nullptr);
    EXPECT_EQ(Errors("Not Found Reward Handler for torch"), 1);
}

TEST_F(Granting, GoesOnWhateverItsListenersThrow) {
    // Takes any arguments, so that one lambda fits signals with different signatures.
    const auto fail = [](const auto&...) { throw engine::StateError("broken"); };
    listening += manager.BeforeRewardsProceed.Subscribe(fail);
    listening += deferred.Added.Subscribe(fail);
    listening += wallet.gems.Updated.Subscribe(fail);
    listening += boosters.BoosterCountChanged.Subscribe(fail);
    listening += chests.ChestOpened.Subscribe(fail);
    listening += manager.RewardsProceed.Subscribe(fail);
    // The result must be the same as without listeners: an exception from a signal may neither
    // drop the reward being granted nor stop the ones after it or inside a chest. The gems add up
    // to 1 + 5 = 6.
    EXPECT_EQ(Grant({{"profile", "gems", 1}, {"chest", "big", 1}, {"profile", "coins", 10}}),
              "profile.gems 1, chest.big 1, profile.gems 5, chest.small 1, booster.hint 1, profile.coins 10");
    EXPECT_EQ(wallet.gems.Value(), 6);
    EXPECT_EQ(wallet.coins.Value(), 10);
}

// A handler's exception reaches the caller when no other reward of the list was granted. Once
// something was granted it is held back, and the failed reward is just absent from the result, so
// the caller doesn't take the whole grant as failed.
TEST_F(Granting, ThrowsOnlyWhenNothingWasGranted) {
    manager.Register(std::make_shared<StuckChest>("chest.stuck"));
    EXPECT_THROW(Grant({{"chest", "stuck", 1}}), engine::StateError);
    EXPECT_EQ(Grant({{"chest", "stuck", 1}, {"profile", "coins", 10}}), "profile.coins 10");
    EXPECT_EQ(wallet.coins.Value(), 10);
}

TEST_F(Granting, OutlivesTheListThatItWasHanded) {
    auto kept =
        std::make_unique<RewardsModel>(std::vector<RewardModel>{{"profile", "coins", 1}, {"profile", "gems", 2}});
    // Frees the list while its first reward is being granted. The gems behind the coins must still
    // arrive, so the manager may not read the caller's list once it has begun to change the
    // wallet.
    listening += wallet.coins.Updated.Subscribe([&](const auto&) { kept.reset(); });
    EXPECT_EQ(TextOf(manager.ProcessReward(*kept, {})), "profile.coins 1, profile.gems 2");
}

TEST_F(Granting, TellsTheCounterBeforeTheBalanceChanges) {
    wallet.coins.Reset(100);
    std::string seen;
    listening += wallet.coins.Updated.Subscribe([&](const auto& change) {
        // A counter on the screen can show the new balance less what is deferred. With 100 coins
        // and 50 granted this is 150 - 50 = 100, the old balance, so the number doesn't jump. If
        // the wallet changed before the deferred amount was added, this would read 150.
        seen = std::to_string(change.new_value - deferred.Get("Coins")) + " " +
               engine::ToText(change.modification_context.reason);
    });
    Grant({{"profile", "coins", 50}});
    EXPECT_EQ(seen, "100 Store");
    EXPECT_EQ(wallet.coins.Value(), 150);
}

// The amount is 0 in both rewards: switching the ads off and unlocking an avatar take effect
// regardless of it.
TEST_F(Granting, ReachesAdsAndAvatars) {
    Grant({{"", "Advertisement.ad.disable", 0}, {"avatar", "fox", 0}});
    EXPECT_FALSE(ads.are_shown);
    EXPECT_TRUE(avatars.AvatarController().IsAvatarUnlocked("fox"));
}

// Without settings the energy rewards add nothing to the wallet, but they must not keep the coins
// behind them from being granted.
TEST_F(Granting, GoesOnWhenARewardOfEnergyHasNoSettings) {
    const std::vector<RewardModel> rewards{
        {"", "profile.energy.refill", 1}, {"", "profile.energy.limited", 3}, {"profile", "coins", 7}};
    Grant(rewards);
    EXPECT_EQ(wallet.energy.Value(), 0);
    EXPECT_EQ(wallet.coins.Value(), 7);

    // The two limits differ so that both can be seen: the refill goes up to 5, and the 3 limited
    // energy on top would make 8 but stops at 7.
    const energy::EnergyRefillDataModel settings{.max_refilled_energy_amount = 5, .max_all_sources_energy_amount = 7};
    energy_settings.Initialize(settings);
    energy_flow.Initialize(settings);
    // Drops what the first grant may have deferred, so that the sum checked below covers the
    // second round alone.
    deferred.ClearAll();
    Grant(rewards);
    Grant({{"", "unlimited_energy", 60}});
    EXPECT_EQ(wallet.energy.Value(), 7);
    // The deferred amount is the sum of what was asked for, 1 + 3 + 60, and not the 7 energy that
    // fitted into the wallet. The 60 of unlimited energy are minutes, hence the hour below.
    EXPECT_EQ(deferred.Get("Energy"), 64);
    EXPECT_EQ(unlimited.TimeLeft(), engine::TimeSpan::Hours(1));
}

// Registering a full set of handlers a second time must leave the list of keys as it was.
TEST_F(Granting, KeepsOneHandlerForEachKey) {
    const auto keys = manager.AvailableRewardTypes();
    const auto others = dependencies.GetRewardControllers();
    for (const auto& handler : others) manager.Register(handler);
    EXPECT_EQ(manager.AvailableRewardTypes(), keys);
    // The key is in lower case, but the description still holds the chest under its own id, "Big".
    EXPECT_EQ(manager.GetDescription("chest.big")->associated_chest->id, "Big");
    // Compares addresses: the manager hands out the handler's own description, not a copy. This
    // check and the one after Unregister count on the handler of "profile.coins" being first in
    // the list.
    EXPECT_EQ(manager.GetDescription("profile.coins"), &others[0]->Description());

    manager.Unregister(*dependencies.GetRewardControllers()[0]);
    EXPECT_FALSE(manager.HasReward("profile.coins"));
}

// A reward that isn't a chest gets a visual id made of its id and tag, a chest without pity timers
// has an empty pity time, and an unknown chest throws.
TEST_F(Granting, ShowsAChestWithItsNearestPityTimer) {
    EXPECT_EQ(dependencies.GetRewardVisualDataModel({"profile", "coins", 1}).visual_id, "coins.profile");
    EXPECT_EQ(dependencies.GetRewardVisualDataModel({"chest", "small", 1}).pity_time, "");
    EXPECT_THROW(dependencies.GetRewardVisualDataModel({"chest", "none", 1}), engine::KeyError);

    // One opening takes the timers from 5, 3 and 3 to 4, 2 and 2. The nearest has 2 left, and of
    // the two that tie, the one listed first is shown.
    Grant({{"chest", "lucky", 1}});
    const auto shown = dependencies.GetRewardVisualDataModel({"chest", "lucky", 1});
    EXPECT_THAT((std::array{shown.visual_id, shown.name_localization_key, shown.pity_timer_reward_localization_key,
                            shown.pity_time}),
                ElementsAre("picture of lucky", "name of lucky", "near", "2"));
}

TEST(DeferredRewards, AddUpByItemAndAreClearedOnceEach) {
    RewardDeferredStorage deferred;
    std::vector<std::string> cleared;
    const auto listening = deferred.Cleared.Subscribe([&](const std::string& item) { cleared.push_back(item); });
    // "Coins" comes twice and adds up to 50. The empty name is ignored, as the list of cleared
    // items below shows.
    for (const char* item : {"Coins", "Energy", "Coins", ""}) deferred.Add(item, 25);
    EXPECT_EQ(deferred.Get("Coins"), 50);
    EXPECT_EQ(deferred.Get("coins"), 0);

    deferred.ClearAll();
    // Clearing an item by name raises the signal even though nothing was ever deferred for it.
    deferred.Clear("Gems");
    EXPECT_THAT(cleared, ElementsAre("Coins", "Energy", "Gems"));
    EXPECT_TRUE(deferred.IsEmpty());

    // Locks are a set of names and not a count: the same name added twice is gone after one
    // removal.
    deferred.AddHandlerLock("window");
    deferred.AddHandlerLock("window");
    EXPECT_TRUE(deferred.HasHandlerLocks());
    deferred.RemoveHandlerLock("window");
    EXPECT_FALSE(deferred.HasHandlerLocks());
}

TEST(RewardNames, KnowEquipment) {
    using Names = RewardsNamesHelper;
    // Two equipment ids match when they are equal, or when one of them names just a rarity and the
    // other has that same rarity, in either order. Ids outside equipment don't match even when
    // they are equal.
    const std::tuple<const char*, const char*, bool> pairs[]{{"equipment.sword.rare", "equipment.sword.rare", true},
                                                             {"equipment.sword.rare", "equipment.bow.rare", false},
                                                             {"equipment.sword.rare", "equipment.rare", true},
                                                             {"equipment.rare", "equipment.bow.rare", true},
                                                             {"equipment.rare", "equipment.epic", false},
                                                             {"equipment.rare", "equipment", false},
                                                             {"profile.coins", "profile.coins", false}};
    for (const auto& [first, second, match] : pairs)
        EXPECT_EQ(Names::IsEquipmentRewardsFullIdMatches(first, second), match) << first << " " << second;

    // The id is put into lower case, and the number falls as the rarity rises: common is 4 and
    // epic is 2. The prefix may be missing when a rarity is read, but a different prefix gives no
    // value.
    EXPECT_EQ(Names::GetEquipmentRewardType("Sword", 4), "equipment.sword.common");
    EXPECT_EQ(Names::TryGetEquipmentIdFromReward("equipment.sword.2"), "sword");
    EXPECT_EQ(Names::TtyGetEquipmentRarityNumberFromReward("sword.epic"), 2);
    EXPECT_EQ(Names::TtyGetEquipmentRarityNumberFromReward("other.sword.epic"), std::nullopt);
}

// Reading data without an id must leave the field alone instead of emptying it.
TEST(RewardVisuals, ABackKeepsItsIdWhenTheDataHasNone) {
    RewardVisualBackModel back{.id = "gold"};
    core::serialize::DataRepository data;
    back.DeSerialize(data);
    EXPECT_EQ(back.id, "gold");
    data.Put("id", "silver");
    back.DeSerialize(data);
    EXPECT_EQ(back.id, "silver");
}

// Visuals are looked up by id, so a repeated one is refused while the data is read and doesn't
// silently replace the first.
TEST(RewardVisuals, RefuseAnIdThatComesTwice) {
    EXPECT_THROW(Read<RewardsVisualProvider>(R"({"backs": [{"id": "a"}, {"id": "a"}]})"), engine::KeyError);
}

} // namespace
} // namespace economy::rewards
