// The real game with the configs that it comes with.
#include "engine/assets/assets.h"
#include "engine/base/text.h"
#include "engine/graphics/resources/sprite.h"
#include "engine/texts/texts.h"
#include "game/app/api/server_configs.h"
#include "game/app/startup/entry_provider.h"
#include "game/economy/api/booster_configs.h"
#include "game/economy/api/chests.h"
#include "game/economy/api/laddered_offer.h"
#include "game/economy/api/offers.h"
#include "game/economy/api/one_time_reward.h"
#include "game/economy/api/reward_handlers.h"
#include "game/economy/api/reward_names.h"
#include "game/economy/api/reward_visuals.h"
#include "game/economy/api/store_init.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/economy/chests/chests_manager.h"
#include "game/events/api/daily_spin.h"
#include "game/shop/api/store.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/pictures/references_dictionary.h"
#include "library/bundles/references/loading.h"
#include "library/core/io/hash_utils.h"
#include "stand_ins/store/store.h"
#include "tests/game/economy/bare_economy.h"
#include "tests/game/played_game.h"

namespace economy {
namespace {

using app::server_configs::ILocalConfigsProvider;
using boosters::BoosterType;
using boosters::BoosterUtils;
using rewards::IRewardsManager;
using rewards::RewardModel;

// Every record that has a "reward" and an "amount", wherever it stands.
void CollectRewards(const engine::Value& value, std::vector<RewardModel>& found) {
    // There is no early return after a list, because the next check already turns away whatever is
    // not a dictionary.
    if (value.IsList())
        for (const engine::Value& element : value.As<engine::List>()) CollectRewards(element, found);
    if (!value.IsDictionary()) return;
    const DataRepository record(value.SharedEntries());
    // A record that is taken is still searched further, so rewards nested inside a reward are
    // found too.
    if (record.HasKey("reward") && record.HasKey("amount")) found.emplace_back().DeSerialize(record);
    for (const auto& [key, inner] : value.As<engine::Dictionary>()) CollectRewards(inner, found);
}

// How much the player has of everything, by handler key.
std::map<std::string, int> Belongings(PlayedGame& game) {
    // The keys have the form that RewardModel::HandlerKey gives, such as "profile.gems" or
    // "booster.hint", so a granted part can be looked up here directly. Things without an entry,
    // such as chests, are not counted.
    auto& wallet = game.Get<game_foundation::user_data::IUserProfileDataProvider>();
    std::map<std::string, int> all{{"profile.coins", wallet.Coins().Value()}, {"profile.gems", wallet.Gems().Value()}};
    for (const BoosterType type : BoosterUtils::AllBoosterTypes)
        all[rewards::RewardsDependenciesUtils::GetBoosterRewardName(type)] =
            game.Get<boosters::IBoosterStorageFacade>().GetAmount(type);
    return all;
}

// With 0 frames the program ends right after the last call, before any further frame could save
// something. Callers fetch their facades from the game again afterwards instead of keeping the old
// references.
void RestartAfter(PlayedGame& game, int frames) {
    while (frames-- > 0) game.Step();
    game.Kill();
    game.Start();
}

// Holds a running game whose store cannot start until a test allows it, together with checks that
// follow an id from a config to the text or picture it stands for. The checks report through gtest
// and the error log, so a test can call them in loops and see all that is absent at once.
struct PackagedEconomy : testing::Test {
    DataRepository Config(const std::string& name) { return game.Get<ILocalConfigsProvider>().GetLocalConfig(name); }
    template <class Model>
    Model Config(const std::string& name) {
        // Goes through the text of the config, so the model is filled by the same reading that the
        // tests use for literal JSON.
        return Read<Model>(TextOf(Config(name)));
    }
    void ExpectText(const std::string& term) {
        EXPECT_NE(game.World().Part<engine::texts::Texts>().Find(term), "") << term;
    }
    // What can't be loaded is an error in the log, which fails the test.
    void ExpectPicture(const bundles::references::SpriteReference& picture) {
        const auto loading = bundles::references::LoadRequired(picture);
        EXPECT_TRUE(game.RunUntil([&] { return loading.IsDone(); }));
    }
    void ExpectPicture(const std::string& path) {
        // Assets are referred to by the hash of their path: "rewards/x" becomes the MD5 of
        // "asset:art/rewards/x". A path that differs in a single letter gives an unrelated hash
        // and thus a picture that cannot be loaded.
        ExpectPicture(bundles::references::SpriteReference(core::io::ComputeMD5Hash("asset:art/" + path)));
    }
    void ExpectVisual(const std::string& visual_id) {
        const auto visuals = Config<rewards::RewardsVisualProvider>("rewards_visual_config");
        // A failed ASSERT leaves only this helper, and the calling test goes on with its next
        // check. It has to precede the lookups below, since at() throws for an unknown id.
        ASSERT_TRUE(visuals.Rewards().contains(visual_id)) << visual_id;
        ExpectPicture(visuals.Rewards().at(visual_id).image.id);
        ExpectPicture(visuals.Backs().at(visuals.Rewards().at(visual_id).back_id).image.id);

        // The windows have a list of their own.
        const auto loading = bundles::references::LoadRequired(
            bundles::references::AssetObjectReference(core::io::ComputeMD5Hash("asset:data/reward_pictures")));
        ASSERT_TRUE(game.RunUntil([&] { return loading.IsDone(); }));
        const auto& pictures = dynamic_cast<window_layer::pictures::SpriteReferencesDictionary&>(*loading.Result());
        EXPECT_TRUE(pictures.GetSpriteReference(visual_id)) << visual_id;
    }
    void WinLevelsUpTo(int number) {
        // The index starts at zero, so the number is the level to be reached and not the count of
        // wins: from index 0, a call with 3 completes two levels. If the player is already there
        // or beyond, nothing happens.
        auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
        while (campaign.MaxLevelIndex() + 1 < number) campaign.CompleteCurrentLevel(100, 3, 60);
    }

    // Every reward that any config or chest names, each once.
    std::vector<RewardModel> AllRewards() {
        std::vector<RewardModel> all;
        for (const std::string& name : game.Get<ILocalConfigsProvider>().ConfigNames())
            CollectRewards(Config(name).GetRawDictionary(), all);
        // Each chest is taken by value, because the slots of its pity timers are appended to its
        // own slots before the candidates are gathered.
        for (chests::ChestModel chest : Config<chests::ChestsConfigModel>("chests_config").chests) {
            all.push_back({"chest", chest.id, 1});
            for (const auto& timer : chest.pity_timers) {
                ExpectText(timer.reward_localization_key);
                chest.slots.insert(chest.slots.end(), timer.slots.begin(), timer.slots.end());
            }
            for (const chests::ChestSlot& slot : chest.slots)
                for (const auto& candidate : slot.rewards)
                    all.push_back({candidate.reward_tag, candidate.reward_id, 1});
        }
        std::set<std::string> seen;
        // Only tag and reward decide what is a repeat, not the amount: of 100 coins and 500 coins
        // the one found first stays. The predicate remembers what it has seen, which works because
        // the elements are visited in order.
        std::erase_if(all, [&](const RewardModel& reward) {
            return !seen.insert(reward.reward_tag + "/" + reward.reward).second;
        });
        return all;
    }

    void LetTheStoreStart() {
        // Lifts the block set when the game was created, then lets frames run until the shop
        // reports that purchases are ready.
        game.Get<stand_ins::store::Store>().behaviour.failing_starts = 0;
        ASSERT_TRUE(game.RunUntil([&] { return game.Get<shop::IStoreFacade>().IsInAppsReady(); }));
    }

    // The callback sets the store's behaviour before a test gets hold of the game, so the offers
    // that need the store are absent until LetTheStoreStart.
    PlayedGame game{[](engine::application::Application& application) {
        application.services.Get<stand_ins::store::Store>().behaviour.failing_starts = -1;
    }};
};

TEST_F(PackagedEconomy, EveryRewardArrivesWithAPictureAndADescription) {
    auto& dependencies = game.Get<rewards::IRewardDependenciesManager>();
    const std::vector<RewardModel> all = AllRewards();
    // Without a lower bound the loop would pass with nothing to check if the search for rewards
    // ever came back empty.
    ASSERT_GE(all.size(), 18u);
    for (const RewardModel& reward : all) {
        SCOPED_TRACE(TextOf({reward}));
        auto expected = Belongings(game);
        const auto granted = game.Get<IRewardsManager>().ProcessReward(reward, {});
        // A chest must break up into several parts and anything else must not. For other rewards
        // an empty result would satisfy this comparison as well, which is why the next line rules
        // it out.
        ASSERT_EQ(granted.size() > 1, reward.reward_tag == "chest");
        ASSERT_FALSE(granted.empty());
        for (const RewardModel& part : granted)
            if (expected.contains(part.HandlerKey())) expected[part.HandlerKey()] += part.amount;
        // The whole map is compared, so a reward that also changes something it does not announce
        // fails here.
        EXPECT_EQ(Belongings(game), expected);

        const auto shown = dependencies.GetRewardVisualDataModel(reward);
        EXPECT_TRUE(dependencies.VisualizeReward(reward.reward));
        // Only what is counted in numbers, the money and the boosters, has a format for its
        // amount; a chest has none.
        EXPECT_EQ(shown.string_format_model.has_value(), expected.contains(reward.HandlerKey()));
        if (reward.reward_tag == "chest") ExpectText(shown.name_localization_key);
        ExpectVisual(shown.visual_id);
        ASSERT_TRUE(dependencies.GetRewardDescription(reward));
        ExpectText(dependencies.GetRewardDescription(reward)->description_key.key);
    }
}

TEST_F(PackagedEconomy, BoostersUnlockOneByOneAndCanBeShownAndBought) {
    auto& storage = game.Get<boosters::IBoosterStorageFacade>();
    auto& unlocking = game.Get<boosters::IBoostersUnlockModuleFacade>();
    std::set<int> levels;
    for (const BoosterType type : BoosterUtils::AllBoosterTypes) {
        SCOPED_TRACE(engine::ToText(type));
        const auto* const unlock = unlocking.GetBoosterUnlockData(type);
        const auto* const texts = storage.GetBoosterLocalizationData(type);
        // Ends the test on a null pointer, since the lines below dereference all of these except
        // the price.
        ASSERT_TRUE(unlock && texts && storage.GetBoosterViewData(type) && storage.GetBoosterPriceData(type));
        // The first three levels are played without the window in which boosters unlock.
        EXPECT_TRUE(unlock->required_progress >= 3 && unlock->required_progress < 30);
        // Insertion fails for a level already taken, so two boosters that unlock together are
        // caught.
        EXPECT_TRUE(levels.insert(unlock->required_progress).second);

        // The earlier boosters of this loop are unlocked by now, so this also shows that unlocking
        // one does not open another.
        EXPECT_FALSE(unlocking.IsBoosterUnlocked(type));
        unlocking.UnlockBooster(type);
        EXPECT_TRUE(unlocking.IsBoosterUnlocked(type)) << "the activator does not know one of its features";
        EXPECT_GE(storage.GetAmount(type), 3);

        for (const std::string& term : {texts->booster_unlock_title_key, texts->booster_unlock_description_key,
                                        texts->booster_buy_title_key, texts->booster_buy_description_key})
            ExpectText(term);
        ExpectPicture(storage.GetBoosterViewData(type)->icon_sprite_reference);
    }
}

TEST_F(PackagedEconomy, TheShopsConfigsAgree) {
    std::set<std::string> prices{"profile.coins", "profile.gems"}, products, shelved;
    // Collects each price type that a product may name. A purchase_id "x" from the first platform
    // allows the price "iap.x", while free products allow their product_id as it stands.
    for (const auto& sold : Config("in_app_config").GetRepositories("platforms").at(0).GetRepositories("products"))
        prices.insert("iap." + sold.Get("purchase_id", ""));
    for (const auto& free : Config("free_products_config").GetRepositories("free_products"))
        prices.insert(free.Get("product_id", ""));

    for (const auto& product : Config("store_config").GetRepositories("products")) {
        products.insert(product.Get("id", ""));
        const std::string price = product.GetNestedRepository("price").Get("price_type", "");
        // Prices paid by watching an ad appear in none of the lists above and are recognised by
        // their prefix alone.
        EXPECT_TRUE(prices.contains(price) || price.starts_with("ad.")) << price;
        const DataRepository card = product.GetNestedRepository("meta");
        ExpectText(card.Get("localization_group", "") + "/" + card.Get("caption", ""));
        ExpectPicture(card.Get("icon_id", ""));
    }
    for (const auto& tab : Config("store_layout_config").GetRepositories("tabs")) {
        ExpectText(tab.Get("caption", ""));
        for (const auto& category : tab.GetRepositories("categories")) {
            ExpectText(category.Get("localization_name", ""));
            for (const auto& entry : category.GetRepositories("products")) {
                shelved.insert(entry.Get("id", ""));
                const auto* const offer = game.Get<offers::IOffersFacade>().GetOfferByPurchaseId(entry.Get("id", ""));
                // Checked in both directions: an entry whose product belongs to an offer must name
                // that offer, and an entry without one must leave the field empty.
                EXPECT_EQ(entry.Get("offerId", ""), offer ? offer->offer_id : "");
            }
        }
    }
    // Equality of the sets finds a shelf entry without a product as well as a product that stands
    // on no shelf. Repeated entries go unnoticed.
    EXPECT_EQ(shelved, products);
    for (const auto& offer : game.Get<offers::IOffersFacade>().AllOffers()) {
        EXPECT_TRUE(products.contains(offer.store_product_id)) << offer.offer_id;
        ExpectPicture("rewards/" + offer.visual_model.offer_visual_id);
    }
}

TEST_F(PackagedEconomy, OffersComeOneAtATimeWithPausesAndGiftsInTheirTurn) {
    auto& offers = game.Get<offers::IOffersFacade>();
    auto& ladder = game.Get<gifts::ILadderedOfferFacade>();
    auto& present = game.Get<gifts::IOneTimeRewardFacade>();
    // Leaves for some days, returns, lets everything check itself and lists what is on show. The
    // gifts come first in a fixed order, the active offers follow in the order of the facade.
    const auto visit_menu_after = [&](int days) {
        game.LeaveFor(engine::TimeSpan::Days(days));
        game.Run(1.5f);
        offers.TryActivateOffers();
        ladder.ValidateFeature();
        present.ValidateFeature();
        std::string seen = present.IsFeatureAvailableToken().Value() ? "present " : "";
        seen += ladder.IsFeatureAvailableToken().Value() ? "ladder " : "";
        for (const auto& offer : offers.ActiveOffers()) seen += offer.offer_id + " ";
        return seen;
    };
    EXPECT_EQ(visit_menu_after(0), "");
    WinLevelsUpTo(60);
    // What is free stays until it is taken, and keeps nothing else away.
    EXPECT_EQ(visit_menu_after(0), "present ladder harvest ");
    LetTheStoreStart();
    EXPECT_EQ(visit_menu_after(0), "present ladder harvest starter ");
    // The absences add up: these visits take place 1, 4, 7 and 19 days after the store started.
    // The starter offer is gone by day 4 and does not return, while the boosters offer comes,
    // pauses and comes again.
    EXPECT_EQ(visit_menu_after(1), "present ladder harvest starter ");
    EXPECT_EQ(visit_menu_after(3), "present ladder harvest boosters ");
    EXPECT_EQ(visit_menu_after(3), "present ladder harvest ");
    EXPECT_EQ(visit_menu_after(12), "present ladder harvest boosters ");
}

TEST_F(PackagedEconomy, EveryFiveLevelsBringOneHarvest) {
    auto& offers = game.Get<offers::IOffersFacade>();
    const auto is_there_after = [&](int minutes) {
        game.LeaveFor(engine::TimeSpan::Minutes(minutes));
        offers.TryActivateOffers();
        return offers.IsOfferActive("harvest");
    };
    // Takes the harvest through its product in the shop, as a player would, and gives the purchase
    // a good second to arrive. It works although the store has not started.
    const auto take = [&] {
        game.Get<shop::IStoreFacade>().StoreManager()->Get("harvest")->PurchaseMethods().at(0)->InitiatePurchase({});
        game.Run(1.1f);
        EXPECT_FALSE(offers.IsOfferActive("harvest"));
    };
    std::string levels;
    for (int level = 1; level <= 22; ++level) {
        WinLevelsUpTo(level);
        // Three minutes pass at every level, so the pause between harvests is over before the next
        // one is due: from 12 to 16 that makes 12 minutes.
        if (!is_there_after(3)) continue;
        levels += std::to_string(level) + " ";
        if (level != 11) take(); // that one he takes a level later
    }
    // Harvests fall due at 6, 11, 16 and 21. The 12 is the one of level 11, still waiting, and
    // taking it late does not delay the one at 16.
    EXPECT_EQ(levels, "6 11 12 16 21 ");

    // Whoever has leapt ahead does not find all that he has passed in one visit.
    WinLevelsUpTo(60);
    // Several harvests are due at once after the leap, but each visit brings one. Nine minutes
    // after taking it are too few for the next; the ten that the following round adds are enough.
    for (int harvest = 0; harvest < 2; ++harvest) {
        ASSERT_TRUE(is_there_after(10));
        take();
        EXPECT_FALSE(is_there_after(9));
    }
}

// Boosters can't be sold, and nobody sells gems for coins: what counts is the coins and gems that come back.
TEST_F(PackagedEconomy, NothingGivesBackMoreMoneyThanItCosts) {
    // Prices and contents are converted at the same rate. A product for 10 gems costs 110 coins
    // and may bring back no more than that, and one for 110 coins may hold 10 gems at most.
    constexpr double most_coins_for_a_gem = 11;
    // Matching the end of the name accepts both "coins" from a reward and "profile.coins" from a
    // price. Everything else, boosters included, is worth 0.
    const auto coins_of = [](const std::string& currency, double amount) {
        return currency.ends_with("coins") ? amount : currency.ends_with("gems") ? amount * most_coins_for_a_gem : 0;
    };
    // A manager apart from the game's own, with a fixed seed, so the draws are the same in each
    // run and leave the player's chests untouched.
    chests::ChestsManager chests;
    chests.Initialize(game.Get<game_foundation::expressions::IExpressionsEvaluator>(),
                      Config<chests::ChestsConfigModel>("chests_config"),
                      Config<chests::RewardRatingsConfigModel>("reward_ratings_config"),
                      std::make_unique<game_foundation::random::RandomProvider>(1));
    const auto coins_in_chest = [&](const std::string& id) {
        constexpr int draws = 3000;
        double coins = 0;
        for (int draw = 0; draw < draws; ++draw) {
            const auto inside = chests.OpenChest(id, {}).value().rewards;
            // Dividing each find by the number of draws makes the sum the average content of one
            // chest.
            for (const auto& [tag, reward, amount] : inside) coins += coins_of(reward, amount) / draws;
        }
        return coins;
    };

    int sold = 0;
    for (const auto& product : Config("store_config").GetRepositories("products")) {
        const DataRepository price = product.GetNestedRepository("price");
        const double cost = coins_of(price.Get("price_type", ""), price.Get("amount", 0));
        // Products not paid in coins or gems cost 0 by this measure and would fail the comparison
        // for any money inside, so they are left out.
        if (cost == 0) continue;
        ++sold;
        double back = 0;
        for (const RewardModel& reward : product.Get<rewards::RewardsModel>("rewards").rewards)
            back +=
                reward.reward_tag == "chest" ? coins_in_chest(reward.reward) : coins_of(reward.reward, reward.amount);
        EXPECT_LE(back, cost) << product.Get("id", "");
    }
    // Guards the loop above: a renamed currency would make it skip products silently.
    EXPECT_EQ(sold, 9);

    const auto wheel = Config<events::daily_spin::DailySpinConfigModel>("daily_spin_config");
    const auto turn = std::ranges::find(wheel.spins_counter.spins, events::daily_spin::SpinPriceType::Gems,
                                        &events::daily_spin::SpinDataModel::price_type);
    // The fallback list is checked along with each possible one, since a turn may be played on any
    // of them.
    std::vector wheels{wheel.spins_rewards.fallback_rewards};
    for (const auto& possible : wheel.spins_rewards.possible_rewards) wheels.push_back(possible.rewards);
    for (const auto& sectors : wheels) {
        double back = 0, weight = 0;
        for (const auto& sector : sectors.rewards) {
            // Gives the weighted mean: sectors of weight 1 with 100 coins and weight 3 with 20
            // coins bring back 160 / 4 = 40 coins per turn.
            back += sector.weight * coins_of(sector.reward_model.reward, sector.reward_model.amount);
            weight += sector.weight;
        }
        EXPECT_LE(back / weight, coins_of("gems", turn->price_count));
    }
}

TEST_F(PackagedEconomy, ChestsKeepTheirPromises) {
    const int draws = LONG_RUNS ? 100'000 : 10'000;
    const auto config = Config<chests::ChestsConfigModel>("chests_config");
    const auto ratings = Config<chests::RewardRatingsConfigModel>("reward_ratings_config");
    chests::ChestsManager chests;
    chests.Initialize(game.Get<game_foundation::expressions::IExpressionsEvaluator>(), config, ratings,
                      std::make_unique<game_foundation::random::RandomProvider>(1));

    for (const chests::ChestModel& chest : config.chests) {
        SCOPED_TRACE(chest.id);
        std::map<std::string, int> times_inside;
        double ordinary_draws = 0, worth = 0;
        // Counting from 1 keeps the draw number in step with the new manager's own count, so a
        // timer of 10 strikes at draws 10, 20 and so on. If two timers fall on one draw, the first
        // in the config is expected to win.
        for (int draw = 1; draw <= draws; ++draw) {
            const auto inside = chests.OpenChest(chest.id, {}).value().rewards;
            for (const auto& [tag, id, amount] : inside) ++times_inside[tag + "." + id];
            const auto struck = std::ranges::find_if(chest.pity_timers,
                                                     [&](const auto& timer) { return draw % timer.pity_timer == 0; });
            if (struck != chest.pity_timers.end()) {
                ASSERT_EQ(std::ranges::count(inside, struck->slots[0].rewards[0].reward_id,
                                             &chests::ChestRewardModel::reward_id),
                          1);
                ASSERT_EQ(chests.GetChestPityTimer(chest.id, struck->id), 0);
                // Draws decided by a pity timer count towards the probabilities but not towards
                // the rating, which describes ordinary draws.
                continue;
            }
            ++ordinary_draws;
            for (const auto& [tag, id, amount] : inside) worth += amount * ratings.GetRating(id);
        }
        // Has to stand before the loop, whose lookup with [] would add an entry for any reward
        // that was never drawn and so hide the difference.
        EXPECT_EQ(times_inside.size(), chest.meta.probabilities.size());
        for (const auto& [id, shown] : chest.meta.probabilities) {
            const double chance = std::stod(shown) / 100;
            // Allows four standard deviations. For a chance of 0.25 and 10,000 draws one deviation
            // is about 0.0043, so shares from 0.233 to 0.267 pass. Fewer draws widen the range by
            // themselves.
            EXPECT_NEAR(double(times_inside[id]) / draws, chance, 4 * std::sqrt(chance * (1 - chance) / draws)) << id;
        }
        EXPECT_NEAR(worth / ordinary_draws, chest.rating, chest.rating * 0.05);
    }
}

void RunStoreInit(PlayedGame& game) {
    // Runs the store's startup step once more on a game that is already running, with whatever
    // services are registered at that moment.
    app::startup::EntryProvider(game.Program().services, app::startup::Entry::StoreInit).GetCommand()->Execute();
}

TEST(StoreInit, CallsAShareBeforeAndAfterRewardsCanBeGranted) {
    struct Share final : IStoreInitShare {
        explicit Share(IRewardsManager& rewards) : rewards(rewards) {}
        void BeforeRewards() override { granted_before = Grant(); }
        void AfterRewards() override { granted_after = Grant(); }
        // Returns the number of parts granted, which is 0 as long as no handler for coins is
        // registered.
        int Grant() { return int(rewards.ProcessReward(RewardModel{"profile", "coins", 1}, {}).size()); }
        IRewardsManager& rewards;
        // The value -1 tells a share that was never called from one that was called and got
        // nothing.
        int granted_before = -1, granted_after = -1;
    };
    PlayedGame game(
        [](engine::application::Application& program) { program.services.Add<Share>().As<IStoreInitShare>(); });
    EXPECT_EQ(game.Get<Share>().granted_before, 0);
    EXPECT_EQ(game.Get<Share>().granted_after, 1);
}

TEST(StoreConfigs, WithOneMissingNoRewardIsGranted) {
    // Claims to have every config except the one under test, so each round of the loop isolates a
    // single absence. The data it returns is empty.
    struct Incomplete final : app::server_configs::IServerConfigsManager {
        using Type = app::server_configs::TypeConfig;
        bool HasConfig(std::string_view name, Type) const override { return name != missing; }
        DataRepository GetConfigData(std::string_view, Type) const override { return {}; }
        std::string_view missing;
    } configs;
    // Declared after the configs and therefore destroyed before them, which matters because the
    // services are given a reference to that object.
    PlayedGame game;
    game.ExpectError("Not found configs for store");
    // The normal start has already registered the reward handlers. If they stayed, coins would be
    // granted even though the repeated step stopped early.
    game.Get<IRewardsManager>().UnregisterAll();
    game.Program().services.AddExisting(configs).As<app::server_configs::IServerConfigsManager>();
    for (const char* const name :
         {"in_app_config", "chests_config", "reward_ratings_config", "store_config", "store_layout_config",
          "rewards_visual_config", "visualized_rewards_config", "free_products_config"}) {
        configs.missing = name;
        RunStoreInit(game);
        ASSERT_TRUE(game.Get<IRewardsManager>().ProcessReward(RewardModel{"profile", "coins", 1}, {}).empty()) << name;
    }
}

// A prize and a chest are won, and later taken. The program is ended after each step, at once or some frames later.
TEST(Prizes, ArriveExactlyOnceWheneverTheProgramEnds) {
    using Ungiven = ungiven_rewards::IProcessUngivenRewardsModuleFacade;
    // Winning only records a transaction; the player owns nothing until the reward is processed.
    const auto win = [](PlayedGame& game) {
        game.Get<Ungiven>().StartRewardTransaction(
            rewards::RewardsModel{{{"profile", "gems", 7}, {"booster", "hint", 2}}}, {}, "daily_spin");
    };
    const auto win_chest = [](PlayedGame& game) {
        game.Get<Ungiven>().StartChestRewardTransaction("oak", {}, "chest");
    };
    const auto take = [](PlayedGame& game) {
        // Iterates over a copy, because a commit changes the list that the facade returns.
        for (const auto& kept : std::vector(game.Get<Ungiven>().UngivenRewards())) {
            game.Get<IRewardsManager>().ProcessReward(kept.rewards, kept.meta);
            game.Get<Ungiven>().CommitRewardTransaction(kept.transaction_id);
        }
    };
    const auto take_chest = [](PlayedGame& game) {
        for (const auto& kept : std::vector(game.Get<Ungiven>().UngivenChestRewards())) {
            game.Get<IRewardsManager>().ProcessReward(RewardModel{"chest", kept.chest_id, 1}, kept.meta);
            game.Get<Ungiven>().CommitChestRewardTransaction(kept.transaction_id);
        }
    };

    for (const int frames : {0, 1, 8}) {
        SCOPED_TRACE(frames);
        PlayedGame game;
        win(game);
        RestartAfter(game, 1);
        // Ends the program between the grant and its commit.
        game.Get<IRewardsManager>().ProcessReward(game.Get<Ungiven>().UngivenRewards().at(0).rewards, {});
        // Ending at once must lose the grant as long as its transaction is open. Otherwise the
        // next take would add the prize a second time and the gems would come to 14.
        RestartAfter(game, 0);
        take(game);
        RestartAfter(game, frames);
        // Harmless repetition: if the first take was saved, no transaction is left to process, and
        // if it was lost, the prize is still there in full. The totals below are the same either
        // way.
        take(game);
        win_chest(game);
        RestartAfter(game, 1);
        EXPECT_EQ(Belongings(game)["profile.gems"], 7);
        EXPECT_EQ(Belongings(game)["booster.hint"], 2);

        take_chest(game);
        RestartAfter(game, frames);
        take_chest(game);
        EXPECT_EQ(game.Get<chests::IChestsManager>().GetOpenCount("Common"), 1);
        EXPECT_EQ(game.Get<chests::IChestsManager>().GetChestPityTimer("oak", "lamp"), 1);
        auto has = Belongings(game);
        // Two hints come from the prize and six boosters from the single chest. Their kinds are
        // left to chance, so only the sum is fixed.
        EXPECT_EQ(has["booster.hint"] + has["booster.quickpick"] + has["booster.cellcheck"] + has["booster.magiceye"],
                  2 + 6);
    }
}

// What is given, and the note that it was, belong to different features: both are saved, or neither.
TEST_F(PackagedEconomy, GiftsArriveExactlyOnceWheneverTheProgramEnds) {
    WinLevelsUpTo(20);
    game.Get<gifts::IOneTimeRewardFacade>().ValidateFeature();
    game.Get<gifts::ILadderedOfferFacade>().ValidateFeature();
    RestartAfter(game, 1);
    auto expected = Belongings(game);
    const auto present = game.Get<gifts::IOneTimeRewardFacade>().Reward().reward;
    const auto step = game.Get<gifts::ILadderedOfferFacade>().AllRewards().at(0).reward_model;
    // The lookup with at() throws if a gift is of a kind that Belongings does not count, so the
    // test cannot pass without noticing it.
    for (const RewardModel& gift : {present, step}) expected.at(gift.HandlerKey()) += gift.amount;
    expected["booster.magiclamp"] += game.Get<boosters::IBoostersUnlockModuleFacade>()
                                         .GetBoosterUnlockData(BoosterType::MagicLamp)
                                         ->boosters_on_start;

    // The first round ends at once and may lose everything, the second gives the gifts time to be
    // saved, and the third would reveal anything handed out twice.
    for (const int frames : {0, 1, 1}) {
        auto& one_time = game.Get<gifts::IOneTimeRewardFacade>();
        auto& ladder = game.Get<gifts::ILadderedOfferFacade>();
        if (!one_time.IsRewardReceived()) one_time.ReceiveReward();
        if (ladder.GetAvailableRewardIndex() == 0) ladder.ReceiveAvailableReward();
        // Called in every round without asking first, so unlocking again must not add the starting
        // boosters again.
        game.Get<boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::MagicLamp);
        RestartAfter(game, frames);
    }
    EXPECT_EQ(Belongings(game), expected);
}

} // namespace
} // namespace economy
