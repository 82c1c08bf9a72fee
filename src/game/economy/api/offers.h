// Offers: things that are cheaper for a while. Several may belong to a group. How many run at once, how often and after
// which pause is up to their conditions.
#pragma once

#include "game/economy/api/offer_models.h"
#include "game/game_foundation/timers/timers.h"
#include "library/core/serialize/memento.h"

namespace economy::offers {

NAMED_ENUM(OfferDeactivationReason, std::int32_t, Undefined, Expiration, Purchase, ForceDeactivation)

struct OfferEventArgs {
    const OfferModel& offer_model;
};
struct OfferDeactivatedEventArgs : OfferEventArgs {
    OfferDeactivationReason reason = OfferDeactivationReason::Undefined;
};

// Lists are in the order of the config.
class IOffersFacade : public core::serialize::IMementoController {
public:
    // Once. Ends the offers whose time ran out while the game was closed.
    virtual void Initialize(const OffersConfigModel& config) = 0;
    // Begins and ends offers by their conditions, and starts the timers of those that went on over a restart.
    virtual void TryActivateOffers() = 0;

    engine::Event<const OfferEventArgs&> OfferActivated;
    engine::Event<const OfferDeactivatedEventArgs&> OfferDeactivated;
    // After the end of the offer, when the purchase ended it.
    engine::Event<const OfferEventArgs&> OfferPurchased;

    virtual std::vector<OfferModel> AllOffers() const = 0;
    virtual std::vector<OfferModel> ActiveOffers() const = 0;
    virtual bool IsAnyOfferActive() const = 0;
    virtual bool IsOfferActive(std::string_view offer_id) const = 0;
    // The first that sells this product of the shop; null for none.
    virtual const OfferModel* GetOfferByPurchaseId(std::string_view purchase_id) const = 0;
    // The newest that the main menu has yet to present; empty for none.
    virtual std::string GetNextOfferToPresentInMenu() const = 0;

    // None, false and 0 for an unknown group.
    virtual std::vector<OfferModel> GetOffersFromGroupModels(std::string_view group_id) const = 0;
    virtual bool IsAnyOfferFromGroupActive(std::string_view group_id) const = 0;
    virtual int GetOfferFromGroupPurchasedCount(std::string_view group_id) const = 0;
    virtual int GetOfferFromGroupActivationCount(std::string_view group_id) const = 0;

    // Throw `ArgumentError` for an unknown offer.
    virtual const OfferModel& GetOfferModel(std::string_view offer_id) const = 0;
    virtual game_foundation::timers::ITimerController& GetOfferTimerController(std::string_view offer_id) = 0;
    virtual OfferUserDataModel GetOfferUserDataModel(std::string_view offer_id) const = 0;
    virtual int GetOfferPurchasedCount(std::string_view offer_id) const = 0;
    virtual int GetOfferActivationCount(std::string_view offer_id) const = 0;
    virtual engine::DateTime GetOfferLastActivationDate(std::string_view offer_id) const = 0;
    virtual engine::DateTime GetOfferLastDeactivationDate(std::string_view offer_id) const = 0;
    // Counts whether the offer is active or not.
    virtual void ProcessOfferPurchased(std::string_view offer_id) = 0;

    // Throw for one that is not active, too.
    virtual ActiveOfferUserDataModel GetActiveOfferUserDataModel(std::string_view offer_id) const = 0;
    virtual void ProcessOfferPresentedInMenu(std::string_view offer_id) = 0;
};

// Credits what is bought in the shop to the offer that sells it.
class IOffersPurchaseListener {
public:
    virtual ~IOffersPurchaseListener() = default;
    virtual void Initialize() = 0;
};

} // namespace economy::offers
