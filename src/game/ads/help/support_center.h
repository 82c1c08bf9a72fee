// Opens the help desk's questions and answers, and files a report with every tap: whoever answers the player later
// finds the logs of that moment.
#pragma once

#include "engine/data/type.h"
#include "engine/outside/help_desk.h"
#include "engine/scene/world.h"
#include "game/ads/api/support_center.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/versions.h"

namespace ads::help {

// The game's account with the help desk, for one store.
struct SupportCenterPlatformDataModel {
    std::string platform_id, app_id, domain;

    static void Describe(auto& type) {
        type.Field("platform_id", &SupportCenterPlatformDataModel::platform_id);
        type.Field("app_id", &SupportCenterPlatformDataModel::app_id);
        type.Field("domain", &SupportCenterPlatformDataModel::domain);
    }
};

struct SupportCenterDataProvider final : engine::Asset {
    std::vector<SupportCenterPlatformDataModel> platforms;

    // Null for a platform that is not listed.
    const SupportCenterPlatformDataModel* GetPlatformDataModel(std::string_view platform_id) const;
    static void Describe(auto& type) { type.Field("platforms", &SupportCenterDataProvider::platforms); }
};

class SupportCenterManager final : public support_center::ISupportCenterManager {
public:
    SupportCenterManager(SupportCenterDataProvider& data, app::library_modules::IMasterModuleController& registry,
                         app::versions::IVersionManager& versions, app::library_modules::IIdsManager& ids,
                         engine::outside::IHelpDeskSdk& sdk, engine::scene::World& world)
        : data_(data), registry_(registry), versions_(versions), ids_(ids), sdk_(sdk), world_(world) {}

    // A failure is logged, and leaves the help desk closed for this run.
    void Initialize();
    void ShowConversation() override;

private:
    engine::Dictionary Metadata() const;
    void FileReport(const engine::Dictionary& metadata) const;

    const SupportCenterDataProvider& data_;
    app::library_modules::IMasterModuleController& registry_;
    app::versions::IVersionManager& versions_;
    app::library_modules::IIdsManager& ids_;
    engine::outside::IHelpDeskSdk& sdk_;
    engine::scene::World& world_;

    const engine::Dictionary config_{{"enableInAppNotification", true}};
    // Null until the help desk is installed.
    engine::outside::IHelpDesk* help_desk_ = nullptr;
    bool is_logged_in_ = false;
};

} // namespace ads::help
