#include "game/economy/offers/user_data.h"

#include "engine/base/errors.h"
#include "game/economy/first_with.h"

namespace economy::offers {

using core::serialize::IDataRepository;
using engine::DateTime;

OfferUserDataModel& OffersUserDataModel::GetOfferUserDataModel(const std::string& offer_id) {
    if (auto* const known = FirstWith(histories_, &OfferUserDataModel::offer_id, offer_id)) return *known;
    return histories_.emplace_back(OfferUserDataModel{offer_id});
}

bool OffersUserDataModel::IsOfferActive(std::string_view offer_id) const {
    return FirstWith(active_, &ActiveOfferUserDataModel::offer_id, offer_id) != nullptr;
}

ActiveOfferUserDataModel& OffersUserDataModel::GetActiveOfferUserDataModel(const std::string& offer_id) {
    if (auto* const active = FirstWith(active_, &ActiveOfferUserDataModel::offer_id, offer_id)) return *active;
    throw engine::ArgumentError("Invalid active offer id: " + offer_id);
}

void OffersUserDataModel::AddActiveOffer(const std::string& offer_id, DateTime activation_date,
                                         DateTime expiration_date) {
    active_.push_back({offer_id, activation_date, expiration_date});
}

void OffersUserDataModel::RemoveActiveOffer(std::string_view offer_id) {
    std::erase_if(active_, [&](const ActiveOfferUserDataModel& active) { return active.offer_id == offer_id; });
}

// --- saving ---

// The saved text does not say its zone.
static DateTime UtcDate(const IDataRepository& repository, std::string_view key) {
    return DateTime(repository.Get(key, DateTime()).Ticks(), engine::TimeZone::Utc);
}

void OfferUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("offer_id", offer_id);
    repository.Put("last_activation_date", last_activation_date);
    repository.Put("last_deactivation_date", last_deactivation_date);
    repository.Put("activation_count", activation_count);
    repository.Put("purchase_count", purchase_count);
}
bool OfferUserDataModel::DeSerialize(const IDataRepository& repository) {
    offer_id = repository.Get("offer_id", "");
    last_activation_date = UtcDate(repository, "last_activation_date");
    last_deactivation_date = UtcDate(repository, "last_deactivation_date");
    activation_count = repository.Get("activation_count", 0);
    purchase_count = repository.Get("purchase_count", 0);
    return true;
}

void ActiveOfferUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("offer_id", offer_id);
    repository.Put("activation_date", activation_date);
    repository.Put("expiration_date", expiration_date);
    repository.Put("purchase_count", purchase_count);
    repository.Put("presented_in_menu", is_presented_in_menu);
    repository.Put("last_presentation_progress", last_presentation_progress);
}
bool ActiveOfferUserDataModel::DeSerialize(const IDataRepository& repository) {
    offer_id = repository.Get("offer_id", "");
    activation_date = UtcDate(repository, "activation_date");
    expiration_date = UtcDate(repository, "expiration_date");
    purchase_count = repository.Get("purchase_count", 0);
    is_presented_in_menu = repository.Get("presented_in_menu", false);
    last_presentation_progress = repository.Get("last_presentation_progress", 0);
    return true;
}

void OffersUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("offer_user_data_models", histories_);
    repository.Put("active_offer_user_data_models", active_);
}
bool OffersUserDataModel::DeSerialize(const IDataRepository& repository) {
    histories_ = repository.GetArray<OfferUserDataModel>("offer_user_data_models");
    active_ = repository.GetArray<ActiveOfferUserDataModel>("active_offer_user_data_models");
    return true;
}

} // namespace economy::offers
