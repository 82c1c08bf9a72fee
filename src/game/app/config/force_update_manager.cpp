/*
 * Compares the running version with the limits for this device's store and keeps the resulting
 * state, which the update window reads and Show can lower.
 */
#include "game/app/config/force_update_manager.h"

#include "engine/device/device.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::force_update {

ForceUpdatePlatformDataModel ForceUpdateDataModel::GetPlatformData(std::string_view platform_id) const {
    // The first record wins if a platform is listed twice. The result is a copy.
    const auto found = std::ranges::find(platforms_data, platform_id, &ForceUpdatePlatformDataModel::platform_id);
    return found == platforms_data.end() ? ForceUpdatePlatformDataModel() : *found;
}

void ForceUpdateManager::Initialize(ForceUpdateDataModel config, std::int32_t current_version) {
    if (std::exchange(is_initialized_, true)) return;
    config_ = std::move(config);
    platform_ = config_.GetPlatformData(engine::device::store);
    // The forced limit is tested first, so it wins when both are missed. With limits 3022000 and
    // 3022400, version 3021900 must update, 3022300 is only advised to, and 3022400 is up to date.
    if (platform_.min_supported_version > current_version)
        state_ = ForceUpdateStates::NeedForceUpdate;
    else if (platform_.min_recommended_version > current_version)
        state_ = ForceUpdateStates::NeedUpdate;
}

void ForceUpdateManager::Show() {
    // A recommendation is dropped once shown, while a forced update stays in force.
    if (state_ == ForceUpdateStates::NeedUpdate) state_ = ForceUpdateStates::UpToDate;
}

void ForceUpdateManager::OpenUpdatePage() {
    game_foundation::logger::ProjectLogger::Log("[Force Update Manager] Open Url: " + platform_.application_url);
    if (!platform_.application_url.empty()) engine::device::OpenAddress(platform_.application_url);
}

} // namespace app::force_update
