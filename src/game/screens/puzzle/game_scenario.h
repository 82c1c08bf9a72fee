// The only place where a level is played. It starts the level or takes up the saved one, hands it what the player does,
// stops its clock while anything covers it, and puts the windows of its end over itself.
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
    // Null while another screen is shown.
    const LevelPointer& SudokuGameLevelController() const { return level_; }

    void Pause() override;
    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    using Trigger = game_foundation::custom_events::CustomEventTriggerType;

    void InitActionsStorage() override;

    // --- beginning ---
    engine::Routine OnExecute() override;
    engine::Routine OpenLevel();
    void ListenToLevel();
    void StartOrRestore();
    engine::Routine PlayIntro();
    engine::Routine ExplainOverlap();
    engine::Routine CloseExplanation();
    void RestartLevel();
    engine::Routine PlayIntroAgain();

    // --- pausing ---
    void PauseGame();
    // Not while another scenario lies over this one.
    void ResumeGame();
    void HandlePauseClicked();
    void HandleApplicationFocusChanged(bool has_focus);
    // Neither the window nor the board takes touches.
    void Block(const Holder& holder);
    void Unblock(const Holder& holder);

    // --- boosters ---
    void NewBoosters();
    void ClearBoosters();
    void HandleBoosterButtonClicked(BoosterType type);
    engine::Routine RunBooster(BoosterType type);
    bool TryToPurchaseBooster(BoosterType type);
    void OpenShopWindow(game_foundation::user_data::UserProfileItemType currency);

    // --- ending ---
    engine::Routine WinLevel();
    engine::Routine OfferMoreTime();
    void AfterSettings(const ResumeScenarioModel& model);
    void AfterWin(const ResumeScenarioModel& model);
    void AfterTimeExpired(const ResumeScenarioModel& model);
    void AfterLoss(const ResumeScenarioModel& model);
    void ReturnToMainMenu();
    void Leave(const Exit& exit);

    // --- the bus ---
    void HandleCustomEvent(Trigger type);
    void HandleSelectedCellChanged();
    // What a listener throws is logged: the level goes on.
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

    // --- of one run ---
    std::shared_ptr<sudoku::campaign::IGameFlowController> flow_;
    LevelPointer level_;
    std::shared_ptr<LevelBoosters> boosters_;
    std::shared_ptr<sudoku::level::IGameStatisticsController> statistics_;
    ui_framework::windows::WindowPointer window_;
    // Until the end of an intro. Who comes back to the game meanwhile gets the settings after it.
    bool is_starting_ = false, has_come_back_ = false;
    // From when the explanation of overlapping grids is asked for, which may be long before its window comes.
    bool is_explaining_ = false;
};

} // namespace screens::puzzle
