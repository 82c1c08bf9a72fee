// What was paid for arrives exactly once, whatever fails and whenever the program ends.
#include <fmt/format.h>

#include <random>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/economy/api/boosters.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/offer.h"
#include "game/shop/api/shop_window.h"
#include "library/store_library/transactions/holder.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/first_seed.h"
#include "tests/game/ads/watching.h"
#include "tests/game/composition/process.h"
#include "tests/game/other_profile.h"
#include "tests/game/power_supply.h"
#include "tests/game/shop/shop_game.h"

namespace shop {
namespace {

using engine::device::Reachability;
using stand_ins::backend::Fault;
using namespace std::chrono_literals;

// Printing with std::endl flushes at once, so the seed of a run is known even if the process dies
// right after.
unsigned Seed() {
    const unsigned seed = FirstSeed();
    std::cout << "SEED=" << seed << std::endl;
    return seed;
}

// Store products carry the prefix that the game's own ids lack. Payments are counted in whatever
// state they are, so one that is not yet completed counts too.
int PaymentsFor(const stand_ins::store::Store& store, const std::string& product_id) {
    return int(
        std::ranges::count(store.Payments(), "numbergrove_" + product_id, &stand_ins::store::Store::Payment::sku));
}

// --- on invented time ---

class RandomShopper {
public:
    explicit RandomShopper(unsigned seed) : random_(seed) {
        game_.Give(100'000, 100'000);
        // Until the backend has the profile, so that it is never taken for that of another device.
        game_.Run(10);
        // Baseline for the sums in ExpectEveryPaymentGrantedOnce, taken after the gift. The second
        // profile starts from the same moment, so one baseline serves both.
        at_first_ = Belongings();
        other_profile_ = PresentProfile();
    }

    // The thresholds are cumulative: 30 in 100 buy, 5 buy at leisure, 15 upset the store, and so
    // on. From 93 to 99 nothing is done but letting frames pass.
    void DoSomething() {
        const int choice = Below(100);
        if (choice < 30)
            Buy();
        else if (choice < 35)
            BuyAtLeisure();
        else if (choice < 50)
            UpsetStore();
        else if (choice < 56)
            game_.backend->SetTrouble({.fault = OneOf({Fault::None, Fault::None, Fault::Absent, Fault::Silent})});
        else if (choice < 62)
            engine::device::SetReachability(Below(4) ? Reachability::LocalNetwork : Reachability::None);
        else if (choice < 70)
            game_.FinishUncompletedPurchases();
        else if (choice < 72)
            game_.World().Step(1800);
        else if (choice < 80)
            BeKilled();
        else if (choice < 84)
            WatchAd();
        else if (choice < 87)
            ExchangeProfiles();
        else if (choice < 90)
            LetAListenerFail();
        else if (choice < 93)
            ChangeConfig();
        // With 0 frames the next action falls into the same frame as this one. Below(200) is drawn
        // before OneOf picks, whether or not its value is used.
        for (int frames = OneOf({0, 1, 2, 64, 65, 66, 67, 68, Below(200)}); frames > 0; --frames) game_.Step();
    }

    // Every disturbance is lifted before the restart. What is still owed then has this start and
    // FinishUncompletedPurchases to arrive, after which the books must balance.
    void StartQuietlyAndCheck() {
        engine::device::SetReachability(std::nullopt);
        game_.backend->SetTrouble({});
        game_.behaviour = {.asks_player = false, .seconds_deferred = 0};
        failing_listener_ = {};
        game_.Restart();
        game_.Run(1);
        game_.FinishUncompletedPurchases();
        // Checked before the packaged config returns, so a payment must have been granted even if
        // ChangeConfig has taken its product off sale.
        ExpectEveryPaymentGrantedOnce();
        game_.Run(1);

        // A config counts from the next start on, hence the second restart. Only with the packaged
        // one are the products below certain to be on sale again.
        game_.backend->GetState().Change("base_configs")["store_config"] = packaged_config_;
        game_.Restart();
        for (const std::string id : {"gems_small", "gems_medium", "coins_small", "pack_quickpick"}) {
            // Empties the news of earlier events, so that the exact match below sees this purchase
            // alone. A late or repeated grant would add an entry and fail it.
            game_.TakeNews();
            game_.Buy(id);
            game_.Run(1.5f);
            EXPECT_THAT(game_.TakeNews(), testing::ElementsAre("started " + id, "paid " + id));
        }
        EXPECT_THAT(game_.Manager().UncompletedPurchases(), testing::IsEmpty());
        // Whether these errors turn up depends on the random run, so each is declared expected
        // only if it was logged.
        for (const char* const known :
             {"Previous transaction is in progress", "meta not found", "layout names no product"})
            if (game_.log.Count(engine::LogChannel::Error, known) > 0) game_.ExpectError(known);
        if (game_.log.Count(engine::LogChannel::Exception, failure) > 0) game_.ExpectError(failure);
    }

private:
    using Amounts = std::map<std::string, int>;
    using Chests = std::map<int, economy::rewards::RewardsModel>;
    // What has to change hands together with a saved profile. The ads and chests are the test's
    // own tallies, and would not fit the amounts of another profile.
    struct Profile {
        std::vector<std::string> features;
        int ads_watched = 0;
        Chests chests;
    };

    // Gives 0 to limit - 1, and limit must be above zero. Below(4) used as a condition is thus
    // true three times in four.
    int Below(int limit) { return int(random_() % unsigned(limit)); }
    template <class T>
    T OneOf(std::initializer_list<T> choices) {
        // Repeating a choice gives it more weight: {0, 0, 0, 1} yields 1 a quarter of the time.
        return choices.begin()[Below(int(choices.size()))];
    }

    Amounts Belongings() {
        using economy::boosters::BoosterType;
        // The keys must equal the HandlerKey of rewards, because the contents of chests are added
        // to the expected amounts by that key.
        return {{"profile.coins", game_.Coins()},
                {"profile.gems", game_.Gems()},
                {"booster.quickpick",
                 game_.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(BoosterType::QuickPick)}};
    }

    void Buy() {
        const std::string id = OneOf({"gems_small", "gems_small", "gems_small", "gems_medium", "gems_medium", "no_ads",
                                      "coins_small", "pack_quickpick", "chest_daily"});
        // ChangeConfig may have removed the product, so its presence is tested before its price is
        // asked for.
        if (!game_.Manager().Get(id) || !game_.Price(id).IsReadyForPurchase()) return;
        // A chest that was taken in the frame of a kill can be taken again: the last one counts.
        const auto listening = game_.Manager().PurchaseDone.Subscribe([&](const PurchaseDoneArgs& purchase) {
            // Filed under the purchase count as it stands when PurchaseDone fires. The check reads
            // entries 1 to Purchases, so the count must have risen by then.
            if (id == "chest_daily") chests_[game_.Purchases(id)] = purchase.granted;
        });
        try {
            game_.Buy(id);
        } catch (const engine::StateError& error) {
            // The only exception allowed out of a purchase is the one thrown by LetAListenerFail.
            EXPECT_STREQ(error.what(), failure);
        }
    }

    // He reads the store's dialog, perhaps for longer than the store may take to answer, or is killed under it.
    void BuyAtLeisure() {
        game_.Store().behaviour.asks_player = true;
        Buy();
        // If no dialog is up, the loop does nothing. Each pass ends in a kill 4 times in 16, in a
        // tap on Buy 9 times and on Cancel 3 times.
        for (game_.Run(1.5f); game_.Sees("StandInPanel"); game_.Run(0.5f)) {
            game_.World().Step(OneOf({1.f, 100.f, 1900.f}));
            if (Below(4) == 0) return BeKilled();
            game_.TapOn(Below(4) ? "StandInPanel/Buy" : "StandInPanel/Cancel");
        }
        game_.Store().behaviour.asks_player = false;
    }

    // Until the next one, or the next start.
    void LetAListenerFail() {
        // Each case throws at another point of a purchase: a change of gems or coins, the handing
        // out of rewards, the start or the end. Assigning the subscription replaces the previous
        // one, so at most one listener fails at a time.
        const auto fail = [](const auto&...) { throw engine::StateError(failure); };
        auto& wallet = game_.Get<game_foundation::user_data::IUserProfileDataProvider>();
        switch (Below(5)) {
            case 0:
                return void(failing_listener_ = wallet.Gems().Updated.Subscribe(fail));
            case 1:
                return void(failing_listener_ = wallet.Coins().Updated.Subscribe(fail));
            case 2:
                return void(failing_listener_ =
                                game_.Get<economy::rewards::IRewardsManager>().RewardsProceed.Subscribe(fail));
            case 3:
                return void(failing_listener_ = game_.Manager().PurchaseStarted.Subscribe(fail));
            default:
                return void(failing_listener_ = game_.Manager().PurchaseDone.Subscribe(fail));
        }
    }

    // From the next start on some products are not sold any more, and others are sold again.
    void ChangeConfig() {
        // The trip through text gives a tree of its own, so the erasing below leaves
        // packaged_config_ whole. Starting from the packaged config each time is what brings
        // removed products back.
        engine::Value config = engine::ReadJson(engine::WriteJson(packaged_config_));
        // Only products with a price type beginning with "iap." can go, each with an even chance.
        std::erase_if(config.Entries()["products"].Items(), [this](const engine::Value& product) {
            return product.Member("price").Member("price_type").As<std::string>().starts_with("iap.") && Below(2) == 0;
        });
        game_.backend->GetState().Change("base_configs")["store_config"] = config;
    }

    // To its end, or until he leaves, or until the program is killed.
    void WatchAd() {
        if (!game_.Price("coins_for_ad").IsReadyForPurchase()) return;
        game_.EnterCounter();
        game_.Buy("coins_for_ad");
        // Once an ad is up, he is killed a quarter of the time, leaves a quarter (3/4 of 1/3) and
        // watches to the end half the time. Only the last raises the tally, so the others must
        // bring no coins.
        if (!ads::AnAdComes(game_) || Below(4) == 0) return BeKilled();
        if (Below(3) == 0) {
            game_.TapOn("StandInPanel/Leave");
        } else {
            ads::WatchAd(game_);
            ++ads_watched_;
        }
        game_.Run(1);
    }

    void UpsetStore() {
        using enum StoreOutcome;
        game_.behaviour.outcome = OneOf({Success, Success, Failure, Deferred, AnswersTwice, AtNextStart, NeverAnswers});
        game_.behaviour.failure_reason = stand_ins::store::Store::FailureReason(Below(8));
        game_.behaviour.seconds_to_answer = OneOf({0.f, 0.f, 0.5f, 3.f, 1900.f});
        game_.behaviour.seconds_deferred = OneOf({0.f, 2.f, 1900.f});
        game_.behaviour.failing_starts = OneOf({0, 0, 0, 1});
        // game_.behaviour is what StartQuietlyAndCheck sets ahead of a restart. The running store
        // is given it too, so that the trouble begins now.
        game_.Store().behaviour = game_.behaviour;
    }

    Profile PresentProfile() { return {CopyOfProfile(game_), ads_watched_, chests_}; }

    // He goes on with a profile that knows nothing of what he has bought since he last had it. It comes under a window
    // that sells or gives something, or under none.
    void ExchangeProfiles() {
        auto& navigation = ui_framework::navigation::NavigationManager::Current();
        // Remembered so that the loop at the end knows when everything opened here is closed
        // again.
        const auto* const below = navigation.CurrentScenario();
        const std::string window = OneOf<const char*>({"", "Shop", "Offer", "LadderedOffer", "DailySpin"});
        if (window == "Shop") navigation.AddScenario(window, ShopWindowScenarioModel{"Test"});
        if (window == "Offer" && game_.Manager().Get("offer_starter"))
            navigation.AddScenario(window, screens::OfferWindowScenarioModel{"starter"});
        if (window == "LadderedOffer" || window == "DailySpin") navigation.AddScenario(window);
        game_.Run(OneOf({0.f, 0.5f, 1.f}));

        // The present profile is recorded before it is replaced. Payments stay with the store and
        // are not exchanged, so whichever profile is in use at the check must have been given all
        // of them, including those made under the other.
        const Profile next = std::exchange(other_profile_, PresentProfile());
        ReplaceProfile(game_, next.features);
        ads_watched_ = next.ads_watched;
        chests_ = next.chests;
        // Closes one window per half second until the earlier scenario is on top. The comma makes
        // the condition true whatever CompleteCurrentScenario returns.
        do game_.Run(0.5f);
        while (navigation.CurrentScenario() != below && (navigation.CompleteCurrentScenario(nullptr), true));
    }

    // One kill in three also damages a file, either the transactions or their copy but never both
    // at once. It happens between the kill and the restart, so the next start is the one to read
    // it.
    void BeKilled() {
        failing_listener_ = {};
        game_.Kill();
        using Storage = store_library::TransactionStorage;
        if (Below(3) == 0) FlipABitOf(Below(2) ? Storage::Path() : Storage::PathOfCopy());
        game_.Restart(Below(3) ? ShopGame::Opening::WaitForInApps : ShopGame::Opening::DoNotWait);
    }

    void FlipABitOf(const std::filesystem::path& path) {
        std::string bytes = engine::files::ReadFile(path).value_or("");
        // A missing file reads as empty here. Going on would ask for Below(0), a division by zero.
        if (bytes.empty()) return;
        bytes[Below(int(bytes.size()))] ^= char(1 << Below(8));
        engine::files::WriteFile(path, bytes);
    }

    // Recomputes what he should own. Gems for money follow the store's payments, the rest the
    // game's own counts. Two gems_small, one gems_medium and three coins_small make 100 + 275 - 60
    // = 315 more gems and 600 more coins.
    void ExpectEveryPaymentGrantedOnce() {
        const stand_ins::store::Store& store = game_.Store();
        Amounts expected = at_first_;
        expected["profile.gems"] += 50 * PaymentsFor(store, "gems_small") + 275 * PaymentsFor(store, "gems_medium") -
                                    20 * game_.Purchases("coins_small");
        expected["profile.coins"] += 200 * game_.Purchases("coins_small") - 85 * game_.Purchases("pack_quickpick");
        expected["profile.coins"] += 40 * ads_watched_;
        expected["booster.quickpick"] += 5 * game_.Purchases("pack_quickpick");
        // Chests are numbered from 1. Rewards of a kind that Belongings does not measure are
        // passed over.
        for (int chest = 1; chest <= game_.Purchases("chest_daily"); ++chest)
            for (const auto& reward : chests_[chest].rewards)
                if (expected.contains(reward.HandlerKey())) expected[reward.HandlerKey()] += reward.amount;
        EXPECT_EQ(Belongings(), expected);
        // no_ads changes no amount, so only this comparison of counts can show it lost or granted
        // twice.
        for (const std::string id : {"gems_small", "gems_medium", "no_ads"})
            EXPECT_EQ(game_.Purchases(id), PaymentsFor(store, id)) << id;
        // Granting is not enough: the store must also have been told that each payment is
        // finished.
        for (const auto& payment : store.Payments())
            EXPECT_EQ(payment.state, stand_ins::store::PaymentState::Completed);
    }

    static constexpr const char* failure = "a listener fails";

    // The order of the members matters: packaged_config_ is read from game_, which must be built
    // first, and failing_listener_ is destroyed before the game it listens to.
    std::mt19937 random_;
    ShopGame game_;
    const engine::Value packaged_config_ =
        game_.Get<app::server_configs::ILocalConfigsProvider>().GetLocalConfig("store_config").GetRawDictionary();
    engine::Subscription failing_listener_;
    Amounts at_first_;
    int ads_watched_ = 0;
    Chests chests_;
    Profile other_profile_;
};

TEST(ExactlyOnce, WhileTheStoreTheBackendAndTheNetworkDoAsTheyPlease) {
    RandomShopper shopper(Seed());
    // The shopper lives through all rounds, so each check covers everything since the very first
    // step.
    for (int round = 0; round < (LONG_RUNS ? 20 : 2) && !HasFailure(); ++round) {
        for (int step = 0; step < 100; ++step) shopper.DoSomething();
        shopper.StartQuietlyAndCheck();
    }
}

TEST(ExactlyOnce, WhenThePowerIsCutAtAnyWriteOfAPurchase) {
    PowerSupply power;
    ShopGame game;
    game.Run(10);
    const int gems = game.Gems();
    std::vector<Disk> disks;
    // Keeps the disk as a power cut would leave it after each write, in order. Every one of these
    // states is started from below.
    power.AfterEachWrite = [&] { disks.push_back(power.DiskAfterCut()); };
    game.Buy("gems_small");
    game.Run(2);
    // The restarts below write too. With the hook still set they would add to the vector while it
    // is being walked.
    power.AfterEachWrite = {};
    disks.push_back(power.DiskAfterCut());

    // The store's own file may be a moment behind: what the game has recorded was paid all the same.
    bool is_paid = false;
    for (const Disk& disk : disks) {
        power.Restore(game, disk);
        game.Restart();
        game.FinishUncompletedPurchases();
        // Stays true once set: from the first disk that shows the payment, every later one must
        // lead to exactly 50 more gems. Earlier disks must lead to none.
        is_paid |= !game.Store().Payments().empty() || game.Gems() > gems;
        EXPECT_EQ(game.Gems(), gems + (is_paid ? 50 : 0)) << "write " << &disk - disks.data();
    }
    // Without this the loop would also pass if the purchase had never happened.
    EXPECT_TRUE(is_paid);
    if (game.log.Count(engine::LogChannel::Error, "meta not found") > 0) game.ExpectError("meta not found");
}

// --- as a process of its own ---

// Not a test: the player whom the next one kills. He takes what is left from the last run, and buys gems for ever.
TEST(ExactlyOnce, DISABLED_Buyer) {
    if (!std::getenv("XDG_DATA_HOME")) GTEST_SKIP() << "the data of whoever runs the tests is not played with";
    engine::application::Application application;
    application.world.Part<engine::graphics::Screen>().SetPhone(180, 320, 70);
    composition::Assemble(application);
    auto& services = application.services;
    auto& store = services.Get<stand_ins::store::Store>();
    store.behaviour.asks_player = false;
    composition::Launch(application);

    bool has_begun = false;
    // The subscription must be held while Run goes on. Each tick does one step: wait for the
    // start, settle what is left over, or buy again.
    const auto play = application.world.On(engine::scene::Phase::Tick).Subscribe([&](auto&) {
        // The shop's waits of a second take a frame.
        application.world.time_scale = 100;
        if (!services.Get<app::startup::IGameInitializer>().IsFinished()) return;
        if (!services.Get<IStoreFacade>().IsInAppsReady()) return;
        // Entered on the first ready frame only. Leftovers are processed before the sum is taken,
        // and no new purchase has begun by then.
        if (!std::exchange(has_begun, true)) {
            auto& ungiven = services.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>();
            for (const auto& purchase : ungiven.UncompletedPurchases()) ungiven.ProcessUncompletedPurchase(purchase);
            const int gems = services.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems().Value();
            const int payments = PaymentsFor(store, "gems_small");
            // Gems less 50 per payment stay constant if each was granted once. From 30 gems, 3
            // payments make 180, and 180 - 150 is 30 again; a lost grant gives -20. The test below
            // searches for these very words, and "checked" comes last so that both numbers have
            // arrived with it.
            engine::Log("buyer", fmt::format("payments {} gems astray {} checked", payments, gems - 50 * payments));
        }
        auto& price = *services.Get<IStoreFacade>().StoreManager()->Get("gems_small")->PurchaseMethods().back();
        // Any other state means that the last purchase is still under way.
        if (price.State() != PurchaseStates::WaitStart) return;
        if (PaymentsFor(store, "gems_small") > 0) engine::Log("buyer", "has bought");
        price.InitiatePurchase({});
    });
    application.Run();
}

TEST(ExactlyOnce, WhenTheRealProgramIsKilledInTheMiddleOfAPurchase) {
    // One folder for all rounds, so that each process takes up what the killed one left.
    const TemporaryFolder home;
    std::mt19937 random(Seed());
    std::optional<int> gems_of_a_new_player, payments;
    // The first round times it, so that the kills fall into every stage on a quick machine and on a slow one.
    std::chrono::microseconds one_purchase{};
    for (int round = 0; round <= (LONG_RUNS ? 100 : 4); ++round) {
        composition::Process game(
            {"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_filter=ExactlyOnce.DISABLED_Buyer"},
            home.path);
        game.Listen(120s, " checked");
        if (round == 0) {
            const auto begin = std::chrono::steady_clock::now();
            game.Listen(120s, "has bought");
            one_purchase =
                std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::steady_clock::now() - begin);
        } else {
            // Waits between nothing and just under twice the measured time. If a purchase took 40
            // ms, a draw of 1500 kills after 60 ms.
            game.Listen(one_purchase * int(random() % 2000) / 1000);
        }
        const int status = game.Kill();
        // The process must have died of this kill, not ended earlier by itself.
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << game.said;
        ASSERT_TRUE(game.Last("gems astray ")) << game.said;
        if (round == 0) gems_of_a_new_player = game.Last("gems astray ");
        // The number was logged at the start of this round, so it judges what the kill of the
        // round before left behind. The first round, in a fresh folder, sets the value to hold.
        ASSERT_EQ(game.Last("gems astray "), gems_of_a_new_player) << game.said;
        payments = game.Last("payments ");
    }
    // Proves that purchases did get through between the kills. With none, the constant number
    // above would mean nothing.
    EXPECT_GT(payments, 0);
    std::cout << *payments << " payments" << std::endl;
}

} // namespace
} // namespace shop
