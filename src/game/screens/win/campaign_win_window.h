// The window after a won level of the campaign: stars, points, and a button for the next level.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/app/api/start_flow.h"
#include "game/screens/api/level_end.h"
#include "game/screens/win/arriving_stars.h"
#include "game/screens/win/level_result_view.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::win {

struct CampaignWinLevelScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
    int level_index = 0;
};

struct WinLevelWindowViewModel : LevelResultViewModel {
    int level_index = 0;
};

class CampaignWinLevelWindowScenario final : public BaseWindowScenario {
public:
    explicit CampaignWinLevelWindowScenario(app::start_flow::IStartFlowModuleFacade& start_flow)
        : BaseWindowScenario(ScenarioType::CampaignWinLevel), start_flow_(start_flow) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return WinLevelResultModel{}; }

    app::start_flow::IStartFlowModuleFacade& start_flow_;
};

class WinLevelWindowView final : public LevelResultView<WinLevelWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<LevelResultView>();
        type.Field("title", &WinLevelWindowView::title_);
        type.Field("stars", &WinLevelWindowView::stars_);
    }

private:
    void OnStartActive() override;
    void OnStopActive() override { stars_->Hide(); }

    Ref<engine::texts::LocalizedText> title_;
    Ref<ArrivingStars> stars_;
};

} // namespace screens::win
