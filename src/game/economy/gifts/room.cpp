#include "game/economy/gifts/room.h"

#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/economy/gifts/laddered_offer.h"
#include "game/economy/gifts/one_time_reward.h"

namespace economy::gifts {
namespace {

using app::server_configs::IServerConfigsManager;
using app::startup::Entry;

void LadderedOfferInit(IServerConfigsManager& configs, ILadderedOfferFacade& offer) {
    offer.Initialize(configs.GetConfig<LadderedOfferConfigModel>("laddered_offer_config"));
}

void OneTimeRewardModuleInit(IServerConfigsManager& configs, IOneTimeRewardFacade& reward) {
    reward.Initialize(configs.GetConfig<OneTimeRewardConfigModel>("one_time_reward_config"));
}

} // namespace

void RegisterServices(engine::Container& services) {
    using core::serialize::IMementoController;
    services.Add<LadderedOfferFacade>().As<ILadderedOfferFacade>().As<IMementoController>();
    services.Add<OneTimeRewardFacade>().As<IOneTimeRewardFacade>().As<IMementoController>();
    AddEntry(services, Entry::LadderedOfferInit, LadderedOfferInit);
    AddEntry(services, Entry::OneTimeRewardModuleInit, OneTimeRewardModuleInit);
}

} // namespace economy::gifts
