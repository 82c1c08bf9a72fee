/*
 * Credits a successful store purchase to the offer that sells the product. Initialize starts
 * listening at once or when the store is ready, and Credit then passes the id of the matching
 * offer to the offers facade.
 */
#pragma once

#include "game/economy/api/offers.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"

namespace economy::offers {

class OffersPurchaseListener final : public IOffersPurchaseListener {
public:
    OffersPurchaseListener(shop::IStoreFacade& store, IOffersFacade& offers) : store_(store), offers_(offers) {}

    void Initialize() override {
        // Listen dereferences the store manager, so it must not run before there is one.
        if (store_.StoreManager())
            Listen();
        else
            store_start_ = store_.StoreReady.Subscribe(this, &OffersPurchaseListener::Listen);
    }

private:
    void Listen() { purchases_ = store_.StoreManager()->PurchaseDone.Subscribe(this, &OffersPurchaseListener::Credit); }
    void Credit(const shop::PurchaseDoneArgs& purchase) {
        if (!purchase.is_success) return;
        // Null means that no offer sells this product, and the purchase is ignored here.
        if (const OfferModel* const offer = offers_.GetOfferByPurchaseId(purchase.product.Id()))
            offers_.ProcessOfferPurchased(offer->offer_id);
    }

    shop::IStoreFacade& store_;
    IOffersFacade& offers_;
    engine::Subscription store_start_, purchases_;
};

} // namespace economy::offers
