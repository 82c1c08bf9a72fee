// Decides which screen follows a level. Until the main menu is unlocked, the player goes from one level to the next.
#pragma once

#include "game/app/api/start_flow.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/api/scenario_type.h"
#include "library/ui_framework/navigation/scenario_data.h"

namespace screens::puzzle {

struct Exit {
    window_layer::ScenarioType scenario;
    ui_framework::navigation::ScenarioModel model;
};

enum class NextLevel { No, Yes };

class LevelExits {
public:
    LevelExits(app::start_flow::IStartFlowModuleFacade& start_flow, sudoku::campaign::ICampaignGameModeFacade& campaign,
               sudoku::campaign::IGameFlowModuleFacade& flows)
        : start_flow_(start_flow), campaign_(campaign), flows_(flows) {}

    Exit AfterGivingUp() const;
    Exit After(const sudoku::campaign::IGameFlowController& flow, NextLevel next) const;

private:
    app::start_flow::IStartFlowModuleFacade& start_flow_;
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    sudoku::campaign::IGameFlowModuleFacade& flows_;
};

} // namespace screens::puzzle
