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
        const auto number = [&](const char* name) {
            return core::serialize::ChangeType<int>(record.Member(name)).value_or(-1);
        };
        if (index && is_completed)
            levels[*index] = {.level_index = *index,
                              .is_completed = *is_completed,
                              .stars_count = number("stars_count"),
                              .score = number("score"),
                              .time_spent = number("time_spent")};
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

// One of the two profiles, in a copy that may be mended.
struct Contender {
    Contender(const profile::ResolveProfileData& candidates, ProfileType type)
        : type(type), document(profile::utils::CopyOf(candidates.GetData(type))) {
        const Value campaign = document.Member(campaign_key);
        if (!document.As<Dictionary>().Has(campaign_key)) return;
        is_mended = MendCount(campaign);
        levels = std::max(CountIn(campaign), 0);
    }

    ProfileType type;
    Value document;
    bool is_mended = false;
    // -1 without a campaign.
    int levels = -1;
};

// What the player has earned, under names of our own. Numbers that make no sense are left out.
using Earnings = std::map<std::string, int>;
constexpr const char* gems = "gems";

Earnings EarningsIn(const Value& profile) {
    using game_foundation::saving::SaveUtils;
    Earnings earnings;
    const auto add = [&](const std::string& name, const Value& saved) {
        const auto number = core::serialize::ChangeType<int>(saved);
        if (number >= 0) earnings[name] = *number;
    };
    const Value wallet = profile.Member(SaveUtils::UserProfileStorageSaveKey);
    add("coins", wallet.Member("gold"));
    add(gems, wallet.Member("cash"));
    const Value boosters = profile.Member(SaveUtils::BoosterStorageModuleSaveKey);
    if (boosters.IsDictionary())
        for (const auto& [type, count] : boosters.As<Dictionary>()) add("booster " + type, count);
    for (const auto& [index, level] : LevelsIn(profile.Member(campaign_key))) {
        const std::string name = "level " + engine::ToText(index);
        add(name + " stars", level.stars_count);
        add(name + " score", level.score);
        add(name + " time", level.time_spent);
    }
    return earnings;
}

bool HasChanged(const Earnings& earnings, const Earnings& before) {
    return std::ranges::any_of(earnings, [&](const auto& entry) {
        const auto known = before.find(entry.first);
        return entry.second != (known == before.end() ? 0 : known->second);
    });
}

// Whether the document lacks what the known copy has, at any depth. Only from lists may anything rightly vanish.
bool HasGap(const Value& document, const Value& known) {
    if (!document.IsDictionary() || !known.IsDictionary()) return false;
    return std::ranges::any_of(known.As<Dictionary>(), [&](const auto& entry) {
        const Value* const member = document.As<Dictionary>().Find(entry.first);
        return !member || HasGap(*member, entry.second);
    });
}

bool HasGap(const Earnings& earnings, const Earnings& known) {
    return std::ranges::any_of(known, [&](const auto& entry) { return !earnings.contains(entry.first); });
}

// Whether the player has earned something on this device since it last heard of the server, and on no other. Where he
// has earned nothing at all, a profile that lacks something is damaged, and this device's is not.
bool HasOnlyThisDeviceEarned(const profile::ResolveProfileData& candidates) {
    const Dictionary server = candidates.GetData(ProfileType::Server);
    const Earnings here = EarningsIn(candidates.GetData(ProfileType::Local)), elsewhere = EarningsIn(server);
    // Gems that were bought elsewhere come along as payments.
    Earnings without_gems = elsewhere;
    without_gems.erase(gems);
    const std::vector<Dictionary>& copies = candidates.GetKnownCopies();
    // What only one of them has came or went with a write that may not have reached the server.
    const bool has_gap = std::ranges::all_of(
        copies, [&](const Dictionary& copy) { return HasGap(server, copy) || HasGap(elsewhere, EarningsIn(copy)); });
    return std::ranges::any_of(copies, [&](const Dictionary& copy) {
        const Earnings known = EarningsIn(copy);
        if (HasChanged(here, known)) return !HasChanged(without_gems, known);
        return has_gap && !HasChanged(elsewhere, known);
    });
}

bool IsServerKept(const Contender& local, const Contender& server, const profile::ResolveProfileData& candidates) {
    if (candidates.GetOwners().AreTwoPlayers()) return true;
    if (server.levels != local.levels || server.levels < 0) return server.levels > local.levels;
    return candidates.GetTypeProblem() == profile::ValidationProblemType::OnServerChange ||
           !HasOnlyThisDeviceEarned(candidates);
}

// The features that only the profile which is replaced has saved. Left there, they would count as the other player's
// progress, such as the coins of somebody who has never had any. Features of later versions are not ours to remove, and
// the shop has to know all payments that were ever granted.
std::vector<std::string> FeaturesToDrop(const Dictionary& kept, const Dictionary& replaced) {
    using game_foundation::saving::SaveUtils;
    std::vector<std::string> features;
    for (const std::string_view name : SaveUtils::saved_features)
        if (name != SaveUtils::StoreFacadeSaveKey && replaced.Has(name) && !kept.Has(name)) features.emplace_back(name);
    return features;
}

// Whether the winner had to be changed for it.
bool KeepPayments(const profile::ResolveProfileData& candidates, const std::string& device, ProfileType winner,
                  Dictionary& kept) {
    using enum profile::ValidationProblemType;
    const profile::DocumentOwners& owners = candidates.GetOwners();
    const bool is_local_kept = winner == ProfileType::Local;
    const bool is_first_meeting =
        candidates.GetTypeProblem() == OnAuthorization || candidates.GetTypeProblem() == OnFirstLoad;
    return shop::KeepPayments(candidates.GetData(is_local_kept ? ProfileType::Server : ProfileType::Local), kept,
                              {.player = owners.server,
                               .other_player = !is_local_kept && owners.AreTwoPlayers() ? owners.local : "",
                               .are_carried_over = is_local_kept || is_first_meeting,
                               .device = is_local_kept ? "" : device});
}

} // namespace

profile::ResolveResult ResolveProfiles(const profile::ResolveProfileData& candidates, const std::string& device) {
    Contender local(candidates, ProfileType::Local), server(candidates, ProfileType::Server);
    Contender& winner = IsServerKept(local, server, candidates) ? server : local;
    Dictionary& document = winner.document.Entries();
    // Another player's values must not take the place of wrong ones: the save manager mends those without them.
    if (&winner == &server && !candidates.GetOwners().AreTwoPlayers())
        winner.is_mended |= MendProfile(document, candidates.GetData(ProfileType::Local));
    if (winner.is_mended) {
        const std::string type = engine::ToText(winner.type);
        game_foundation::logger::ProjectLogger::LogError("Wrong values are mended in the profile of type " + type +
                                                         ", which is put aside");
        PutAside(type + "Profile", candidates.GetData(winner.type));
    }
    const bool is_changed = KeepPayments(candidates, device, winner.type, document) || winner.is_mended;
    return {.type = is_changed ? ProfileType::Merge : winner.type,
            .merged = document,
            .dropped_keys = FeaturesToDrop(document, candidates.GetData(ProfileType::Server))};
}

profile::ResolveResult ProfileResolver::Resolve(const Candidates& candidates) {
    return ResolveProfiles(candidates, shop::IdOfThisDevice(preferences_));
}

} // namespace app::saving
