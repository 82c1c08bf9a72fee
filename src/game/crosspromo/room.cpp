/*
 * Connects the cross-promotion with the rest of the game. The manager is registered without its
 * library and config; the start-up entry CrossPromoInit hands over both once the modules and
 * server configs can be asked for.
 */
#include "game/crosspromo/room.h"

#include "engine/base/container.h"
#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/crosspromo/debug_page.h"
#include "game/game_analytics/api/raisers.h"
#include "library/crosspromo/module.h"

namespace crosspromo {
namespace {

using namespace app::library_modules;
using namespace game_analytics::raisers;

void BuildCrossPromo(cross_promo::CrossPromoBuilder& builder,
                     app::project_config::ICustomBuildParametersManager& build) {
    // Full logs are for builds that are not releases.
    builder.SetLoggerFilter(FullLogIf(!build.IsReleaseBuild()));
}

// If the library is not found, Initialize is not called, and the manager stays without campaigns.
void CrossPromoInit(IMasterModuleController& registry, app::server_configs::IServerConfigsManager& configs,
                    StaticCrossPromoManager& promo) {
    // A module that could not be built has logged why. The game does without the other games then.
    if (const auto library = FindModule<cross_promo::ICrossPromo>(registry))
        promo.Initialize(library->StaticCrossPromo,
                         configs.GetConfig<StaticCrossPromoConfigModel>("static_cross_promo_config"));
}

// Passes on CampaignsChanged, so it fires only after loads that brought a new campaign, not after
// those that merely dropped some.
void StaticCrossPromoIconEventRaiser(EventRaiser& raiser, StaticCrossPromoManager& promo) {
    raiser.On(promo.CampaignsChanged, [&raiser] { raiser.Raise(); });
}

} // namespace

void RegisterServices(engine::Container& services) {
    ConfigureModule<cross_promo::CrossPromoController>(services, BuildCrossPromo);
    // One manager serves under both interfaces, so the saved state is that of the campaigns shown.
    services.Add<StaticCrossPromoManager>().As<IStaticCrossPromoManager>().As<core::serialize::IMementoController>();
    services.Add<StaticCrossPromoDebugMenu>().As<debug_menu::IDebugMenu>();
    AddEntry(services, app::startup::Entry::CrossPromoInit, CrossPromoInit);
    AddRaiser(services, Trigger::StaticCrossPromoCampaignsChanged, StaticCrossPromoIconEventRaiser);
}

} // namespace crosspromo
