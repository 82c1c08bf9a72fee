// The config "social_features_config": the leaderboard and the achievements of each platform.
#pragma once

#include "engine/base/text.h"
#include "library/core/serialize/saved_record.h"

namespace social::social_features {

using core::serialize::SavedRecord;

// The kind decides what the target is compared with in AchievementsFactory::CreateAchievement: the
// total score for EarnScore, the number of unlocked boosters for UnlockBoosters. A kind without a
// case there, such as Unknown, gets no tracker.
NAMED_ENUM(AchievementType, std::int32_t, Unknown, EarnScore, CompleteLevelsPerFirstWeek, UnlockBoosters,
           UseMagicEyeBooster, ImproveScore, SolvePuzzles, SolvePuzzlesDayRow)

struct AchievementDataModel : SavedRecord<AchievementDataModel> {
    // Analytics reports the name, while the games service gets the achievement_id.
    std::string name, achievement_id;
    AchievementType achievement_type = AchievementType::Unknown;
    // There are five boosters, and the count of won levels stops one short of the campaign's length.
    int target = 1;

    // The strings are the keys in the config, so they must stay as they are when a member is
    // renamed.
    static void Keys(auto& key, auto& model) {
        key("name", model.name);
        key("achievement_id", model.achievement_id);
        key("achievement_type", model.achievement_type);
        key("target", model.target);
    }
};

// Two entries for one platform are not merged: GetAchievementsPlatformModel never gets to the
// later one.
struct PlatformAchievementsDataModel : SavedRecord<PlatformAchievementsDataModel> {
    std::string platform_name;
    std::vector<AchievementDataModel> achievements;

    static void Keys(auto& key, auto& model) {
        key("platform_name", model.platform_name);
        key("achievements", model.achievements);
    }
};

// Adds a level of nesting: in the whole config the list sits under "achievements", then
// "platform_achievements".
struct AchievementsConfigModel : SavedRecord<AchievementsConfigModel> {
    std::vector<PlatformAchievementsDataModel> platform_achievements;
    static void Keys(auto& key, auto& model) { key("platform_achievements", model.platform_achievements); }
};

struct PlatformLeaderboardModel : SavedRecord<PlatformLeaderboardModel> {
    std::string platform_name, leaderboard_id;

    static void Keys(auto& key, auto& model) {
        key("platform_name", model.platform_name);
        key("leaderboard_id", model.leaderboard_id);
    }
};

// Nested in the same way, under "leaderboards", then "platform_leaderboards".
struct LeaderboardsConfigModel : SavedRecord<LeaderboardsConfigModel> {
    std::vector<PlatformLeaderboardModel> platform_leaderboards;
    static void Keys(auto& key, auto& model) { key("platform_leaderboards", model.platform_leaderboards); }
};

struct SocialFeaturesConfigModel : SavedRecord<SocialFeaturesConfigModel> {
    LeaderboardsConfigModel leaderboards;
    AchievementsConfigModel achievements;

    // The first for the platform, in any letter case; null when there is none.
    const PlatformLeaderboardModel* GetLeaderboardPlatformModel(std::string_view platform) const {
        // The pointer leads into this model's own vector. It is valid while the model lives and
        // the list is unchanged, so it must not be kept from a temporary config.
        return FirstFor(platform, leaderboards.platform_leaderboards);
    }
    const PlatformAchievementsDataModel* GetAchievementsPlatformModel(std::string_view platform) const {
        return FirstFor(platform, achievements.platform_achievements);
    }

    static void Keys(auto& key, auto& model) {
        key("leaderboards", model.leaderboards);
        key("achievements", model.achievements);
    }

private:
    template <class Entry>
    static const Entry* FirstFor(std::string_view platform, const std::vector<Entry>& entries) {
        // With the entries "Android", "iOS" and "android", a search for "ANDROID" returns the
        // first, and one for "Windows" runs to the end.
        for (const Entry& entry : entries)
            if (engine::EqualIgnoringCase(entry.platform_name, platform)) return &entry;
        return nullptr;
    }
};
using SocialFeaturesDataProvider = SocialFeaturesConfigModel;

} // namespace social::social_features
