#include "game/app/saving/profile_resolver.h"

#include "engine/base/numbers.h"
#include "game/app/saving/mending.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/shop/api/payments.h"
#include "game/sudoku/api/campaign_data.h"
#include "library/core/serialize/change_type.h"
#include "library/profile/operations/profile_utils.h"

namespace app::saving {
namespace {

using engine::Dictionary;
using engine::Value;
using profile::ProfileType;
using Progress = sudoku::campaign::CampaignGameModeUserDataProvider;
using Levels = Progress::Levels;

constexpr const char* campaign_key = game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey;
constexpr const char* count_key = "completed_levels_count";

// -1 when the number is missing or makes no sense.
int CountIn(const Value& campaign) {
    const Value stored = campaign.Member(count_key);
    const auto count = stored.IsInteger() || stored.IsText() ? core::serialize::ChangeType<int>(stored) : std::nullopt;
    return std::max(count.value_or(-1), -1);
}

// Without records that are damaged.
Levels LevelsIn(const Value& campaign) {
    const Value saved = campaign.Member("completed_levels_dictionary");
    Levels levels;
    if (!saved.IsDictionary()) return levels;
    for (const auto& [key, record] : saved.As<Dictionary>()) {
        const auto index = engine::ParseNumber<int>(key);
        const auto is_completed = core::serialize::ChangeType<bool>(record.Member("is_completed"));
        if (index && is_completed) levels[*index] = {.level_index = *index, .is_completed = *is_completed};
    }
    return levels;
}

// One wrong number must not decide which profile is kept: the levels tell how far the player is, too. False when it was
// right.
bool MendCount(Value campaign) {
    const Levels levels = LevelsIn(campaign);
    if (levels.empty()) return false;
    const int saved = CountIn(campaign), count = Progress::SoundCompletedLevelsCount(levels, saved);
    if (saved == count) return false;
    campaign.Entries()[count_key] = count;
    return true;
}

// Whether the winner had to be changed for it.
bool KeepPayments(const profile::ResolveProfileData& candidates, ProfileType winner, Dictionary& kept) {
    using enum profile::ValidationProblemType;
    const profile::DocumentOwners& owners = candidates.GetOwners();
    const bool is_local_kept = winner == ProfileType::Local;
    const bool is_first_meeting =
        candidates.GetTypeProblem() == OnAuthorization || candidates.GetTypeProblem() == OnFirstLoad;
    return shop::KeepPayments(candidates.GetData(is_local_kept ? ProfileType::Server : ProfileType::Local), kept,
                              {.player = owners.server,
                               .other_player = !is_local_kept && owners.AreTwoPlayers() ? owners.local : "",
                               .are_carried_over = is_local_kept || is_first_meeting});
}

} // namespace

profile::ResolveResult ResolveProfiles(const profile::ResolveProfileData& candidates) {
    profile::ResolveResult best{.type = ProfileType::Local,
                                .merged = profile::utils::CopyOf(candidates.GetData(ProfileType::Local)).Entries()};
    ProfileType winner = ProfileType::Local;
    int best_count = 0;
    for (const auto& [type, candidate] : candidates.AllData()) {
        if (!candidate.Has(campaign_key)) continue;
        Value document = profile::utils::CopyOf(candidate);
        bool is_mended = MendCount(document.Member(campaign_key));
        const int count = std::max(CountIn(document.Member(campaign_key)), 0);
        if (count < best_count) continue;
        if (type == ProfileType::Server)
            is_mended |= MendProfile(document.Entries(), candidates.GetData(ProfileType::Local));
        if (is_mended) {
            game_foundation::logger::ProjectLogger::LogError("Wrong values are mended in the profile of type " +
                                                             engine::ToText(type) + ", which is put aside");
            PutAside(engine::ToText(type) + "Profile", candidate);
        }
        best_count = count;
        winner = type;
        best.type = is_mended ? ProfileType::Merge : type;
        best.merged = document.Entries();
    }
    if (KeepPayments(candidates, winner, *best.merged)) best.type = ProfileType::Merge;
    return best;
}

} // namespace app::saving
