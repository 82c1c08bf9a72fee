// The window after a won level of the campaign: stars, points, and a button for the next level, or after the last one
// for the map.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/app/api/start_flow.h"
#include "game/screens/api/level_end.h"
#include "game/screens/win/arriving_stars.h"
#include "game/screens/win/level_result_view.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::win {

// Handed over by WinLevelScenario. The controller must already hold a result, because OnExecute
// takes it with `value()`.
struct CampaignWinLevelScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
    int level_index = 0;
};

// Adds to the shared points what this window needs for its title and for the choice between its
// two buttons.
struct WinLevelWindowViewModel : LevelResultViewModel {
    int level_index = 0;
    // Decides which of `next_` and `end_` is active; the view sets both every time it starts, so
    // neither keeps its state from an earlier level.
    bool is_last_level = false;
};

class CampaignWinLevelWindowScenario final : public BaseWindowScenario {
public:
    CampaignWinLevelWindowScenario(app::start_flow::IStartFlowModuleFacade& start_flow,
                                   sudoku::campaign::ICampaignGameModeFacade& campaign)
        : BaseWindowScenario(ScenarioType::CampaignWinLevel), start_flow_(start_flow), campaign_(campaign) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // Also the answer of the button that leads to no next level: only WinLevelNextButtonClicked
    // sets `play_next_level` explicitly.
    ScenarioResult ClosedResult() const override { return WinLevelResultModel{}; }

    app::start_flow::IStartFlowModuleFacade& start_flow_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
};

class WinLevelWindowView final : public LevelResultView<WinLevelWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<LevelResultView>();
        type.Field("title", &WinLevelWindowView::title_);
        type.Field("stars", &WinLevelWindowView::stars_);
        type.Field("next", &WinLevelWindowView::next_);
        type.Field("end", &WinLevelWindowView::end_);
    }

private:
    // Calls the base version first, which fills in the points and the close button; leaving that
    // call out would leave them unset.
    void OnStartActive() override;
    // Stops the stars that are still to come, so that the routine does not go on after the window
    // has stopped being active.
    void OnStopActive() override { stars_->Hide(); }

    Ref<engine::texts::LocalizedText> title_;
    Ref<ArrivingStars> stars_;
    // One of the two is shown.
    Ref<SceneObject> next_, end_;
};

} // namespace screens::win
