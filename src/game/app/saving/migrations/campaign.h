// Before version 3.2.24 the campaign was a list of records, and not always a sound one.
#pragma once

#include "game/app/api/server_configs.h"
#include "game/app/saving/migrations/migration.h"
#include "game/game_foundation/random/random.h"
#include "game/sudoku/api/campaign_data.h"
#include "game/sudoku/api/levels.h"

namespace app::saving {

// Leaves a list without gaps in which every level but one is won, with stars, an attempt and a score.
class CampaignFixMigration final : public ISaveMigrationCommand {
public:
    CampaignFixMigration(server_configs::IServerConfigsManager& configs,
                         sudoku::level_data::GameLevelsDataProvider& levels)
        : configs_(configs), levels_(levels) {}
    engine::Task<> Migrate(IDataRepository profile, ChangedKeys& changed_keys) override;

private:
    // For filling in all open cells. None when the level can't be loaded.
    engine::Task<std::optional<int>> TryCalculateScore(std::string level_id);

    server_configs::IServerConfigsManager& configs_;
    sudoku::level_data::GameLevelsDataProvider& levels_;
    game_foundation::random::RandomProvider random_;
};

// Turns the list into the table by index that the campaign reads.
class NewCampaignFacadeSaveFormatMigrationCommand final : public ISaveMigrationCommand {
public:
    engine::Task<> Migrate(IDataRepository profile, ChangedKeys& changed_keys) override;
};

} // namespace app::saving
