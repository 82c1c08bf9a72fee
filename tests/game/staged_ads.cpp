/*
 * Registers the staged advertisements and their scenario in the application's container.
 */
#include "tests/game/staged_ads.h"

#include "game/window_layer/infrastructure/window_system.h"

namespace screens {

using ui_framework::navigation::BaseScenario;
using window_layer::AllScenarios;

void WithAds(engine::application::Application& application) {
    application.services.Add<StagedAds>().As<ads::IAdManager>();
    application.services.Add<StagedAdvertisement>();
    application.services.Add<AllScenarios>([](engine::Container& services) {
        auto scenarios = engine::Container::Make<AllScenarios>(services);
        BaseScenario* const staged = &services.Get<StagedAdvertisement>();
        // The scenario with the same token gives up its place in the list to the staged one; the
        // others and their order stay as they are.
        std::ranges::replace(scenarios->list, staged->ScenarioToken(), staged, &BaseScenario::ScenarioToken);
        return scenarios;
    });
}

} // namespace screens
