/*
 * Brings an assembled application to the point where the first scene can start. Launch loads the
 * texts and sets up the static helpers, then builds the container and ties
 * ProjectContextInitializer to the first scene's resource. When that component starts, Begin waits
 * out the optional delay and hands the two loading windows to the launcher.
 */
#include "engine/assets/registration.h"
#include "engine/outside/native_watcher.h"
#include "engine/texts/texts.h"
#include "game/composition/composition.h"
#include "game/composition/first_scene.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/sudoku/board/board.h"

namespace composition {
namespace {

using engine::texts::Texts;
using game_foundation::formatting::TimeFormatter;

// Sets up what code reaches without the container, and clears it when this run of the game ends.
struct StaticServices {
    explicit StaticServices(Texts& texts) {
        TimeFormatter::SetTexts([&texts](std::string_view term) { return texts.Find(term); });
    }
    // The lambda refers to the world's Texts, so it is taken out before it can outlive them. The
    // layout flag is static too and would otherwise carry over into the next run.
    ~StaticServices() {
        TimeFormatter::SetTexts({});
        sudoku::board::SudokuGameLevelView::SpecificLayoutMode = false;
    }
};

} // namespace

// Start has already checked that services is not null.
engine::Routine ProjectContextInitializer::Begin() {
    using namespace screens::loading;
    if (start_delay_ > 0) co_await engine::Seconds(start_delay_);
    game_launcher_->Launch(services->Get<AppLoadingScreenWindowController>(),
                           services->Get<LoadingScreenWindowController>());
}

void Launch(engine::application::Application& application) {
    auto& services = application.services;
    // The watcher is the first service, so that it also reports a crash during the start.
    services.Get<engine::outside::INativeWatcher>();
    auto& assets = services.Get<engine::assets::Assets>();
    auto& texts = application.world.Part<Texts>();
    texts.Load(assets);
    services.AddShared(std::make_shared<StaticServices>(texts));
    services.Get<game_foundation::engine_events::IEngineEventRaiser>().Init(
        &services.Get<game_foundation::custom_events::ICustomEventsManager>());
    services.Build();

    engine::assets::RegisterComponentInNewTemplateResource<ProjectContextInitializer>(services, assets,
                                                                                      first_scene_path);
    // Without this pointer, Start would return without doing anything.
    services.Get<ProjectContextInitializer>().services = &services;
}

} // namespace composition
