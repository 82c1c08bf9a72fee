#include "game/economy/api/offer_models.h"

namespace economy::offers {

using core::serialize::IDataRepository;
using game_foundation::expressions::ExpressionsModel;

void OfferConditionModel::Serialize(IDataRepository& repository) const { repository.Put("expression", expression); }
bool OfferConditionModel::DeSerialize(const IDataRepository& repository) {
    expression = repository.Get<ExpressionsModel>("expression");
    return true;
}

void OfferDurationModel::Serialize(IDataRepository& repository) const {
    repository.Put("duration_expression", duration_expression);
    repository.Put("min_duration", min_duration);
    repository.Put("is_duration_unlimited", is_duration_unlimited);
}
bool OfferDurationModel::DeSerialize(const IDataRepository& repository) {
    duration_expression = repository.Get<ExpressionsModel>("duration_expression");
    min_duration = repository.Get("min_duration", 0);
    is_duration_unlimited = repository.Get("is_duration_unlimited", false);
    return true;
}

// The two keys that end in "reset" are easily mistaken for each other, but configs on servers spell them so.
void OfferVisualModel::Serialize(IDataRepository& repository) const {
    repository.Put("offer_visual_id", offer_visual_id);
    repository.Put("show_in_menu", present_in_main_menu_opening);
    repository.Put("reset_main_menu_reset", reset_main_menu_presentation_in_new_session);
    repository.Put("show_main_menu_reset", reset_main_menu_presentation_after_levels_completed_count);
    repository.Put("show_in_main_menu_offers_holder", show_in_main_menu_offers_holder);
}
bool OfferVisualModel::DeSerialize(const IDataRepository& repository) {
    offer_visual_id = repository.Get("offer_visual_id", "");
    present_in_main_menu_opening = repository.Get("show_in_menu", true);
    reset_main_menu_presentation_in_new_session = repository.Get("reset_main_menu_reset", false);
    reset_main_menu_presentation_after_levels_completed_count = repository.Get("show_main_menu_reset", 0);
    show_in_main_menu_offers_holder = repository.Get("show_in_main_menu_offers_holder", true);
    return true;
}

void OfferModel::Serialize(IDataRepository& repository) const {
    repository.Put("offer_id", offer_id);
    repository.Put("group_id", group_id);
    repository.Put("purchase_id", store_product_id);
    repository.Put("max_purchase_count_in_active_period", max_purchase_count_in_active_period);
    repository.Put("availability_condition_model", availability_condition_model);
    repository.Put("activation_condition_model", activation_condition_model);
    repository.Put("duration_model", duration_model);
    repository.Put("force_deactivation_condition_model", force_deactivation_condition_model);
    repository.Put("visual_model", visual_model);
}
bool OfferModel::DeSerialize(const IDataRepository& repository) {
    offer_id = repository.Get("offer_id", "");
    group_id = repository.Get("group_id", "");
    store_product_id = repository.Get("purchase_id", "");
    max_purchase_count_in_active_period = repository.Get("max_purchase_count_in_active_period", 0);
    availability_condition_model = repository.Get<OfferConditionModel>("availability_condition_model");
    activation_condition_model = repository.Get<OfferConditionModel>("activation_condition_model");
    duration_model = repository.Get<OfferDurationModel>("duration_model");
    force_deactivation_condition_model = repository.Get<OfferConditionModel>("force_deactivation_condition_model");
    visual_model = repository.Get<OfferVisualModel>("visual_model");
    return true;
}

void OffersConfigModel::Serialize(IDataRepository& repository) const { repository.Put("offer_models", offer_models); }
bool OffersConfigModel::DeSerialize(const IDataRepository& repository) {
    offer_models = repository.GetArray<OfferModel>("offer_models");
    return true;
}

} // namespace economy::offers
