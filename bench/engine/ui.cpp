/*
 * Times the gallery from the packaged content in three ways: drawing it in a window, opening a new
 * copy, and stepping it without a window. Each case builds a Content, which registers the
 * component types, opens the bundles and finds the template by its path, and then has a World copy
 * that template. All loading is done before the timed loops.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/types.h"
#include "engine/assets/assets.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/types.h"
#include "engine/scene/types.h"
#include "engine/texts/types.h"
#include "engine/ui/graphic.h"
#include "engine/ui/types.h"

namespace engine::ui {
namespace {

struct Content {
    Content() : assets(CONTENT_FOLDER) {
        auto& types = TypeList::Common();
        scene::RegisterTypes(types);
        graphics::RegisterTypes(types);
        animation::RegisterTypes(types);
        // Without a qualifier this is the function of engine::ui, the namespace around it.
        RegisterTypes(types);
        texts::RegisterTypes(types);
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            bundles.push_back(assets.Open(file.path()));
    }
    // Asks the bundles in turn, and the first that knows the path decides; an empty guid means
    // that a bundle does not have it. An asset that is no template gives null, a path that no
    // bundle knows throws.
    std::shared_ptr<scene::Template> Find(const std::string& path) {
        for (const auto& bundle : bundles)
            if (const std::string guid = bundle->GuidByPath(path); !guid.empty())
                return std::dynamic_pointer_cast<scene::Template>(bundle->Load(guid));
        throw KeyError("there is no template " + path);
    }
    // Declared before the bundles, so that it is destroyed after them.
    assets::Assets assets;
    std::vector<std::shared_ptr<assets::Bundle>> bundles;
};

// The whole frame on a phone's screen, drawn without a graphics card when there is none.
void DrawGallery(benchmark::State& state) {
    Content content;
    scene::World world;
    auto& screen = world.Part<graphics::Screen>();
    if (!screen.OpenWindow("gallery", 1080, 1920)) return state.SkipWithError("there is no graphics driver");
    world.Copy(*content.Find("templates/gallery/gallery"));
    // Nearly half a second of game time (30 / 64), so that the work of the first frames is not
    // timed.
    for (int i = 0; i < 30; ++i) world.Step(1 / 64.f);
    for (auto _ : state) world.Step(1 / 64.f);
}
BENCHMARK(DrawGallery)->Unit(benchmark::kMillisecond)->UseRealTime();

// Copied, laid out and ready to draw.
void OpenGallery(benchmark::State& state) {
    Content content;
    scene::World world;
    const auto gallery = content.Find("templates/gallery/gallery");
    for (auto _ : state) {
        scene::SceneObject* const window = world.Copy(*gallery);
        world.Step(1 / 64.f);
        // No window is open here, so the shapes are asked for directly. Otherwise work that waits
        // for drawing could be missing from the time.
        for (Graphic* const graphic : window->FindAll<Graphic>()) graphic->Shape();
        state.PauseTiming();
        window->Destroy();
        world.Step(1 / 64.f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenGallery)->Unit(benchmark::kMillisecond);

// Nothing changes and nothing is drawn.
void GalleryAtRest(benchmark::State& state) {
    Content content;
    scene::World world;
    world.Copy(*content.Find("templates/gallery/gallery"));
    for (int i = 0; i < 30; ++i) world.Step(1 / 64.f);
    for (auto _ : state) world.Step(1 / 64.f);
}
BENCHMARK(GalleryAtRest)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace engine::ui
