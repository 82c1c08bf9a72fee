// What the config says about offers, and what is saved of them.
#pragma once

#include "game/game_foundation/expressions/expressions.h"

namespace economy::offers {

// --- the config "offers_config" ---

// One that is empty or broken never holds, and is logged.
struct OfferConditionModel {
    game_foundation::expressions::ExpressionsModel expression;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct OfferDurationModel {
    // In seconds. With less than the minimum the offer does not begin.
    game_foundation::expressions::ExpressionsModel duration_expression;
    int min_duration = 0;
    bool is_duration_unlimited = false;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct OfferVisualModel {
    std::string offer_visual_id;
    bool present_in_main_menu_opening = true;
    // When it counts as not yet presented again; 0 levels is never.
    bool reset_main_menu_presentation_in_new_session = true;
    int reset_main_menu_presentation_after_levels_completed_count = 0;
    bool show_in_main_menu_offers_holder = true;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct OfferModel {
    std::string offer_id, group_id;
    std::string store_product_id;
    // So many purchases end it.
    int max_purchase_count_in_active_period = 0;
    // It begins when both hold.
    OfferConditionModel availability_condition_model, activation_condition_model;
    OfferDurationModel duration_model;
    OfferConditionModel force_deactivation_condition_model;
    OfferVisualModel visual_model;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct OffersConfigModel {
    // The first is tried first.
    std::vector<OfferModel> offer_models;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// --- what is saved of a player; all dates are UTC ---

// The history of an offer.
struct OfferUserDataModel {
    std::string offer_id;
    engine::DateTime last_activation_date, last_deactivation_date;
    int activation_count = 0, purchase_count = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// An offer that runs now.
struct ActiveOfferUserDataModel {
    std::string offer_id;
    // An unlimited one ends on the last date there is.
    engine::DateTime activation_date, expiration_date;
    int purchase_count = 0;
    bool is_presented_in_menu = false;
    // The highest level of the campaign when it was last presented.
    int last_presentation_progress = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

} // namespace economy::offers
