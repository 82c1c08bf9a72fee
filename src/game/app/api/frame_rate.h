#pragma once

namespace app {

// Frames a second that the game asks for.
constexpr int target_frame_rate = 45;

} // namespace app
