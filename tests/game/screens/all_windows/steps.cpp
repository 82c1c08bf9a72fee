/*
 * Builds the small actions from which window states are put together. Each function only returns a
 * Step, a callable that keeps its arguments by value; nothing happens until it is called with a
 * running game. Steps act through the game's own facades, through staged services such as
 * StagedAds, or by opening scenarios and tapping. They share no state but the game itself, so
 * their order in a sum matters: what a window reads when it opens has to be set by the steps
 * before it.
 */
#include "tests/game/screens/all_windows/steps.h"

#include "game/ads/api/consent.h"
#include "game/app/config/force_update_manager.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/screens/api/game_window.h"
#include "game/screens/api/loading.h"
#include "game/screens/api/settings.h"
#include "game/screens/loading/views.h"
#include "game/sudoku/board/board.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/staged_games.h"
#include "tests/game/screens/staged_level.h"

namespace screens::steps {

// Both steps are copied into the new one, so a sum can outlive its parts. Longer sums group from
// the left and therefore run in the order in which they are read.
Step operator+(Step first, Step second) {
    return [=](PlayedGame& game) {
        first(game);
        second(game);
    };
}

Step JustStarted() {
    return [](PlayedGame&) {};
}

Step CloseAndStartAgain() {
    return [](PlayedGame& game) {
        game.Close();
        game.Start();
    };
}

Step AtLevel(int level_index) {
    return [=](PlayedGame& game) {
        auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
        // AtLevel(13) goes back to 12 and completes it, which leaves the player at 13 with a
        // result for the level before. An index of 0 would ask for level -1, so the lowest useful
        // argument is 1.
        campaign.ResetToLevel(level_index - 1);
        campaign.CompleteCurrentLevel(680, 2, 200);
    };
}

Step Unlock(BoosterType booster) {
    return [=](PlayedGame& game) { game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(booster); };
}

Step AdsReady() {
    return [](PlayedGame& game) { game.Get<StagedAds>().is_ready = true; };
}

Step LoggedIn() {
    return [](PlayedGame& game) { LogIn(game); };
}

Step FriendsHaveWritten() {
    return [](PlayedGame& game) { LogIn(game, {{"1", "teo", "Ask"}, {"2", "mara", "Gift"}, {"3", "", "Gift"}}); };
}

Step NetworkAnswers(bool is_login_accepted, float seconds) {
    using stand_ins::people::Dialogs;
    return [=](PlayedGame& game) {
        game.Get<stand_ins::people::SocialNetwork>().behaviour = {
            .dialogs = is_login_accepted ? Dialogs::Confirm : Dialogs::Fail, .seconds = seconds};
    };
}

Step DailyFeatures() {
    return [](PlayedGame& game) {
        game.Get<events::daily_spin::IDailySpinFacade>().ValidateFeature();
        game.Get<events::daily_sudoku::IDailySudokuFacade>().ValidateFeature();
    };
}

Step DailyPuzzleUsed() {
    return [](PlayedGame& game) { game.Get<events::daily_sudoku::IDailySudokuFacade>().LaunchLevel(); };
}

Step SpinsUsed(int count) {
    return [=](PlayedGame& game) {
        using enum events::daily_spin::SpinPriceType;
        auto& wheel = game.Get<events::daily_spin::IDailySpinFacade>();
        // SpinsUsed(3) makes one Free turn and two Ad turns. The spins are detached, so the step
        // returns without waiting for any of them to finish.
        for (int turn = 0; turn < count; ++turn)
            wheel.GetSpinController(turn == 0 ? Free : Ad)->Spin(wheel.GetPossibleSpinRewards()).Detach();
    };
}

Step WheelStops() {
    // A wheel that does not stop in time is reported as a failed expectation, and the steps after
    // it still run.
    return [](PlayedGame& game) { EXPECT_TRUE(game.RunUntil([&] { return game.Sees("DailySpin/Award"); })); };
}

Step OtherGames() {
    return [](PlayedGame& game) {
        auto& promo = game.Get<StagedCrossPromo>();
        promo.Add("new", 1);
        StagedCampaign& installed = promo.Add("installed", 1);
        installed.is_installed = true;
        installed.SendBanner();
    };
}

void OfferUpdate(engine::Container& services, int supported_version) {
    // Begins from an empty manager, so that nothing remains of an earlier setup. The last argument
    // is the version the game has: with 100 supported it is merely below the recommended 101, with
    // 101 supported it is too old to go on.
    auto& updates = services.Get<app::force_update::ForceUpdateManager>() = {};
    updates.Initialize({.platforms_data = {{.platform_id = "googleplay",
                                            .application_url = "",
                                            .min_supported_version = supported_version,
                                            .min_recommended_version = 101}},
                        .force_update_description = {.id = "", .localization_text_key = "Update/Forced"},
                        .recommended_update_description = {.id = "", .localization_text_key = "Update/Recommended"}},
                       100);
}

Step UpdateIsOut(int supported_version) {
    return [=](PlayedGame& game) { OfferUpdate(game.Program().services, supported_version); };
}

Step Open(ScenarioType type, window_layer::ScenarioModel model) {
    return [=](PlayedGame& game) { game.Open(type, model); };
}

Step Tap(std::string path) {
    return [=](PlayedGame& game) { game.TapOn(path); };
}

Step ShowBare(window_layer::WindowType type, window_layer::ICustomObject view_model) {
    // The scenario has to be registered under CookieStart beforehand, as ShownWindow does. Its
    // window and view model are set before opening, because OnExecute reads them when it runs.
    return [=](PlayedGame& game) {
        game.Get<BareScenario>().window = type;
        game.Get<BareScenario>().view_model = view_model;
        game.Open(ScenarioType::CookieStart);
    };
}

Step LoadingCover() {
    return [](PlayedGame& game) { game.Get<ILoadingScreenWindowController>().Show(); };
}

Step LoadingFails() {
    // Needs the cover of LoadingCover on the screen, since the view is looked up inside it.
    return [](PlayedGame& game) { game.Find("Cover")->Find<loading::LoadingScreenWindowView>()->ShowError(); };
}

Step Play(int level_index) {
    return [=](PlayedGame& game) { OpenLevel(game, level_index); };
}

Step PlayDailyPuzzle() {
    return [](PlayedGame& game) {
        const auto flow = game.Get<sudoku::campaign::IGameFlowModuleFacade>().CreateGameFlowController(
            StagedLevel::Mode::DailySudoku, "level_014", -1);
        game.Open(ScenarioType::Game, GameWindowScenarioModel{flow});
        // Later steps work on the cells, so this one ends only when the board is there.
        WaitForBoard(game);
    };
}

Step AllBoosters() {
    return [](PlayedGame& game) {
        auto& storage = game.Get<economy::boosters::IBoosterStorageFacade>();
        for (const BoosterType booster : economy::boosters::BoosterUtils::AllBoosterTypes) {
            Unlock(booster)(game);
            // Emptied before adding, so that exactly two remain whatever unlocking or earlier
            // steps gave. The lamp stays at none.
            storage.Reset(booster, {});
            if (booster != BoosterType::MagicLamp) storage.Add(booster, 2, {});
        }
    };
}

Step HalfSolved() {
    // Rounds down: of 9 unsolved cells it solves 4.
    return [](PlayedGame& game) { SolveLevel(game, int(UnsolvedCells(game).size()) / 2); };
}

Step Notes() {
    return [](PlayedGame& game) {
        const auto& board = LevelOnScreen(game).SudokuGameLevelView();
        const int highest = board.GroupSize();
        // Two cells in a row get the same number of notes, so at most twice the group size are
        // used. With numbers up to 9, the fifth cell gets (5 + 1) / 2 = 3 notes: 1, 9 and 8. The
        // eighteenth gets all nine. A board with fewer unsolved cells just ends earlier.
        for (int count = 0; const int index : UnsolvedCells(game)) {
            if (++count > 2 * highest) break;
            auto& cell = *board.Cells()[index];
            cell.SetDraftState(true);
            for (int note = 0; note < (count + 1) / 2; ++note) cell.SetNumber(note == 0 ? 1 : highest + 1 - note);
        }
    };
}

Step Stuck() {
    return [](PlayedGame& game) { EXPECT_TRUE(game.RunUntil([&] { return game.Sees("Stuck/Bubble"); })); };
}

Step LastSeconds() {
    return [](PlayedGame& game) {
        auto& timer = LevelOnScreen(game).TimerController();
        timer.Stop();
        // One of the eleven seconds passes in the run below, which leaves about ten on the clock.
        timer.Start(engine::TimeSpan::Seconds(11));
        game.Run(1);
    };
}

Step Win(int level_index, int stars) {
    return [=](PlayedGame& game) {
        game.Open(ScenarioType::WinLevel, StagedLevel(game, level_index).Win(stars).WinModel());
        game.Run(3);
    };
}

Step WinJustNow() {
    // Stops as soon as the window is seen, without the three seconds that Win allows, and so
    // catches it before its animations are over.
    return Play(1) + [](PlayedGame& game) {
        SolveLevel(game);
        game.RunUntil([&] { return game.Sees("WinLevel"); });
    };
}

Step WinDailyPuzzle() {
    return [](PlayedGame& game) {
        game.Open(ScenarioType::WinLevel, StagedLevel(game, 13, StagedLevel::Mode::DailySudoku).Win().WinModel());
        game.Run(1);
    };
}

Step ConsentPopup(const char* locale, engine::device::Reachability network) {
    // Only the pointer to the locale is kept, so the text must live as long as the step; a literal
    // does.
    return [=](PlayedGame& game) {
        game.Get<ads::personal_data::IPersonalDataConsentManager>().DeleteUserConsent();
        game.Run(1);
        game.Kill();
        // Copied into a string, because setenv may change the memory that getenv points to.
        const std::string usual_locale = std::getenv("LC_ALL");
        setenv("LC_ALL", locale, 1);
        engine::device::SetReachability(network);
        // The popup belongs to the start itself, so the game is only watched from here and run
        // until the popup is seen.
        game.Start(PlayedGame::StartUp::Watch);
        game.RunUntil([&] { return game.Sees("GDPRPopup"); });
        // The environment belongs to the whole process, so later games would otherwise start in
        // this locale too.
        setenv("LC_ALL", usual_locale.c_str(), 1);
    };
}

Step WatchAd() {
    return [](PlayedGame& game) { game.Get<StagedAdvertisement>().Watch(); };
}

Step TimeExpires() {
    return [](PlayedGame& game) {
        // Differs from Lose only in the window it opens; both show a level that is filled to 0.7
        // and out of time.
        game.Open(ScenarioType::TimeExpired,
                  TimerExpiredWindowScenarioModel{StagedLevel(game).Fill(0.7f).RunOutOfTime().level});
    };
}

Step Lose() {
    return [](PlayedGame& game) {
        game.Open(ScenarioType::LoseLevel,
                  LoseLevelWindowScenarioModel{StagedLevel(game).Fill(0.7f).RunOutOfTime().level});
    };
}

Step Pause(bool is_restart_enabled) {
    return [=](PlayedGame& game) {
        game.Open(ScenarioType::SettingsGame,
                  SettingsGameWindowScenarioModel{StagedLevel(game).level, is_restart_enabled});
    };
}

} // namespace screens::steps
