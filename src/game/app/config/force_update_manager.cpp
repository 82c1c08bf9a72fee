#include "game/app/config/force_update_manager.h"

#include "engine/device/device.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::force_update {

using core::serialize::IDataRepository;
using window_layer::LocalizationTextDataModel;

void ForceUpdatePlatformDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("platform_id", platform_id);
    repository.Put("url", application_url);
    repository.Put("min_supported_version", min_supported_version);
    repository.Put("min_recommended_version", min_recommended_version);
}

bool ForceUpdatePlatformDataModel::DeSerialize(const IDataRepository& repository) {
    platform_id = repository.Get("platform_id", "");
    application_url = repository.Get("url", "");
    min_supported_version = repository.Get("min_supported_version", 0);
    min_recommended_version = repository.Get("min_recommended_version", 0);
    return true;
}

ForceUpdatePlatformDataModel ForceUpdateDataModel::GetPlatformData(std::string_view platform_id) const {
    const auto found = std::ranges::find(platforms_data, platform_id, &ForceUpdatePlatformDataModel::platform_id);
    return found == platforms_data.end() ? ForceUpdatePlatformDataModel() : *found;
}

void ForceUpdateDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("platforms", platforms_data);
    repository.Put("force_description", force_update_description);
    repository.Put("recommended_description", recommended_update_description);
}

bool ForceUpdateDataModel::DeSerialize(const IDataRepository& repository) {
    platforms_data = repository.GetArray<ForceUpdatePlatformDataModel>("platforms");
    force_update_description = repository.Get<LocalizationTextDataModel>("force_description");
    recommended_update_description = repository.Get<LocalizationTextDataModel>("recommended_description");
    return true;
}

void ForceUpdateManager::Initialize(ForceUpdateDataModel config, std::int32_t current_version) {
    if (std::exchange(is_initialized_, true)) return;
    config_ = std::move(config);
    platform_ = config_.GetPlatformData(engine::device::store);
    if (platform_.min_supported_version > current_version)
        state_ = ForceUpdateStates::NeedForceUpdate;
    else if (platform_.min_recommended_version > current_version)
        state_ = ForceUpdateStates::NeedUpdate;
}

void ForceUpdateManager::Show() {
    if (state_ == ForceUpdateStates::NeedUpdate) state_ = ForceUpdateStates::UpToDate;
}

void ForceUpdateManager::OpenUpdatePage() {
    game_foundation::logger::ProjectLogger::Log("[Force Update Manager] Open Url: " + platform_.application_url);
    if (!platform_.application_url.empty()) engine::device::OpenAddress(platform_.application_url);
}

} // namespace app::force_update
