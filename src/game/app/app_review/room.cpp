/*
 * Wires the review feature into the container and the startup. One facade serves three interfaces,
 * so the popup logic, the readers of its counters and the saving share the same state.
 */
#include "game/app/app_review/room.h"

#include "engine/device/device.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/app/app_review/app_review_facade.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::app_review {

static void AppReviewModuleInit(server_configs::IServerConfigsManager& configs, AppReviewFacade& review) {
    // Without the config the facade is never initialized here, so IsActive stays false and review
    // requests are refused; startup itself goes on.
    if (!configs.HasConfig("app_review_config"))
        return game_foundation::logger::ProjectLogger::LogError("Not found app_review_config");
    review.Initialize(configs.GetConfig<AppReviewConfigModel>("app_review_config"));
}

void RegisterServices(engine::Container& services) {
    services.Add<AppReviewStrategy>([](engine::Container& services) {
        return ChooseStrategy(engine::device::MemoryInMegabytes(), services.Get<engine::outside::IInAppReview>());
    });
    services.Add<AppReviewFacade>()
        .As<IAppReviewFacade>()
        .As<IAppReviewUserDataProvider>()
        .As<core::serialize::IMementoController>();
    startup::AddEntry(services, startup::Entry::AppReviewModuleInit, AppReviewModuleInit);
}

} // namespace app::app_review
