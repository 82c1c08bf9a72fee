/*
 * Registers the campaign's services in the container and adds the command that prepares the
 * campaign to the startup sequence.
 */
#include "game/sudoku/campaign/room.h"

#include "game/app/api/startup.h"
#include "game/sudoku/api/game_progress.h"
#include "game/sudoku/campaign/campaign.h"
#include "game/sudoku/campaign/game_modes.h"

namespace sudoku::campaign {

void RegisterServices(engine::Container& services) {
    services.Add<CampaignGameModeUserDataProvider>();
    // GameModesModuleFacade takes a list of IGameModeFacade and GameFlowModuleFacade an
    // ICampaignGameModeFacade, so the campaign is registered as both.
    services.Add<CampaignGameModeFacade>()
        .As<ICampaignGameModeFacade>()
        .As<IGameModeFacade>()
        .As<core::serialize::IMementoController>();
    services.Add<GameModesModuleFacade>().As<IGameModesModuleFacade>();
    services.Add<GameFlowModuleFacade>().As<IGameFlowModuleFacade>();

    app::startup::AddEntry<CampaignGameModeInitCommand>(services, app::startup::Entry::CampaignGameModeInit);
}

} // namespace sudoku::campaign
