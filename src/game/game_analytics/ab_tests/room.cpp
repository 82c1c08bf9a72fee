/*
 * Registers the A/B test manager as a service under both of its interfaces and adds an entry to
 * the start of the app that gives it its config. The container builds the manager from the session
 * number storage and a random provider that the manager owns. Nothing is read from the configs
 * until the start entry runs.
 */
#include "game/game_analytics/ab_tests/room.h"

#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/game_analytics/ab_tests/ab_tests_manager.h"

namespace game_analytics::ab_tests {

// `ValidateTests` gets no config of its own, so `Initialize` has to come first.
static void StartAbTests(app::server_configs::IServerConfigsManager& configs, AbTestsManager& tests) {
    tests.Initialize(configs.GetConfig<AbTestsConfigModel>("ab_tests_config"));
    tests.ValidateTests();
}

static std::unique_ptr<AbTestsManager> MakeManager(engine::Container& services) {
    return std::make_unique<AbTestsManager>(services.Get<app::sessions::ISessionNumberStorage>(),
                                            std::make_unique<game_foundation::random::RandomProvider>());
}

void RegisterServices(engine::Container& services) {
    services.Add<AbTestsManager>(MakeManager).As<IAbTestsManager>().As<core::serialize::IMementoController>();
    app::startup::AddEntry(services, app::startup::Entry::StartAbTests, StartAbTests);
}

} // namespace game_analytics::ab_tests
