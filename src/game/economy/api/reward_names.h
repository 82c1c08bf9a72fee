// How rewards, and the reasons for them, are spelled.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"

namespace economy::rewards {

// For the type and the description of a grant or a change.
struct RewardsMetaConst {
    static constexpr char CommonRewardType[] = "Common";
    static constexpr char CheatMenuRewardType[] = "CheatMenu";
    static constexpr char StoreRewardType[] = "Store";
    static constexpr char LevelAdRewardType[] = "RewardedAd";
    static constexpr char OfflineRevenueRewardType[] = "OfflineRevenue";
    static constexpr char Tutorial[] = "Tutorial";
    static constexpr char LevelStartAdditionalTime[] = "LevelStartAdditionalTime";
    static constexpr char LevelStartAdditionalBooster[] = "LevelStartAdditionalBooster";
    static constexpr char LevelContinueWithAdditionalTimeForAd[] = "LevelContinueWithAdditionalTimeForAd";
    static constexpr char LevelContinueWithAdditionalTimeForGems[] = "LevelContinueWithAdditionalTimeForGems";
    static constexpr char CheatMenuDescription[] = "CheatMenu";
    static constexpr char BoosterUnlockDescription[] = "BoosterUnlocked";
    static constexpr char StartLevelDescription[] = "StartLevelDescription";
    static constexpr char WinLevelDescription[] = "WinLevelDescription";
    static constexpr char RefillEnergyByTimerDescription[] = "RefillEnergyByTimerDescription";
    static constexpr char RefillEnergyByUnlimitedLivesDescription[] = "RefillEnergyByUnlimitedLivesDescription";
    static constexpr char DailySpinDescription[] = "DailySpin";
    static constexpr char LadderedOfferDescription[] = "LadderedOffer";
    static constexpr char DailySudokuDescription[] = "DailySudoku";

    static std::string BuyBoosterDescription(boosters::BoosterType type) {
        return "BuyBooster_" + engine::ToText(type);
    }
    static std::string FreeBoosterDescription(boosters::BoosterType type) {
        return "FreeBooster_" + engine::ToText(type);
    }
    static std::string UseBoosterDescription(boosters::BoosterType type) {
        return "UseBooster_" + engine::ToText(type);
    }
};

struct RewardsDependenciesUtils {
    // "profile.coins"
    static std::string GetRewardName(game_foundation::user_data::UserProfileItemType type);
    // "booster.magiclamp"
    static std::string GetBoosterRewardName(boosters::BoosterType type);
};

// A full id is a tag, a dot and the rest: "profile" and "energy.refill".
struct RewardsNamesHelper {
    static constexpr char AdvertisementRewardTag[] = "Advertisement";
    static constexpr char ChestRewardTag[] = "chest";
    static constexpr char EquipmentRewardTag[] = "equipment";

    // With the dot even when the tag is empty.
    static std::string CombineRewardType(std::string_view tag, std::string_view id);
    // Without a dot there is no tag.
    static std::string GetRewardTagFromRewardType(std::string_view full_id);
    static std::string RemoveTagFromReward(std::string_view full_id);
    static std::string GetChestRewardType(std::string_view chest_id);

    // Equipment, which nothing grants yet: "equipment.sword.rare", any of a rarity "equipment.rare", and without the
    // tag "sword.rare". The rarities 0 to 3 are common, rare, epic and legendary.
    static std::string GetEquipmentRarityString(int rarity);
    static std::string GetEquipmentRewardType(std::string_view equipment_id, int rarity);
    static std::string GetEquipmentRarityRewardType(int rarity);
    static bool IsEquipmentTag(std::string_view tag) { return tag == EquipmentRewardTag; }
    // From its name or its digit.
    static std::optional<int> TryGetEquipmentRarityNumber(std::string_view rarity);
    static std::optional<std::string> TryGetEquipmentIdFromReward(std::string_view reward);
    static std::optional<int> TtyGetEquipmentRarityNumberFromReward(std::string_view reward);
    static std::string GetEquipmentIdWithoutRarity(std::string_view reward);
    // Both are equipment of one rarity and, where both name a piece, the same piece.
    static bool IsEquipmentRewardsFullIdMatches(std::string_view first, std::string_view second);
};

} // namespace economy::rewards
