#include "game/app/saving/profile_resolver.h"

#include "game/app/api/saving.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/sudoku/api/campaign_data.h"

namespace app::saving {

profile::ResolveResult ResolveProfiles(const profile::ResolveProfileData& candidates) {
    profile::ResolveResult best{.type = profile::ProfileType::Local, .merged = engine::Dictionary()};
    int best_count = 0;
    for (const auto& [type, document] : candidates.AllData()) {
        if (!document.Has(game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey)) continue;
        const core::serialize::DataRepository repository(std::make_shared<engine::Dictionary>(document));
        const int count = repository
                              .Get<sudoku::campaign::CampaignGameModeUserDataProvider>(
                                  game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey)
                              .CompletedLevelsCount();
        if (count < best_count) continue;
        best_count = count;
        best.type = type;
        best.merged = document;
    }
    return best;
}

} // namespace app::saving
