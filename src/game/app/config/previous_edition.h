// What the game's previous edition has left on the device.
#pragma once

#include <filesystem>

#include "engine/files/preferences.h"
#include "game/app/api/migration.h"
#include "game/app/api/project_config.h"
#include "game/game_foundation/custom_events/custom_events.h"

namespace app::migration {

class CocosMigrationManager final : public ICocosMigrationManager {
public:
    explicit CocosMigrationManager(project_config::IProjectConfig& config) : config_(config) {}

    std::filesystem::path old_database = "/data/data/com.plumtile.numbergrove/databases/jsb.sqlite";
    // Looks for the ids in it as in any text. Throws `StateError` when it is there and can't be read.
    void Init();

    std::string PtUid() const override { return pt_uid_; }
    std::string FbUid() const override { return fb_uid_; }
    std::string DebugId() const override { return config_.MigrationDebugId(); }

private:
    project_config::IProjectConfig& config_;
    std::string pt_uid_, fb_uid_;
};

// Tells the statistics who the player was, once for each device.
void SendPtIdEvent(ICocosMigrationManager& ids, game_foundation::custom_events::ICustomEventsManager& bus,
                   engine::files::Preferences& preferences);

} // namespace app::migration
