// Offers: things that are cheaper for a while. Several may belong to a group.
#pragma once

#include <string>
#include <vector>

#include "engine/base/time.h"

namespace economy::offers {

struct OfferModel {
    std::string offer_id, group_id;
};
struct OfferUserDataModel {
    engine::DateTime last_activation_date;
};

class IOffersFacade {
public:
    virtual ~IOffersFacade() = default;

    virtual std::vector<OfferModel> ActiveOffers() const = 0;
    // None and 0 for an unknown group.
    virtual std::vector<OfferModel> GetOffersFromGroupModels(std::string_view group_id) const = 0;
    virtual int GetOfferFromGroupPurchasedCount(std::string_view group_id) const = 0;

    // Throw `ArgumentError` for an unknown offer.
    virtual int GetOfferPurchasedCount(std::string_view offer_id) const = 0;
    virtual int GetOfferActivationCount(std::string_view offer_id) const = 0;
    virtual OfferUserDataModel GetOfferUserDataModel(std::string_view offer_id) const = 0;
};

} // namespace economy::offers
