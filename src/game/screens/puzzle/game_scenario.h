// The puzzle screen, where every level is played. The scenario starts or continues the level, passes the player's
// actions on to it, pauses it while anything covers the screen, and opens the windows at its end.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/screens/api/game_window.h"
#include "game/screens/api/loading.h"
#include "game/screens/puzzle/boosters/level_boosters.h"
#include "game/screens/puzzle/boosters/till.h"
#include "game/screens/puzzle/level.h"
#include "game/screens/puzzle/level_ads.h"
#include "game/screens/puzzle/level_exits.h"
#include "game/sudoku/api/module.h"
#include "game/sudoku/api/statistics.h"
#include "game/tutorial/api/simple_tutorials.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::puzzle {

class GameWindowViewModels;

class GameWindowScenario final : public BaseWindowScenario, public IGameWindow {
public:
    GameWindowScenario(sudoku::ISudokuModuleFacade& sudoku_game, sudoku::campaign::ICampaignGameModeFacade& campaign,
                       sudoku::level::IGameStatisticsModuleFacade& statistics,
                       economy::boosters::IBoostersUnlockModuleFacade& unlocking,
                       tutorial::simple::ITutorialsFacade& tutorials,
                       tutorial::graph::ITutorialGraphVisualController& tutorial_visuals,
                       game_foundation::custom_events::ICustomEventsManager& bus,
                       game_foundation::engine_events::IEngineEventRaiser& engine_events,
                       ILoadingScreenWindowController& loading_screen, GameWindowViewModels& view_models,
                       BoosterTill& till, LevelAds& ads, LevelExits& exits);

    const sudoku::campaign::IGameFlowController* GameFlowController() const override { return flow_.get(); }
    // The level that is being played. Null while another screen is shown.
    const LevelPointer& SudokuGameLevelController() const { return level_; }

    void Pause() override;
    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    using Trigger = game_foundation::custom_events::CustomEventTriggerType;

    void InitActionsStorage() override;

    // --- beginning a level ---
    engine::Routine OnExecute() override;
    engine::Routine OpenLevel();
    void ListenToLevel();
    void StartOrRestore();
    engine::Routine PlayIntro();
    engine::Routine ExplainOverlap();
    engine::Routine CloseExplanation();
    void RestartLevel();
    engine::Routine PlayIntroAgain();

    // --- pausing it ---
    void PauseGame();
    // Leaves the level paused while another scenario covers this one.
    void ResumeGame();
    void HandlePauseClicked();
    void HandleApplicationFocusChanged(bool has_focus);
    void WarnBeforeClosing(bool& stays_open);
    // Keeps touches from the window and from the board, until the same holder is unblocked.
    void Block(const Holder& holder);
    void Unblock(const Holder& holder);

    // --- boosters ---
    void NewBoosters();
    void ClearBoosters();
    void HandleBoosterButtonClicked(BoosterType type);
    engine::Routine RunBooster(BoosterType type);
    bool TryToPurchaseBooster(BoosterType type);
    void OpenShopWindow(game_foundation::user_data::UserProfileItemType currency);

    // --- ending it ---
    engine::Routine WinLevel();
    engine::Routine OfferMoreTime();
    void AfterSettings(const ResumeScenarioModel& model);
    void AfterWin(const ResumeScenarioModel& model);
    void AfterTimeExpired(const ResumeScenarioModel& model);
    void AfterLoss(const ResumeScenarioModel& model);
    void ReturnToMainMenu();
    void Leave(const Exit& exit);

    // --- the event bus ---
    void HandleCustomEvent(Trigger type);
    void HandleSelectedCellChanged();
    // An exception in a listener is logged, so that the level goes on.
    void Throw(Trigger type);
    void ThrowWithStatistics(Trigger type);

    sudoku::ISudokuModuleFacade& sudoku_game_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    sudoku::level::IGameStatisticsModuleFacade& statistics_module_;
    economy::boosters::IBoostersUnlockModuleFacade& unlocking_;
    tutorial::simple::ITutorialsFacade& tutorials_;
    tutorial::graph::ITutorialGraphVisualController& tutorial_visuals_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    game_foundation::engine_events::IEngineEventRaiser& engine_events_;
    ILoadingScreenWindowController& loading_screen_;
    GameWindowViewModels& view_models_;
    BoosterTill& till_;
    LevelAds& ads_;
    LevelExits& exits_;

    // --- the level that is being played; null between two levels ---
    std::shared_ptr<sudoku::campaign::IGameFlowController> flow_;
    LevelPointer level_;
    std::shared_ptr<LevelBoosters> boosters_;
    std::shared_ptr<sudoku::level::IGameStatisticsController> statistics_;
    ui_framework::windows::WindowPointer window_;
    // `is_starting_` is true until the end of the board's intro. A player who returns to the program meanwhile sets
    // `has_come_back_`, and gets the settings window after the intro.
    bool is_starting_ = false, has_come_back_ = false;
    // Whether the player has been told that closing the program ends the daily puzzle.
    bool has_warned_ = false;
    // When the pause window was last opened, in the world's real time.
    float paused_at_ = 0;
    // True from the request for the window that explains overlapping grids, which may open much later, until it has
    // closed.
    bool is_explaining_ = false;
};

} // namespace screens::puzzle
