/*
 * Puts the offers facade and the purchase listener into the container and adds the startup entry
 * that initializes both from the offers config.
 */
#include "game/economy/offers/room.h"

#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/economy/offers/offers_facade.h"
#include "game/economy/offers/purchase_listener.h"
#include "game/game_foundation/logger/project_logger.h"

namespace economy::offers {
namespace {

using app::server_configs::IServerConfigsManager;
using app::startup::Entry;
using game_foundation::logger::ProjectLogger;

void InitializeOffers(IServerConfigsManager& configs, IOffersFacade& offers, IOffersPurchaseListener& purchases) {
    // Without the config neither part is initialized, so no purchase is credited to an offer
    // either.
    if (!configs.HasConfig("offers_config")) return ProjectLogger::LogError("Not found configs for offers");
    // Offers come first, so that they are set up before the listener can report a purchase to
    // them.
    offers.Initialize(configs.GetConfig<OffersConfigModel>("offers_config"));
    purchases.Initialize();
}

} // namespace

void RegisterServices(engine::Container& services) {
    services.Add<OffersFacade>().As<IOffersFacade>().As<core::serialize::IMementoController>();
    services.Add<OffersPurchaseListener>().As<IOffersPurchaseListener>();
    AddEntry(services, Entry::InitializeOffers, InitializeOffers);
}

} // namespace economy::offers
