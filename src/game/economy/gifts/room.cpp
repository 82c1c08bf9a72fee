#include "game/economy/gifts/room.h"

#include "engine/base/container.h"
#include "game/economy/gifts/laddered_offer.h"
#include "game/economy/gifts/one_time_reward.h"

namespace economy::gifts {

void RegisterServices(engine::Container& services) {
    using core::serialize::IMementoController;
    services.Add<LadderedOfferFacade>().As<ILadderedOfferFacade>().As<IMementoController>();
    services.Add<OneTimeRewardFacade>().As<IOneTimeRewardFacade>().As<IMementoController>();
}

} // namespace economy::gifts
