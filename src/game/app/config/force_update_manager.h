/*
 * Holds the update rules read from the config and the manager that answers from them. Initialize
 * picks one platform's record and settles the state; the getters then only read what it stored.
 */
#pragma once

#include "game/app/api/force_update.h"
#include "library/core/serialize/saved_record.h"

namespace app::force_update {

// The limits of one store. The zero defaults demand nothing, since no version code from 0 upwards
// is below them.
struct ForceUpdatePlatformDataModel : core::serialize::SavedRecord<ForceUpdatePlatformDataModel> {
    std::string platform_id, application_url;
    // Version codes. The running version is fine when it equals them.
    std::int32_t min_supported_version = 0, min_recommended_version = 0;

    // These names are the format of the config, and some differ from the fields: application_url
    // is read from "url". Renaming a field is free, renaming a key is not.
    static void Keys(auto& key, auto& model) {
        key("platform_id", model.platform_id);
        key("url", model.application_url);
        key("min_supported_version", model.min_supported_version);
        key("min_recommended_version", model.min_recommended_version);
    }
};

// The config "force_update_config".
struct ForceUpdateDataModel : core::serialize::SavedRecord<ForceUpdateDataModel> {
    std::vector<ForceUpdatePlatformDataModel> platforms_data;
    window_layer::LocalizationTextDataModel force_update_description, recommended_update_description;

    // For a platform that is not listed, a record that demands no version and has no address.
    ForceUpdatePlatformDataModel GetPlatformData(std::string_view platform_id) const;
    static void Keys(auto& key, auto& model) {
        key("platforms", model.platforms_data);
        key("force_description", model.force_update_description);
        key("recommended_description", model.recommended_update_description);
    }
};

// Before Initialize it reports UpToDate and empty descriptions.
class ForceUpdateManager final : public IForceUpdateManager {
public:
    // Only the first call counts.
    void Initialize(ForceUpdateDataModel config, std::int32_t current_version);

    ForceUpdateStates ForceUpdateState() const override { return state_; }
    // Refers to text inside config_, so it must not be used after the manager is gone.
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
    // A copy of the chosen record, empty when the store is not listed; OpenUpdatePage then opens
    // nothing.
    ForceUpdatePlatformDataModel platform_;
    ForceUpdateStates state_ = ForceUpdateStates::UpToDate;
    bool is_initialized_ = false;
};

} // namespace app::force_update
