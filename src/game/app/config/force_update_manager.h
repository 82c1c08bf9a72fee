#pragma once

#include "game/app/api/force_update.h"

namespace app::force_update {

struct ForceUpdatePlatformDataModel {
    std::string platform_id, application_url;
    // Version codes. The number itself is good enough.
    std::int32_t min_supported_version = 0, min_recommended_version = 0;

    bool DeSerialize(const core::serialize::IDataRepository& repository);
    void Serialize(core::serialize::IDataRepository& repository) const;
};

// The config "force_update_config".
struct ForceUpdateDataModel {
    std::vector<ForceUpdatePlatformDataModel> platforms_data;
    window_layer::LocalizationTextDataModel force_update_description, recommended_update_description;

    // One that demands nothing and has no address, when the platform is not listed.
    ForceUpdatePlatformDataModel GetPlatformData(std::string_view platform_id) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
    void Serialize(core::serialize::IDataRepository& repository) const;
};

class ForceUpdateManager final : public IForceUpdateManager {
public:
    // Only the first call counts.
    void Initialize(ForceUpdateDataModel config, std::int32_t current_version);

    ForceUpdateStates ForceUpdateState() const override { return state_; }
    const window_layer::LocalizationTextDataModel& ForceUpdateDescription() const override {
        return config_.force_update_description;
    }
    const window_layer::LocalizationTextDataModel& RecommendedUpdateDescription() const override {
        return config_.recommended_update_description;
    }
    void Show() override;
    void OpenUpdatePage() override;

private:
    ForceUpdateDataModel config_;
    ForceUpdatePlatformDataModel platform_;
    ForceUpdateStates state_ = ForceUpdateStates::UpToDate;
    bool is_initialized_ = false;
};

} // namespace app::force_update
