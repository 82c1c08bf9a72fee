#include "game/economy/room.h"

#include "game/app/api/startup.h"
#include "game/economy/boosters/room.h"
#include "game/economy/chests/room.h"
#include "game/economy/debug/pages.h"
#include "game/economy/energy/room.h"
#include "game/economy/gifts/room.h"
#include "game/economy/offers/room.h"
#include "game/economy/rewards/room.h"
#include "game/economy/start.h"
#include "game/economy/ungiven_rewards/room.h"

namespace economy {

void RegisterTypes(engine::TypeList& types) { rewards::RegisterTypes(types); }

void RegisterServices(engine::Container& services) {
    rewards::RegisterServices(services);
    boosters::RegisterServices(services);
    chests::RegisterServices(services);
    energy::RegisterServices(services);
    offers::RegisterServices(services);
    gifts::RegisterServices(services);
    ungiven_rewards::RegisterServices(services);
    AddDebugPages(services);

    using namespace app::startup;
    AddEntry(services, Entry::BoostersUnlockModuleInit, StartBoosterUnlocking);
    AddEntry(services, Entry::BoosterModuleInit, StartBoosters);
    AddEntry(services, Entry::StoreInit, StartRewards);
    AddEntry(services, Entry::InitializeOffers, StartOffers);
    AddEntry(services, Entry::LadderedOfferInit, StartLadderedOffer);
    AddEntry(services, Entry::OneTimeRewardModuleInit, StartOneTimeReward);
}

} // namespace economy
