// The whole game as `main` starts it, on invented time and in a folder of its own. Every test that plays uses it.
//
//     PlayedGame game;
//     game.TapOn("StartGame/Play");
//     EXPECT_EQ(game.TextOf("Game/Title"), "Level 1");
//     game.Kill();
//     game.Start();
#pragma once

#include "engine/application/playtest.h"
#include "engine/base/log.h"
#include "game/window_layer/api/scenario_type.h"
#include "library/ui_framework/navigation/scenario_data.h"

// Fails the test when it ends with errors or exceptions in the log that nobody expected.
class WatchedLog {
public:
    ~WatchedLog();

    // At least one line with this text must come, and all that hold it are in order.
    void ExpectError(std::string text) { expected_.push_back(std::move(text)); }
    engine::LogCapture log;

private:
    std::vector<std::string> expected_;
};

class PlayedGame : public WatchedLog, public engine::application::Playtest {
public:
    // At every start `prepare` has its turn between assembling and launching: to be another phone, or to put a service
    // in the place of another.
    // Each start runs until its last entry is done, unless the test wants to watch it.
    enum class StartUp { RunThrough, Watch };
    explicit PlayedGame(Begin prepare = {}, StartUp start_up = StartUp::RunThrough);
    void Start(StartUp start_up = StartUp::RunThrough);
    bool HasStarted();
    // Fails the test when the start does not end.
    void FinishStartUp();

    // --- windows ---
    // For tests of what lies behind it.
    void CloseStartWindow();
    // Starts a scenario as another one would, and waits for its window. The start window goes first. The main menu may
    // open a popup at once, which `SkipPresent` (customer.h) prevents, and places its buttons a frame later: run on
    // before you tap one.
    void Open(window_layer::ScenarioType type, ui_framework::navigation::ScenarioModel model = nullptr);
    // What the last one opened in this way has left, once its window has gone. Null while it runs, or for another type.
    template <class T>
    const T* ResultOf() {
        return LastResult().As<T>();
    }
    // The token of the topmost one, once nothing comes or goes; empty when there is none.
    std::string TopWindow();
    // The same of the scenarios.
    std::string TopScenario();
    // Until no window loads, comes or goes.
    void Settle();
    // These wait for that first, as a player does, and for a price that sleeps.
    void TapOn(std::string_view path);
    void PressBack();

    // Into `build/pictures/NAME.png`.
    void SavePicture(const std::string& name);

private:
    const ui_framework::navigation::ScenarioResult& LastResult();
};
