/*
 * Measures the duration of frames and shows it, either drawn directly on the screen or on two text
 * labels. `FPSDisplay` smooths the duration itself, while `FPSMeter` takes a sample at intervals
 * and averages the samples since the last reset.
 */
#include "game/game_foundation/engine_events/frame_rate.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

#include "engine/graphics/screen.h"

namespace game_foundation::engine_events {

// The first frame may take no time.
static float Rate(float delta_time) { return delta_time > 0 ? 1 / delta_time : 0; }

// Moves a tenth of the way to the latest duration. With frames of 0.02 s it goes from 0 to 0.002,
// then to 0.0038.
void FPSDisplay::Update(float) { delta_time_ += (GetWorld().LastStep().real - delta_time_) * 0.1f; }

void FPSDisplay::OnGui() {
    const int height = GetWorld().Part<engine::graphics::Screen>().Height();
    const float size = float(height * 2 / 100);
    const std::string text = fmt::format("{:.1f} ms ({:.0f} fps)", delta_time_ * 1000, Rate(delta_time_));
    ImGui::GetForegroundDrawList()->AddText(ImGui::GetFont(), size, {0, float(height) - size}, IM_COL32(0, 255, 0, 255),
                                            text.c_str());
}

void FPSMeter::Update(float) {
    const float seconds = GetWorld().LastStep().real;
    if (since_reset_ >= average_reset_period)
        checks_count_ = checks_sum_ = 0, since_reset_ = 0;
    else
        since_reset_ += seconds;
    if (since_update_ < update_rate) {
        since_update_ += seconds;
        return;
    }
    GetFps();
    // Subtracting keeps the surplus: 0.21 leaves 0.01 for the next interval.
    since_update_ -= update_rate;
}

void FPSMeter::GetFps() {
    const int fps = int(Rate(GetWorld().LastStep().real));
    // Counted before the division below, which would otherwise divide by zero after a reset.
    ++checks_count_;
    checks_sum_ += fps;
    if (current_fps) current_fps->SetText(engine::ToText(fps));
    if (average_fps) average_fps->SetText(engine::ToText(checks_sum_ / checks_count_));
}

} // namespace game_foundation::engine_events
