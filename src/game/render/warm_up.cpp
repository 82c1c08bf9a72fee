#include "game/render/warm_up.h"

#include "engine/device/memory.h"
#include "engine/graphics/driver/kept_programs.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/waiting/waits.h"
#include "library/bundles/references/loading.h"

namespace render {

using namespace engine;

void ShaderWarmUp::RunAfter(app::startup::IGameInitializer& start) {
    start_ = start.InitializationFinished.Subscribe([this] {
        const auto& screen = world_.Part<graphics::Screen>();
        if ((screen.Window() || screen.IsWindowComing()) && screen.is_drawn) DrawSamples().Detach();
    });
}

Task<> ShaderWarmUp::DrawSamples() {
    while (world_.Part<graphics::Screen>().IsWindowComing()) co_await NextFrame();
    if (!world_.Part<graphics::Screen>().Window()) co_return;
    // The first tap must not wait for the samples to be loaded.
    co_await Seconds(0.1f);
    const auto pattern = co_await bundles::references::LoadRequired(settings_.samples);
    const Ref<scene::SceneObject> samples = pattern ? world_.Copy(*pattern) : nullptr;
    while (samples && !samples->Children().empty()) {
        co_await NextFrame();
        // A button under a finger must answer at once.
        if (!samples || !world_.Part<input::Input>().Touches().empty()) continue;
        const Ref<scene::SceneObject> sample = samples->Children().front();
        sample->SetActive(true);
        // Some samples make their mesh only when they start, in the next frame.
        co_await NextFrame();
        co_await EndOfFrame();
        if (sample) sample->Destroy();
    }
    if (samples) samples->Destroy();
    graphics::driver::ReleaseCompiler();
    device::GiveBackFreeMemory();
}

} // namespace render
