#include "game/economy/offers/room.h"

#include "engine/base/container.h"
#include "game/economy/offers/offers_facade.h"
#include "game/economy/offers/purchase_listener.h"

namespace economy::offers {

void RegisterServices(engine::Container& services) {
    services.Add<OffersFacade>().As<IOffersFacade>().As<core::serialize::IMementoController>();
    services.Add<OffersPurchaseListener>().As<IOffersPurchaseListener>();
}

} // namespace economy::offers
