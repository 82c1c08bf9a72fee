#pragma once

#include "game/economy/api/offer_models.h"
#include "library/core/serialize/saved_record.h"

namespace economy::offers {

// What is saved of a player's offers. The references that it returns hold until its next change.
class OffersUserDataModel : public core::serialize::SavedRecord<OffersUserDataModel> {
public:
    // Creates an empty history for an offer that has none.
    OfferUserDataModel& GetOfferUserDataModel(const std::string& offer_id);

    bool IsOfferActive(std::string_view offer_id) const;
    // Throws `ArgumentError` for an offer that is not active.
    ActiveOfferUserDataModel& GetActiveOfferUserDataModel(const std::string& offer_id);
    void AddActiveOffer(const std::string& offer_id, engine::DateTime activation_date,
                        engine::DateTime expiration_date);
    void RemoveActiveOffer(std::string_view offer_id);

    static void Keys(auto& key, auto& model) {
        key("offer_user_data_models", model.histories_);
        key("active_offer_user_data_models", model.active_);
    }

private:
    std::vector<OfferUserDataModel> histories_;
    std::vector<ActiveOfferUserDataModel> active_;
};

} // namespace economy::offers
