// What lies where on the puzzle screen, on every kind of phone, with and without the banner.
#include <gtest/gtest.h>

#include "engine/ui/rect_transform.h"
#include "game/render/api/render_manager.h"
#include "game/sudoku/api/board.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/all_windows/steps.h"
#include "tests/game/screens/all_windows/window_states.h"
#include "tests/game/staged_ads.h"

namespace screens::puzzle {
namespace {

// In pixels.
engine::Rectangle AreaOnScreen(PlayedGame& game, std::string_view path) {
    const auto& camera = game.Get<render::IGameRenderManager>().UiCamera();
    const auto corners = game.Find(path)->Get<engine::ui::RectTransform>()->WorldCorners();
    // Corners 0 and 2 are opposite ends of a diagonal. With (10, 20) and (110, 70) the area starts
    // at 10, 20 and is 100 wide and 50 high.
    const engine::Vector2 low = camera.WorldToScreen(corners[0]).XY(), high = camera.WorldToScreen(corners[2]).XY();
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// The first cell lies in the top row and the last in the bottom row, so these two stand for the
// whole board. The y axis points up: the top edge of the first must stay under the lower edge of
// the HUD, and the lower edge of the last above the bottom panel. Board and windows have different
// cameras, hence the comparison in pixels.
void ExpectWholeBoard(PlayedGame& game) {
    const auto& board = LevelOnScreen(game).Board();
    const auto& camera = game.Get<render::IGameRenderManager>().LocationCamera();
    const engine::Rectangle first = board.CellBounds(0), last = board.CellBounds(board.CellsCount() - 1);
    EXPECT_FALSE(board.IsDragged());
    EXPECT_LT(camera.WorldToScreen(first.Corner() + first.Size()).y, AreaOnScreen(game, "Game/Hud").y);
    EXPECT_GT(camera.WorldToScreen(last.Corner()).y, AreaOnScreen(game, "Game/Bottom").Top());
}

TEST(PuzzleRoom, NoSingleGridIsDraggedWithOrWithoutTheBanner) {
    for (const Phone& phone : phones)
        for (const int level_index : {2, 3, 9, 13, 33}) {
            SCOPED_TRACE(testing::Message() << "level " << level_index + 1 << ", " << phone.width << " wide");
            ShownWindow game({.stage = steps::AdsReady() + steps::Play(level_index)}, phone);
            auto& ads = game.Get<StagedAds>();
            for (const bool has_banner : {true, false, true}) {
                // The event is raised only on a real change, and after the new value is stored, so
                // listeners that ask again get the same answer. The third pass checks that the
                // board also fits after the banner has come back.
                if (std::exchange(ads.is_available, has_banner) != has_banner)
                    ads.AvailabilityStateChanged.Raise(has_banner);
                ASSERT_EQ(game.Sees("Game/Banner"), has_banner);
                ExpectWholeBoard(game);
            }
        }
}

// The banner raises the tray, and the boosters lie below that.
TEST(PuzzleRoom, NothingThatCostsOpensWhereTheTrayWas) {
    for (const Phone& phone : phones) {
        ShownWindow game({.stage = steps::AdsReady() + steps::Play(13)}, phone);
        // Measured before any window opens and while the tray is still raised by the banner, so
        // this is the highest place a finger could be tapping. Every button below has to lie
        // wholly above it.
        const float top_of_tray = AreaOnScreen(game, "Game/Tray").Top();
        game.TapOn("Game/Settings");
        game.Settle();
        for (const char* const button : {"SettingsGame/Restart", "SettingsGame/Home"})
            EXPECT_GT(AreaOnScreen(game, button).y, top_of_tray) << button << ", " << phone.width;
        game.PressBack();

        steps::Unlock(steps::BoosterType::Hint)(game);
        // With no hints left, a tap on the booster opens the offer to buy one.
        game.Get<economy::boosters::IBoosterStorageFacade>().Reset(steps::BoosterType::Hint, {});
        game.TapOn("Game/Boosters/Hint");
        game.Settle();
        EXPECT_GT(AreaOnScreen(game, "BuyBooster/BuyForCoins").y, top_of_tray) << phone.width;
        game.PressBack();

        RunOutOfTime(game);
        for (const char* const button : {"TimerExpired/TimeForGems", "TimerExpired/TimeForAd"})
            EXPECT_GT(AreaOnScreen(game, button).y, top_of_tray) << button << ", " << phone.width;
    }
}

// With "Number first" all taps go to the board, and that is where the offers open.
TEST(PuzzleRoom, AFingerThatGoesOnTappingTheBoardBuysNoTime) {
    for (const char* const offer : {"TimerExpired/TimeForGems", "TimerExpired/TimeForAd"}) {
        SCOPED_TRACE(offer);
        ShownWindow game({.stage = steps::AdsReady() + steps::Play(13)}, phones[0]);
        SetMoney(game, 0, 500);
        LevelOnScreen(game).ChangeEnterNumberFirstState(true);
        LevelOnScreen(game).TimerController().Restart(engine::TimeSpan::Seconds(1));
        ASSERT_TRUE(game.RunUntil([&] { return game.Sees(offer); }, 5));
        // Up to eight taps, 0.4 apart, go to the place of the offer from the moment it appears.
        // The loop also ends when the offer has gone, so the scenario is checked afterwards to
        // tell the two apart.
        for (int taps = 0; taps < 8 && game.Sees(offer); ++taps) {
            game.Tap(game.PlaceOf(*game.Find(offer)));
            game.Run(0.4f);
        }
        ASSERT_EQ(game.TopScenario(), "TimeExpired");
        EXPECT_EQ(GemsOf(game), 500);

        // After a look at the offer, the same tap is meant.
        game.Run(1);
        game.TapOn(offer);
        EXPECT_NE(game.TopScenario(), "TimeExpired");
    }
}

TEST(PuzzleRoom, AFingerThatGoesOnTappingBuysNothingInTheShopThatOpensUnderIt) {
    ShownWindow game({.stage = steps::AllBoosters() + steps::AdsReady() + steps::Play(13)}, phones[0]);
    auto& boosters = game.Get<economy::boosters::IBoosterStorageFacade>();
    boosters.Reset(steps::BoosterType::MagicEye, {});
    // With no eyes in stock, no question before buying and no coins, a tap on the booster goes
    // straight to the shop.
    boosters.ChangeDoNotAskBeforeBuyBooster(steps::BoosterType::MagicEye);
    SetMoney(game, 0, 500);
    // The place is taken once, before the shop opens. Later taps hit the same point of the screen,
    // whatever lies there by then.
    const engine::Vector2 place = game.PlaceOf(*game.Find("Game/Boosters/MagicEye"));
    for (int taps = 0; taps < 8; ++taps) {
        game.Tap(place);
        game.Run(0.4f);
    }
    EXPECT_EQ(game.TopWindow(), "Shop");
    EXPECT_EQ(GemsOf(game), 500);

    // After a look at the card, the same tap is meant.
    game.Run(1);
    game.Tap(place);
    game.Run(1);
    // Only a drop is checked, so the test does not depend on the price of the card.
    EXPECT_LT(GemsOf(game), 500);
}

} // namespace
} // namespace screens::puzzle
