// Offers: products of the shop that are cheaper, or free, while an offer is active. Several offers may form a group.
// How many are active at once, how often and after which pause is up to the conditions in the config.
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

// Every list of offers is in the order of the config.
class IOffersFacade : public core::serialize::IMementoController {
public:
    // To be called once. Ends the offers whose time ran out while the game was closed.
    virtual void Initialize(const OffersConfigModel& config) = 0;
    // Begins and ends offers by their conditions, and starts the timers of those that went on over a restart.
    virtual void TryActivateOffers() = 0;

    engine::Event<const OfferEventArgs&> OfferActivated;
    engine::Event<const OfferDeactivatedEventArgs&> OfferDeactivated;
    // When the purchase also ended the offer, this comes after `OfferDeactivated`.
    engine::Event<const OfferEventArgs&> OfferPurchased;
    // The offers are those of another profile now. The conditions have been tried, and the timers run.
    engine::Event<> ProfileReplaced;

    virtual std::vector<OfferModel> AllOffers() const = 0;
    virtual std::vector<OfferModel> ActiveOffers() const = 0;
    virtual bool IsAnyOfferActive() const = 0;
    virtual bool IsOfferActive(std::string_view offer_id) const = 0;
    // The first offer that sells this product of the shop; null for none.
    virtual const OfferModel* GetOfferByPurchaseId(std::string_view purchase_id) const = 0;
    // The id of the newest offer that the main menu has yet to present; empty for none.
    virtual std::string GetNextOfferToPresentInMenu() const = 0;

    // An unknown group counts as one without offers.
    virtual std::vector<OfferModel> GetOffersFromGroupModels(std::string_view group_id) const = 0;
    virtual bool IsAnyOfferFromGroupActive(std::string_view group_id) const = 0;
    virtual int GetOfferFromGroupPurchasedCount(std::string_view group_id) const = 0;
    virtual int GetOfferFromGroupActivationCount(std::string_view group_id) const = 0;

    // These, down to `ProcessOfferPurchased`, throw `ArgumentError` for an unknown offer.
    virtual const OfferModel& GetOfferModel(std::string_view offer_id) const = 0;
    virtual game_foundation::timers::ITimerController& GetOfferTimerController(std::string_view offer_id) = 0;
    virtual OfferUserDataModel GetOfferUserDataModel(std::string_view offer_id) const = 0;
    virtual int GetOfferPurchasedCount(std::string_view offer_id) const = 0;
    virtual int GetOfferActivationCount(std::string_view offer_id) const = 0;
    virtual engine::DateTime GetOfferLastActivationDate(std::string_view offer_id) const = 0;
    virtual engine::DateTime GetOfferLastDeactivationDate(std::string_view offer_id) const = 0;
    // The purchase counts even when the offer is not active.
    virtual void ProcessOfferPurchased(std::string_view offer_id) = 0;

    // These two throw `ArgumentError` for an offer that is unknown or not active.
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
