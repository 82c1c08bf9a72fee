/*
 * Helps the migration commands decide whether a profile concerns them and swap a feature's data in
 * it. The two questions read the version record, and the second also looks into the campaign's
 * data.
 */
#include "game/app/saving/migrations/migration.h"

#include "game/app/api/saving.h"
#include "game/app/config/version_manager.h"
#include "game/game_foundation/saving/save_utils.h"

namespace app::saving {

using versions::GetVersionCode;
using versions::VersionDataModel;

bool IsFreshMigration(const IDataRepository& profile) {
    return profile.Get<VersionDataModel>(game_foundation::saving::SaveUtils::VersionManagerSaveKey)
               .MigrationVersion() == engine::Version::Parse("0.0.0");
}

bool HasOldCampaign(const IDataRepository& profile) {
    // One installed version from 3.2.24 on is enough to rule out the old form, whatever else the
    // list holds.
    for (const std::string& version :
         profile.Get<VersionDataModel>(game_foundation::saving::SaveUtils::VersionManagerSaveKey)
             .all_installed_versions)
        if (GetVersionCode(version) >= GetVersionCode("3.2.24")) return false;
    // The new form leaves the old list empty, which must not be taken for a campaign without progress.
    const IDataRepository campaign =
        profile.GetNestedRepository(game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey);
    return campaign.GetNestedRepository("completed_levels_dictionary").Keys().empty();
}

void ReplaceMemento(IDataRepository& profile, std::string_view name, const IDataRepository& memento,
                    ChangedKeys& changed_keys) {
    // Removed first, so that no key of the old memento can remain beside the new ones.
    profile.Remove(name);
    profile.Put(name, memento);
    // A set, so a feature that is changed several times is named once.
    changed_keys.emplace(name);
}

} // namespace app::saving
