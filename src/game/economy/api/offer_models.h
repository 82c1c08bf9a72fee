// The records of the config on offers, and those that are saved of a player's offers.
#pragma once

#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/saved_record.h"

namespace economy::offers {

// --- the config "offers_config" ---

// A condition whose text is empty or broken never holds, and the log says so.
struct OfferConditionModel : core::serialize::SavedRecord<OfferConditionModel> {
    game_foundation::expressions::ExpressionsModel expression;

    static void Keys(auto& key, auto& model) { key("expression", model.expression); }
};

struct OfferDurationModel : core::serialize::SavedRecord<OfferDurationModel> {
    // In seconds. An offer whose duration comes out below the minimum does not begin.
    game_foundation::expressions::ExpressionsModel duration_expression;
    int min_duration = 0;
    bool is_duration_unlimited = false;

    static void Keys(auto& key, auto& model) {
        key("duration_expression", model.duration_expression);
        key("min_duration", model.min_duration);
        key("is_duration_unlimited", model.is_duration_unlimited);
    }
};

struct OfferVisualModel : core::serialize::SavedRecord<OfferVisualModel> {
    std::string offer_visual_id;
    bool present_in_main_menu_opening = true;
    // When an offer that the menu has presented counts as new again: at the next start of the program, or after so many
    // more levels (0 for never).
    bool reset_main_menu_presentation_in_new_session = true;
    int reset_main_menu_presentation_after_levels_completed_count = 0;
    bool show_in_main_menu_offers_holder = true;

    static void Keys(auto& key, auto& model) {
        key("offer_visual_id", model.offer_visual_id);
        key("show_in_menu", model.present_in_main_menu_opening);
        // The two keys that end in "reset" are easily mistaken for each other, but configs on servers spell them so.
        key("reset_main_menu_reset", model.reset_main_menu_presentation_in_new_session, false);
        key("show_main_menu_reset", model.reset_main_menu_presentation_after_levels_completed_count);
        key("show_in_main_menu_offers_holder", model.show_in_main_menu_offers_holder);
    }
};

struct OfferModel : core::serialize::SavedRecord<OfferModel> {
    std::string offer_id, group_id;
    std::string store_product_id;
    // An active offer ends with this purchase, counted from its activation.
    int max_purchase_count_in_active_period = 0;
    // The offer begins when both conditions hold.
    OfferConditionModel availability_condition_model, activation_condition_model;
    OfferDurationModel duration_model;
    OfferConditionModel force_deactivation_condition_model;
    OfferVisualModel visual_model;

    static void Keys(auto& key, auto& model) {
        key("offer_id", model.offer_id);
        key("group_id", model.group_id);
        key("purchase_id", model.store_product_id);
        key("max_purchase_count_in_active_period", model.max_purchase_count_in_active_period);
        key("availability_condition_model", model.availability_condition_model);
        key("activation_condition_model", model.activation_condition_model);
        key("duration_model", model.duration_model);
        key("force_deactivation_condition_model", model.force_deactivation_condition_model);
        key("visual_model", model.visual_model);
    }
};

struct OffersConfigModel : core::serialize::SavedRecord<OffersConfigModel> {
    // Offers are tried in this order, so an earlier one can keep a later one from beginning.
    std::vector<OfferModel> offer_models;

    static void Keys(auto& key, auto& model) { key("offer_models", model.offer_models); }
};

// --- what is saved of a player; all dates are UTC ---

// The history of an offer.
struct OfferUserDataModel : core::serialize::SavedRecord<OfferUserDataModel> {
    std::string offer_id;
    engine::DateTime last_activation_date, last_deactivation_date;
    int activation_count = 0, purchase_count = 0;

    static void Keys(auto& key, auto& model) {
        key("offer_id", model.offer_id);
        key.InUtc("last_activation_date", model.last_activation_date);
        key.InUtc("last_deactivation_date", model.last_deactivation_date);
        key("activation_count", model.activation_count);
        key("purchase_count", model.purchase_count);
    }
};

// An offer that runs now.
struct ActiveOfferUserDataModel : core::serialize::SavedRecord<ActiveOfferUserDataModel> {
    std::string offer_id;
    // An offer without a time limit expires on `DateTime::Last()`.
    engine::DateTime activation_date, expiration_date;
    int purchase_count = 0;
    bool is_presented_in_menu = false;
    // The highest level of the campaign that the player had reached when the menu last presented the offer.
    int last_presentation_progress = 0;

    static void Keys(auto& key, auto& model) {
        key("offer_id", model.offer_id);
        key.InUtc("activation_date", model.activation_date);
        key.InUtc("expiration_date", model.expiration_date);
        key("purchase_count", model.purchase_count);
        key("presented_in_menu", model.is_presented_in_menu);
        key("last_presentation_progress", model.last_presentation_progress);
    }
};

} // namespace economy::offers
