// Whatever the device's clock has shown, everything that comes back with time does so once the clock is right.
#include <fmt/format.h>

#include <random>

#include "game/ads/api/ad_implementations.h"
#include "game/economy/api/laddered_offer.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"
#include "game/sudoku/api/campaign.h"
#include "tests/first_seed.h"
#include "tests/game/ads/watching.h"
#include "tests/game/events/daily_player.h"

namespace events {
namespace {

// Gathers what comes back with time from several parts of the game, so that one call can use it
// all up.
struct WrongClocks : DailyPlayer {
    auto& Ladder() { return game.Get<economy::gifts::ILadderedOfferFacade>(); }
    auto& FreeChest() {
        return *game.Get<shop::IStoreFacade>().StoreManager()->Get("chest_daily")->PurchaseMethods().at(0);
    }
    auto& CoinsForAds() { return ads::UnitOf(game, "shop_coins"); }

    // "puzzle wheel wheel_ad ladder chest ads "
    std::string TakeAll() {
        // Holds the name of each thing that was there to take, in a fixed order, so the result can
        // be compared as one text.
        std::string taken;
        const auto take = [&](const char* name, auto is_there, auto take_one) {
            if (is_there()) taken += std::string(name) + " ";
            // A name is added once, however often the thing can be taken. The limit of ten keeps
            // something that never runs out from hanging the test.
            for (int time = 0; time < 10 && is_there(); ++time) take_one();
        };
        take("puzzle", [&] { return HasPuzzle(); }, [&] { Puzzle().LaunchLevel(); });
        for (const auto type : {SpinPriceType::Free, SpinPriceType::Ad})
            take(
                type == SpinPriceType::Free ? "wheel" : "wheel_ad",
                [&] { return Spins(type).IsSpinAvailableToken().Value(); }, [&] { Turn(type); });
        // An index of 5 or more counts as nothing left to take.
        take(
            "ladder", [&] { return Ladder().GetAvailableRewardIndex() < 5; },
            [&] { Ladder().ReceiveAvailableReward(); });
        take("chest", [&] { return FreeChest().IsReadyForPurchase(); }, [&] { FreeChest().InitiatePurchase({}); });
        take(
            "ads", [&] { return CoinsForAds().GetViewsCount() < CoinsForAds().GetMaxViewsCount(); },
            [&] {
                // No ad is played. Raising Success for the group of this offer stands in for one
                // watched to the end.
                game.Get<ads::IAdManager>()
                    .AdImplementationsStorage()
                    ->GetAdImplementation(ads::AdTypes::Rewarded)
                    ->Success.Raise({.Group = CoinsForAds().Group()});
            });
        return taken;
    }
};

TEST_F(WrongClocks, KeepNothingAwayForLongerThanTwoDays) {
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(30);
    Ladder().ValidateFeature();
    // The seed is printed so that a failed run can be repeated with the same jumps.
    const unsigned seed = FirstSeed();
    std::cout << "SEED=" << seed << std::endl;
    std::mt19937 random(seed);
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    // These lie far off in both directions as well as close to the right times used below. On 12
    // June at 13:00 the clock is even past the final check, so whatever is taken then bears a date
    // that is still to come.
    const std::vector<DateTime> wrong{At("1970-01-01 00:00:00"), At("2001-01-01 12:00:00"), At("2026-06-09 23:00:00"),
                                      At("2026-06-10 13:00:00"), At("2026-06-11 11:00:00"), At("2026-06-12 13:00:00"),
                                      At("2027-06-10 12:00:00"), At("2038-01-19 03:14:08"), At("9999-12-31 23:59:58")};
    // The rounds share one game, so each begins with whatever the wrong clocks of the earlier ones
    // have left in its data.
    for (int round = 0; round < (LONG_RUNS ? 75 : 15); ++round) {
        std::string story;
        const auto jump = [&](DateTime time) {
            // One number picks both the words for the story and the call below, so their orders
            // must agree.
            const int way = below(3);
            story += fmt::format("{} {}, ", std::array{"comes back at", "goes on at", "starts at"}[way],
                                 engine::Format(time, "yyyy-MM-dd HH:mm"));
            way == 0 ? ComeBackAt(time) : way == 1 ? SetClock(time) : StartAgainAt(time);
            game.Run(below(2) ? 1.1f : 2.5f);
        };
        // Between one and four wrong times, with everything on offer taken at each of them.
        for (int jumps = 1 + below(4); jumps > 0; --jumps) {
            jump(wrong[below(int(wrong.size()))]);
            story += "takes " + TakeAll();
        }
        // Now the clock is right, and everything that is there is taken at noon on 10 June.
        jump(At("2026-06-10 12:00:00"));
        story += "takes " + TakeAll();
        // Two days and one second later all six things must be there again, whatever the clock
        // showed before. The story tells the whole path if one is missing.
        jump(At("2026-06-12 12:00:01"));
        game.Run(1.1f);
        ASSERT_EQ(TakeAll(), "puzzle wheel wheel_ad ladder chest ads ") << story;
    }
}

} // namespace
} // namespace events
