#pragma once

#include "game/economy/api/offer_models.h"

namespace economy::offers {

// What is saved of a player's offers. References hold until the next change.
class OffersUserDataModel {
public:
    // Asking for one that never ran begins its history.
    OfferUserDataModel& GetOfferUserDataModel(const std::string& offer_id);

    bool IsOfferActive(std::string_view offer_id) const;
    // Throws `ArgumentError` for one that is not active.
    ActiveOfferUserDataModel& GetActiveOfferUserDataModel(const std::string& offer_id);
    void AddActiveOffer(const std::string& offer_id, engine::DateTime activation_date,
                        engine::DateTime expiration_date);
    void RemoveActiveOffer(std::string_view offer_id);

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);

private:
    std::vector<OfferUserDataModel> histories_;
    std::vector<ActiveOfferUserDataModel> active_;
};

} // namespace economy::offers
