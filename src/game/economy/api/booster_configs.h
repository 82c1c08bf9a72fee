// What the configs say about boosters. Of several records for one booster the first counts.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "library/bundles/references/references.h"

namespace economy::boosters {

// --- the config "boosters_data_config" ---

struct DefaultBoosterDataModel {
    BoosterType booster_type = BoosterType::None;
    // What a new player has.
    int default_count = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// Of one booster.
struct BoosterPriceDataModel {
    BoosterType booster_type = BoosterType::None;
    game_foundation::user_data::UserProfileItemType price_type{};
    int amount = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct BoosterLocalizationDataModel {
    BoosterType booster_type = BoosterType::None;
    std::string booster_unlock_title_key, booster_unlock_description_key;
    std::string booster_buy_title_key, booster_buy_description_key;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct BoosterViewDataModel {
    BoosterType booster_type = BoosterType::None;
    // With an empty GUID when there is no picture.
    bundles::references::SpriteReference icon_sprite_reference;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct BoostersDataConfigModel {
    std::vector<DefaultBoosterDataModel> boosters;
    std::vector<BoosterPriceDataModel> prices;
    std::vector<BoosterLocalizationDataModel> localization;
    std::vector<BoosterViewDataModel> view_data;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// --- the config "boosters_unlock_config" ---

struct BoosterUnlockDataModel {
    BoosterType booster_type = BoosterType::None;
    // Of the features activator.
    std::vector<std::string> feature_names;
    // The index of the campaign level at whose start it unlocks.
    int required_progress = 0;
    // How many the player gets then.
    int boosters_on_start = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct BoostersUnlockDataProvider {
    std::vector<BoosterUnlockDataModel> boosters_unlock_data;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

} // namespace economy::boosters
