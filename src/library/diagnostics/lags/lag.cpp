/*
 * Turns a frame record into text, with its times in seconds to six decimals.
 */
#include "library/diagnostics/lags/lag.h"

#include <fmt/format.h>

namespace diagnostics::lags {

std::string FrameEventData::ToString() const {
    return fmt::format("Frame = {} Startup=({:.6f}s) FrameTime = ({:.6f}s)", Frame, Startup, FrameTime);
}

} // namespace diagnostics::lags
