#include "game/app/saving/profile_resolver.h"

#include "game/app/saving/mending.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/change_type.h"
#include "library/profile/operations/profile_utils.h"

namespace app::saving {
namespace {

using engine::Dictionary;
using engine::Value;
using profile::ProfileType;

constexpr const char* campaign_key = game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey;
constexpr const char* count_key = "completed_levels_count";

// Null when there is none.
Value MemberOf(const Value& value, std::string_view key) {
    const Value* const member = value.IsDictionary() ? value.As<Dictionary>().Find(key) : nullptr;
    return member ? *member : Value();
}

// None when the number is missing or makes no sense.
std::optional<int> CountIn(const Value& campaign) {
    const Value stored = MemberOf(campaign, count_key);
    const auto count = stored.IsInteger() || stored.IsText() ? core::serialize::ChangeType<int>(stored) : std::nullopt;
    return count >= 0 ? count : std::nullopt;
}

// One wrong number must not make a veteran lose against a beginner: his levels tell it too. False when it was right.
bool MendCount(Value campaign) {
    const Value levels = MemberOf(campaign, "completed_levels_dictionary");
    if (!levels.IsDictionary()) return false;
    int count = 0;
    for (const auto& [index, level] : levels.As<Dictionary>()) count += MemberOf(level, "is_completed") == true;
    if (CountIn(campaign) >= count) return false;
    campaign.Entries()[count_key] = count;
    return true;
}

} // namespace

profile::ResolveResult ResolveProfiles(const profile::ResolveProfileData& candidates) {
    profile::ResolveResult best{.type = ProfileType::Local, .merged = Dictionary()};
    int best_count = 0;
    for (const auto& [type, candidate] : candidates.AllData()) {
        if (!candidate.Has(campaign_key)) continue;
        Value document = profile::utils::CopyOf(candidate);
        bool is_mended = MendCount(MemberOf(document, campaign_key));
        const int count = CountIn(MemberOf(document, campaign_key)).value_or(0);
        if (count < best_count) continue;
        if (type == ProfileType::Server)
            is_mended |= MendProfile(document.Entries(), candidates.GetData(ProfileType::Local));
        if (is_mended)
            game_foundation::logger::ProjectLogger::LogError("Wrong values are mended in the profile of type " +
                                                             engine::ToText(type));
        best_count = count;
        best.type = is_mended ? ProfileType::Merge : type;
        best.merged = document.Entries();
    }
    return best;
}

} // namespace app::saving
