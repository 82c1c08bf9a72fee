/*
 * Smooths the time of the engine's steps and draws it with controls for the frame rate. Initialize
 * subscribes, and from then on measuring goes on whether or not the page is shown; Draw only reads
 * the result.
 */
#include "game/debug_menu/pages/fps.h"

#include <thread>

#include "engine/graphics/screen.h"
#include "game/debug_menu/api/blocks.h"

namespace debug_menu {

void FpsDebugMenu::Initialize() {
    // Each update goes a tenth of the way: from 16 ms, one step of 116 ms gives 26 ms.
    frames_ = events_.EngineUpdate.Subscribe(
        [this](float) { smoothed_seconds_ += (application_.world.LastStep().real - smoothed_seconds_) * 0.1f; });
}

void FpsDebugMenu::Draw() {
    gui::DrawLabelField(fmt::format("{:.1f} ms ({:.0f} fps)", smoothed_seconds_ * 1000,
                                    smoothed_seconds_ > 0 ? 1 / smoothed_seconds_ : 0));
    gui::Space(10);
    const auto rate =
        gui::DrawIntFieldWithIncDecButtons(target_rate_, "Set target FPS", gui::ScreenWidth() * 0.2f, {-10, 10});
    // Stores the new rate, and calls the application only when it has changed.
    if (std::exchange(target_rate_, rate) != rate) application_.SetFrameRate(float(rate));
    gui::Space(10);
    const auto& screen = application_.world.Part<engine::graphics::Screen>();
    DrawFact("Screen width", screen.Width());
    DrawFact("Screen height", screen.Height());
    DrawFact("Native screen width", quality_.NativeScreenResolution().x);
    DrawFact("Native screen height", quality_.NativeScreenResolution().y);
    if (gui::DrawFlexibleButton("simulate lag")) std::this_thread::sleep_for(std::chrono::milliseconds(1100));
}

} // namespace debug_menu
