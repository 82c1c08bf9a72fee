// How rewards, and the reasons for them, are spelled.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"

namespace economy::rewards {

// Texts for `ProcessRewardMetaModel::type` and `::description`, and for the descriptions of other changes.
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

// The full id of a reward is its tag, a dot and its id: "profile.energy.refill" has the tag "profile" and the id
// "energy.refill".
struct RewardsNamesHelper {
    static constexpr char AdvertisementRewardTag[] = "Advertisement";
    static constexpr char ChestRewardTag[] = "chest";
    static constexpr char EquipmentRewardTag[] = "equipment";

    // Writes the dot even when the tag is empty.
    static std::string CombineRewardType(std::string_view tag, std::string_view id);
    // A text without a dot is an id without a tag.
    static std::string GetRewardTagFromRewardType(std::string_view full_id);
    static std::string RemoveTagFromReward(std::string_view full_id);
    static std::string GetChestRewardType(std::string_view chest_id);

    // Equipment, which nothing in this game grants. One piece is "equipment.sword.rare", or "sword.rare" without the
    // tag; any piece of a rarity is "equipment.rare". The rarities 0 to 3 are common, rare, epic and legendary.
    static std::string GetEquipmentRarityString(int rarity);
    static std::string GetEquipmentRewardType(std::string_view equipment_id, int rarity);
    static std::string GetEquipmentRarityRewardType(int rarity);
    static bool IsEquipmentTag(std::string_view tag) { return tag == EquipmentRewardTag; }
    // Reads the name of a rarity or its digit.
    static std::optional<int> TryGetEquipmentRarityNumber(std::string_view rarity);
    static std::optional<std::string> TryGetEquipmentIdFromReward(std::string_view reward);
    static std::optional<int> TtyGetEquipmentRarityNumberFromReward(std::string_view reward);
    static std::string GetEquipmentIdWithoutRarity(std::string_view reward);
    // True when both are equipment of the same rarity and, if both name a piece, of the same piece.
    static bool IsEquipmentRewardsFullIdMatches(std::string_view first, std::string_view second);
};

} // namespace economy::rewards
