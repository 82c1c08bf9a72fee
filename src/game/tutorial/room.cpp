/*
 * Wires the tutorial into the game: its asset types, its services, two steps of the game's start
 * and the analytics of visual steps. The launcher starts listening in one start entry and gets the
 * lessons in another. The scenario controller joins the two halves, registered as the player that
 * the launcher's provider looks for.
 */
#include "game/tutorial/room.h"

#include "engine/assets/registration.h"
#include "game/app/api/startup.h"
#include "game/game_analytics/api/raisers.h"
#include "game/tutorial/blocks/flow_blocks.h"
#include "game/tutorial/blocks/tutorial_blocks.h"
#include "game/tutorial/blocks/ui_blocks.h"
#include "game/tutorial/simple/tutorials.h"
#include "game/tutorial/steps/characters_controller.h"
#include "game/tutorial/steps/debug_page.h"
#include "game/tutorial/steps/visual_controller.h"
#include "game/tutorial/views/room.h"

namespace tutorial {
namespace {

using app::startup::AddEntry;
using app::startup::Entry;

// Tells of every visual step, as "core_gameplay_step_0_started" and "core_gameplay_step_0_ended_tap_to_continue".
void TutorialStepDetailedEventRaiser(game_analytics::raisers::EventRaiser& raiser,
                                     graph::ITutorialGraphScenarioController& lessons,
                                     steps::TutorialGraphVisualController& visuals) {
    struct Place {
        std::string step_name;
        int step_index = 0;
    };
    // Shared by the three listeners, which live on after this function returns.
    const auto place = std::make_shared<Place>();
    // Holds the raiser by reference, so the raiser must outlive the listeners that use this.
    const auto raise = [&raiser, place](const std::string& what) {
        raiser.Raise({{"event_name", "Campaign"},
                      {"step_name", place->step_name + "_step_" + engine::ToText(place->step_index) + what}});
    };
    // Assigning only the name sets the index back to 0, so each lesson counts its steps afresh.
    raiser.On(lessons.ScenarioStarted, [place](const std::string& id) { *place = {id}; });
    raiser.On(visuals.Started, [raise] { raise("_started"); });
    // The index grows after the event is raised, so the start and the end of a step bear the same
    // number. After "core_gameplay_step_0_ended_tap_to_continue" comes
    // "core_gameplay_step_1_started".
    raiser.On(visuals.Completed, [raise, place](const std::string& source) {
        raise("_ended_" + source);
        ++place->step_index;
    });
}

// `Assets` is fetched during registration, not later on demand, so it must be in the container
// before this is called.
void RegisterGraphServices(engine::Container& services) {
    engine::assets::RegisterDataAssetResource<graph::AllScenariosConfig>(
        services, services.Get<engine::assets::Assets>(), "Configs/Graph/AllScenariosConfig");
    // The commands are added while the factory is made, so whoever receives it finds all three
    // sets in place.
    services.Add<graph::GraphCommandsFactory>([](engine::Container& services) {
        auto commands = std::make_unique<graph::GraphCommandsFactory>(services);
        blocks::AddFlowCommands(*commands);
        blocks::AddUiCommands(*commands);
        blocks::AddTutorialCommands(*commands);
        return commands;
    });
    services.Add<graph::RunGraphCommandFactory>();
    services.Add<graph::ScenarioControllerProvider>();
    services.Add<graph::ScenarioLauncher>().As<graph::IScenarioLauncher>();
    // Works before or after the lessons are added: `Run` only subscribes, and the table is read
    // anew at each event.
    AddEntry(services, Entry::GraphInitialize, [](graph::ScenarioLauncher& launcher) { launcher.Run(); });
}

void RegisterStepServices(engine::Container& services) {
    using namespace steps;
    engine::assets::RegisterDataAssetResource<TutorialGraphConfig>(services, services.Get<engine::assets::Assets>(),
                                                                   "Configs/TutorialGraph/TutorialGraphConfig");
    services.Add<TutorialGraphDataRepositoryStorage>();
    services.Add<TutorialGraphTransactionHolder>();
    // One controller in several roles: the source of lesson events for analytics, the player for
    // `ScenarioControllerProvider`, and a part of the save.
    services.Add<TutorialGraphScenarioController>()
        .As<graph::ITutorialGraphScenarioController>()
        .As<graph::IGraphScenarioPlayer>()
        .As<core::serialize::IMementoController>();
    services.Add<TutorialGraphVisualController>().As<graph::ITutorialGraphVisualController>();
    services.Add<TutorialGraphCharactersVisualController>();
    services.Add<TutorialDebugMenu>().As<debug_menu::IDebugMenu>();
    game_analytics::raisers::AddRaiser(services, graph::CustomEventTriggerType::TutorialStepDetailed,
                                       TutorialStepDetailedEventRaiser);
}

} // namespace

// The block sets here are the same three whose commands `RegisterGraphServices` adds; a new set
// needs both.
void RegisterTypes(engine::TypeList& types) {
    types.Add<graph::GraphConfig, graph::AllScenariosConfig, steps::TutorialGraphConfig>();
    blocks::RegisterFlowBlocks(types);
    blocks::RegisterUiBlocks(types);
    blocks::RegisterTutorialBlocks(types);
    views::RegisterTypes(types);
}

void RegisterServices(engine::Container& services) {
    services.Add<simple::TutorialsFacade>().As<simple::ITutorialsFacade>().As<core::serialize::IMementoController>();
    RegisterGraphServices(services);
    RegisterStepServices(services);
    views::RegisterServices(services);
    AddLessonsEntry(services);
}

void AddLessonsEntry(engine::Container& services) {
    AddEntry(services, Entry::TutorialInitialize,
             [](graph::ScenarioLauncher& launcher, graph::AllScenariosConfig& all) {
                 // The launcher keeps the address of this config, so `all` must live as long as
                 // the lessons are in its table. Adding them again without `Clear` or a removal
                 // between would start each lesson twice. `GetConfig` throws when there is no
                 // config for the tutorial type.
                 launcher.AddScenarioConfig(all.GetConfig(graph::GraphScenarioType::Tutorial));
             });
}

} // namespace tutorial
