/*
 * Keeps two lists that are searched by offer id: histories, which stay once created, and records
 * of the offers that are active now. Ending an activation removes its record and leaves the
 * history alone.
 */
#include "game/economy/offers/user_data.h"

#include "engine/base/errors.h"
#include "engine/base/first_with.h"

namespace economy::offers {

using engine::DateTime;

OfferUserDataModel& OffersUserDataModel::GetOfferUserDataModel(const std::string& offer_id) {
    if (auto* const known = engine::FirstWith(histories_, &OfferUserDataModel::offer_id, offer_id)) return *known;
    // Growing the vector may move its elements, so even this lookup can invalidate references from
    // earlier calls when the id is new.
    return histories_.emplace_back(OfferUserDataModel{.offer_id = offer_id});
}

bool OffersUserDataModel::IsOfferActive(std::string_view offer_id) const {
    return engine::FirstWith(active_, &ActiveOfferUserDataModel::offer_id, offer_id) != nullptr;
}

ActiveOfferUserDataModel& OffersUserDataModel::GetActiveOfferUserDataModel(const std::string& offer_id) {
    if (auto* const active = engine::FirstWith(active_, &ActiveOfferUserDataModel::offer_id, offer_id)) return *active;
    throw engine::ArgumentError("Invalid active offer id: " + offer_id);
}

// The offer must not be active yet: the lookup returns the first record with an id and would never
// reach a second one.
void OffersUserDataModel::AddActiveOffer(const std::string& offer_id, DateTime activation_date,
                                         DateTime expiration_date) {
    active_.push_back({.offer_id = offer_id, .activation_date = activation_date, .expiration_date = expiration_date});
}

void OffersUserDataModel::RemoveActiveOffer(std::string_view offer_id) {
    // Does nothing when the offer has no active record.
    std::erase_if(active_, [&](const ActiveOfferUserDataModel& active) { return active.offer_id == offer_id; });
}

} // namespace economy::offers
