// The steps that bring a game to show a window. `a + b` is one after the other.
#pragma once

#include "engine/device/device.h"
#include "game/economy/api/boosters.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "tests/game/played_game.h"

namespace screens::steps {

using economy::boosters::BoosterType;
using window_layer::ScenarioType;

struct Step : std::function<void(PlayedGame&)> {
    using function::function;
};
Step operator+(Step first, Step second);

// --- the player's situation ---
Step JustStarted();
Step CloseAndStartAgain();
// The one before it has two stars.
Step AtLevel(int level_index);
Step Unlock(BoosterType booster);
Step AdsReady();
Step LoggedIn();
Step FriendsHaveWritten();
Step NetworkAnswers(bool is_login_accepted, float seconds = 0);
// Those that the player's level allows.
Step DailyFeatures();
Step DailyPuzzleUsed();
// The free turn of the wheel, and then those for advertisements.
Step SpinsUsed(int count);
// One that is installed, and one whose banner has not come.
Step OtherGames();
// Up to this version the game must be updated; it has 100, and 101 is out.
void OfferUpdate(engine::Container& services, int supported_version);
Step UpdateIsOut(int supported_version);

// --- opening ---
Step Open(ScenarioType type, window_layer::ScenarioModel model = nullptr);
Step Tap(std::string path);
Step WheelStops();
// A window without its scenario.
Step ShowBare(window_layer::WindowType type, window_layer::ICustomObject view_model);
Step LoadingCover();
// On that cover.
Step LoadingFails();
// At a start in this locale, in the backend's words for it; without a network in the built-in ones.
Step ConsentPopup(const char* locale, engine::device::Reachability network);

// --- the puzzle screen ---
Step Play(int level_index);
Step PlayDailyPuzzle();
// Two of each, but of the lamp, which shows its price.
Step AllBoosters();
Step HalfSolved();
// From one to as many as there are numbers, beginning with the lowest and the highest.
Step Notes();
Step Stuck();
Step LastSeconds();

// --- over a level ---
Step Win(int level_index, int stars);
Step WinJustNow();
Step WinDailyPuzzle();
Step WatchAd();
Step TimeExpires();
Step Lose();
Step Pause(bool is_restart_enabled);

// For `ShowBare`.
struct BareScenario final : window_layer::BaseWindowScenario {
    BareScenario() : BaseWindowScenario(ScenarioType::CookieStart) {}
    engine::Routine OnExecute() override { co_await AddWindow(engine::ToText(window), view_model); }

    window_layer::WindowType window{};
    window_layer::ICustomObject view_model;
};

} // namespace screens::steps
