// What a player waits for when a window opens for the first time, besides the window's own building.
#include <benchmark/benchmark.h>

#include "engine/scene/world.h"
#include "game/composition/composition.h"
#include "library/bundles/control/manager.h"
#include "library/bundles/delivery/backend_server.h"
#include "library/bundles/references/loading.h"
#include "library/core/io/hash_utils.h"

namespace {

void FirstOpeningOfAWindow(benchmark::State& state) {
    composition::RegisterTypes();
    engine::files::SetDataFolder(std::filesystem::temp_directory_path() / "number_grove_bench");
    const bundles::references::SceneObjectReference window(core::io::ComputeMD5Hash("asset:templates/looks/window"));
    bundles::delivery::BackendServer server([] { return nullptr; });
    engine::scene::World world;
    // Declared before the library, so that at the end of the function the library is destroyed
    // first, in the same order as in the loop.
    std::unique_ptr<engine::assets::Assets> assets;
    std::shared_ptr<bundles::control::BundleResourcesManager> library;
    for (auto _ : state) {
        state.PauseTiming();
        // The old library has to go first, for it was built from the assets that the next line
        // destroys.
        library = nullptr;
        // Both are made anew in each pass and with the timer paused: a library kept from the pass
        // before could already hold the window, and the opening would no longer be a first one.
        assets = std::make_unique<engine::assets::Assets>(CONTENT_FOLDER);
        library = bundles::control::BundleResourcesManager::Build({.assets = *assets, .server = server});
        state.ResumeTiming();
        if (!bundles::references::LoadResource(window)->IsSuccess()) state.SkipWithError("there is no window");
    }
}
BENCHMARK(FirstOpeningOfAWindow)->Unit(benchmark::kMillisecond)->Iterations(50);

} // namespace
