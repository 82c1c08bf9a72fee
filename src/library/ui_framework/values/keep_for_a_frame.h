#pragma once

#include "engine/waiting/task.h"

namespace ui_framework::values {

// For an object whose own code may be what ends it, such as a view that was clicked: it goes when that is over.
inline void KeepForAFrame(std::shared_ptr<const void> object) {
    const auto keep = [](std::shared_ptr<const void> kept) -> engine::Task<> { co_await engine::NextFrame(); };
    keep(std::move(object)).Detach();
}

} // namespace ui_framework::values
