/*
 * Builds and takes apart the dotted names that identify rewards. The general helpers split at the
 * first dot into a tag and the rest; the equipment helpers count the pieces to tell an id with a
 * rarity from a full name with its tag. Builders put item, booster, chest and equipment names into
 * lower case, so hand-written names must match that.
 */
#include "engine/base/text.h"
#include "game/economy/api/reward_names.h"

namespace economy::rewards {

using engine::Lowered;
using engine::Split;

std::string RewardsDependenciesUtils::GetRewardName(game_foundation::user_data::UserProfileItemType type) {
    return "profile." + Lowered(engine::ToText(type));
}
std::string RewardsDependenciesUtils::GetBoosterRewardName(boosters::BoosterType type) {
    return "booster." + Lowered(engine::ToText(type));
}

std::string RewardsNamesHelper::CombineRewardType(std::string_view tag, std::string_view id) {
    return std::string(tag).append(".").append(id);
}
// Only the first dot counts: "profile.energy.refill" gives "profile", and RemoveTagFromReward
// gives "energy.refill". Without a dot the tag is empty and the whole text is the id.
std::string RewardsNamesHelper::GetRewardTagFromRewardType(std::string_view full_id) {
    const std::size_t dot = full_id.find('.');
    return dot == full_id.npos ? "" : std::string(full_id.substr(0, dot));
}
std::string RewardsNamesHelper::RemoveTagFromReward(std::string_view full_id) {
    const std::size_t dot = full_id.find('.');
    return std::string(dot == full_id.npos ? full_id : full_id.substr(dot + 1));
}
std::string RewardsNamesHelper::GetChestRewardType(std::string_view chest_id) {
    return CombineRewardType(ChestRewardTag, Lowered(chest_id));
}

// --- equipment ---

static constexpr std::array rarities{"common", "rare", "epic", "legendary"};

std::string RewardsNamesHelper::GetEquipmentRarityString(int rarity) {
    // Numbers outside the table fall back to the first name: both -1 and 4 give "common", while 3
    // gives "legendary".
    return rarities[rarity > 0 && rarity < std::ssize(rarities) ? rarity : 0];
}
// "Sword" with rarity 2 becomes the equipment tag followed by ".sword.epic".
std::string RewardsNamesHelper::GetEquipmentRewardType(std::string_view equipment_id, int rarity) {
    return CombineRewardType(EquipmentRewardTag, Lowered(equipment_id) + "." + GetEquipmentRarityString(rarity));
}
std::string RewardsNamesHelper::GetEquipmentRarityRewardType(int rarity) {
    return CombineRewardType(EquipmentRewardTag, GetEquipmentRarityString(rarity));
}

// Takes a rarity by name or by number, so "epic" and "2" both give 2. Case matters: "Epic" gives
// no value.
std::optional<int> RewardsNamesHelper::TryGetEquipmentRarityNumber(std::string_view rarity) {
    for (int number = 0; number < std::ssize(rarities); ++number)
        if (rarity == rarities[number] || rarity == std::to_string(number)) return number;
    return std::nullopt;
}

std::optional<std::string> RewardsNamesHelper::TryGetEquipmentIdFromReward(std::string_view reward) {
    const auto pieces = Split(reward, '.');
    // Two pieces are read as id and rarity: "sword.epic" gives "sword".
    if (pieces.size() == 2) return std::string(pieces[0]);
    // Three pieces need the equipment tag in front, so that "profile.energy.refill" is not taken
    // for equipment.
    if (pieces.size() == 3 && IsEquipmentTag(pieces[0])) return std::string(pieces[1]);
    return std::nullopt;
}

std::optional<int> RewardsNamesHelper::TtyGetEquipmentRarityNumberFromReward(std::string_view reward) {
    const auto pieces = Split(reward, '.');
    // One piece is read as a bare rarity. The last of two or three pieces is read the same way,
    // but three need the equipment tag; longer names give no value.
    const bool ends_in_rarity = pieces.size() <= 2 || (pieces.size() == 3 && IsEquipmentTag(pieces[0]));
    return ends_in_rarity ? TryGetEquipmentRarityNumber(pieces.back()) : std::nullopt;
}

std::string RewardsNamesHelper::GetEquipmentIdWithoutRarity(std::string_view reward) {
    // Expects a name without its tag. If there is no dot, substr receives npos and returns the
    // whole text.
    return std::string(reward.substr(0, reward.find('.')));
}

bool RewardsNamesHelper::IsEquipmentRewardsFullIdMatches(std::string_view first, std::string_view second) {
    const auto one = Split(first, '.'), other = Split(second, '.');
    const auto is_equipment = [](const auto& pieces) {
        return IsEquipmentTag(pieces[0]) && (pieces.size() == 2 || pieces.size() == 3);
    };
    if (!is_equipment(one) || !is_equipment(other)) return false;
    // Names of equal length must agree in each piece. If just one of them names an item, the
    // rarity alone decides: the tag with ".epic" matches the tag with ".sword.epic". Pieces are
    // compared as text, so "2" does not match "epic".
    return one.size() == other.size() ? one == other : one.back() == other.back();
}

} // namespace economy::rewards
