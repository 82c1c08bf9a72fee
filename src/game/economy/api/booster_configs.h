// What the configs say about boosters. Of several records for one booster the first counts.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "library/bundles/references/references.h"
#include "library/core/serialize/saved_record.h"

namespace economy::boosters {

// --- the config "boosters_data_config" ---

struct DefaultBoosterDataModel : core::serialize::SavedRecord<DefaultBoosterDataModel> {
    BoosterType booster_type = BoosterType::None;
    // How many a new player has.
    int default_count = 0;

    static void Keys(auto& key, auto& model) {
        key("booster_type", model.booster_type);
        key("count", model.default_count);
    }
};

// What one booster costs.
struct BoosterPriceDataModel : core::serialize::SavedRecord<BoosterPriceDataModel> {
    BoosterType booster_type = BoosterType::None;
    game_foundation::user_data::UserProfileItemType price_type{};
    int amount = 0;

    static void Keys(auto& key, auto& model) {
        key("booster_type", model.booster_type);
        key("price_type", model.price_type);
        key("amount", model.amount);
    }
};

struct BoosterLocalizationDataModel : core::serialize::SavedRecord<BoosterLocalizationDataModel> {
    BoosterType booster_type = BoosterType::None;
    std::string booster_unlock_title_key, booster_unlock_description_key;
    std::string booster_buy_title_key, booster_buy_description_key;

    static void Keys(auto& key, auto& model) {
        key("booster_type", model.booster_type);
        key("booster_name_key", model.booster_unlock_title_key);
        key("booster_description_key", model.booster_unlock_description_key);
        key("booster_buy_title_key", model.booster_buy_title_key);
        key("booster_buy_description_key", model.booster_buy_description_key);
    }
};

struct BoosterViewDataModel : core::serialize::SavedRecord<BoosterViewDataModel> {
    BoosterType booster_type = BoosterType::None;
    // Its GUID is empty for a booster without a picture.
    bundles::references::SpriteReference icon_sprite_reference;

    static void Keys(auto& key, auto& model) {
        key("booster_type", model.booster_type);
        key("icon_sprite_reference", model.icon_sprite_reference);
    }
};

struct BoostersDataConfigModel : core::serialize::SavedRecord<BoostersDataConfigModel> {
    std::vector<DefaultBoosterDataModel> boosters;
    std::vector<BoosterPriceDataModel> prices;
    std::vector<BoosterLocalizationDataModel> localization;
    std::vector<BoosterViewDataModel> view_data;

    static void Keys(auto& key, auto& model) {
        key("boosters", model.boosters);
        key("prices", model.prices);
        key("localization", model.localization);
        key("view_data", model.view_data);
    }
};

// --- the config "boosters_unlock_config" ---

struct BoosterUnlockDataModel : core::serialize::SavedRecord<BoosterUnlockDataModel> {
    BoosterType booster_type = BoosterType::None;
    // The features that the features activator opens together with the booster.
    std::vector<std::string> feature_names;
    // The index of the campaign level at whose start the booster unlocks.
    int required_progress = 0;
    // How many boosters the player gets to try when it unlocks.
    int boosters_on_start = 0;

    static void Keys(auto& key, auto& model) {
        key("booster_type", model.booster_type);
        key("feature_names", model.feature_names);
        key("required_progress", model.required_progress);
        key("boosters_on_start", model.boosters_on_start);
    }
};

struct BoostersUnlockDataProvider : core::serialize::SavedRecord<BoostersUnlockDataProvider> {
    std::vector<BoosterUnlockDataModel> boosters_unlock_data;

    static void Keys(auto& key, auto& model) { key("boosters_unlock_data", model.boosters_unlock_data); }
};

} // namespace economy::boosters
