/*
 * Converts the booster configs to and from a data repository. The small records are read field by
 * field, each with a fallback value, and the outer models read whole arrays of these records.
 * Every DeSerialize here returns true, so a caller cannot learn from the result that a field was
 * absent. A key must be spelled the same in both directions, or the field comes back as its
 * fallback.
 */
#include "game/economy/api/booster_configs.h"

namespace economy::boosters {

using core::serialize::IDataRepository;
using game_foundation::user_data::UserProfileItemType;

// The member `default_count` is stored under the shorter key `count`.
void DefaultBoosterDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("booster_type", booster_type);
    repository.Put("count", default_count);
}
bool DefaultBoosterDataModel::DeSerialize(const IDataRepository& repository) {
    booster_type = repository.Get("booster_type", BoosterType::None);
    default_count = repository.Get("count", 0);
    return true;
}

void BoosterPriceDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("booster_type", booster_type);
    repository.Put("price_type", price_type);
    repository.Put("amount", amount);
}
// A record without a price type reads as Unknown, and one without an amount has the price 0.
bool BoosterPriceDataModel::DeSerialize(const IDataRepository& repository) {
    booster_type = repository.Get("booster_type", BoosterType::None);
    price_type = repository.Get("price_type", UserProfileItemType::Unknown);
    amount = repository.Get("amount", 0);
    return true;
}

// The keys of the two unlock texts differ from their members: `booster_name_key` holds the unlock
// title and `booster_description_key` the unlock description. The texts for buying use the member
// names.
void BoosterLocalizationDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("booster_type", booster_type);
    repository.Put("booster_name_key", booster_unlock_title_key);
    repository.Put("booster_description_key", booster_unlock_description_key);
    repository.Put("booster_buy_title_key", booster_buy_title_key);
    repository.Put("booster_buy_description_key", booster_buy_description_key);
}
bool BoosterLocalizationDataModel::DeSerialize(const IDataRepository& repository) {
    booster_type = repository.Get("booster_type", BoosterType::None);
    booster_unlock_title_key = repository.Get("booster_name_key", "");
    booster_unlock_description_key = repository.Get("booster_description_key", "");
    booster_buy_title_key = repository.Get("booster_buy_title_key", "");
    booster_buy_description_key = repository.Get("booster_buy_description_key", "");
    return true;
}

void BoosterViewDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("booster_type", booster_type);
    // Only the guid of the sprite reference is stored, as text; reading puts it back with SetGuid.
    repository.Put("icon_sprite_reference", icon_sprite_reference.Guid());
}
bool BoosterViewDataModel::DeSerialize(const IDataRepository& repository) {
    booster_type = repository.Get("booster_type", BoosterType::None);
    icon_sprite_reference.SetGuid(repository.Get("icon_sprite_reference", ""));
    return true;
}

void BoostersDataConfigModel::Serialize(IDataRepository& repository) const {
    repository.Put("boosters", boosters);
    repository.Put("prices", prices);
    repository.Put("localization", localization);
    repository.Put("view_data", view_data);
}
// Each of the four lists is replaced as a whole. They are independent of each other, so a booster
// may have a price and no picture, and the storage looks up each kind of record by itself.
bool BoostersDataConfigModel::DeSerialize(const IDataRepository& repository) {
    boosters = repository.GetArray<DefaultBoosterDataModel>("boosters");
    prices = repository.GetArray<BoosterPriceDataModel>("prices");
    localization = repository.GetArray<BoosterLocalizationDataModel>("localization");
    view_data = repository.GetArray<BoosterViewDataModel>("view_data");
    return true;
}

void BoosterUnlockDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("booster_type", booster_type);
    repository.Put("feature_names", feature_names);
    repository.Put("required_progress", required_progress);
    repository.Put("boosters_on_start", boosters_on_start);
}
// The fallbacks have a meaning for unlocking. Without `feature_names` the list is empty, and the
// booster counts as unlocked from the start. Without `required_progress` it is 0, which
// UnlockBoostersBelow treats as passed from level index 1 on.
bool BoosterUnlockDataModel::DeSerialize(const IDataRepository& repository) {
    booster_type = repository.Get("booster_type", BoosterType::None);
    feature_names = repository.Get("feature_names", std::vector<std::string>());
    required_progress = repository.Get("required_progress", 0);
    boosters_on_start = repository.Get("boosters_on_start", 0);
    return true;
}

void BoostersUnlockDataProvider::Serialize(IDataRepository& repository) const {
    repository.Put("boosters_unlock_data", boosters_unlock_data);
}
bool BoostersUnlockDataProvider::DeSerialize(const IDataRepository& repository) {
    boosters_unlock_data = repository.GetArray<BoosterUnlockDataModel>("boosters_unlock_data");
    return true;
}

} // namespace economy::boosters
