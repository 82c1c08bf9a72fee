#pragma once

#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/campaign_data.h"
#include "tests/game/played_game.h"

namespace app {

// As if the profile had come from a device on which the player is that far.
inline void SetProgress(PlayedGame& game, int level_index, int in_previous_edition) {
    auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
    sudoku::campaign::CampaignGameModeUserDataProvider progress;
    progress.InitWithData({}, level_index, in_previous_edition);
    campaign.Stop();
    campaign.SetMemento(core::serialize::DataRepository::Of(progress));
    campaign.Run();
}

} // namespace app
