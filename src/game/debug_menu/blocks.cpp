/*
 * Draws facts as labels of name and value, and a clock whose offset the tester can change.
 */
#include "game/debug_menu/api/blocks.h"

namespace debug_menu {

void DrawFact(std::string_view name, std::string_view value) {
    gui::DrawLabelField(fmt::format("{}: {}", name, value));
}

void DrawFact(std::string_view name, engine::DateTime value) { DrawFact(name, Format(value, "yyyy-MM-dd HH:mm:ss")); }

void DrawDebugClock(game_foundation::clock::ITimeProvider& time) {
    DrawFact("Local Time", time.GetNowDateTime());
    const std::int64_t offset = time.DebugSecondsValue();
    const std::int64_t wanted =
        gui::DrawIntFieldWithIncDecButtons(offset, "Debug Seconds", gui::ScreenWidth() * 0.3f, {60, 3600, 86400});
    // Only the difference is added: with an offset of 60, a press on +3600 makes `wanted` 3660 and
    // adds 3600.
    if (wanted != offset) time.AddFakeSeconds(wanted - offset);
    if (gui::DrawFlexibleButton("Reset Debug Time")) time.ResetFakeSeconds();
}

} // namespace debug_menu
