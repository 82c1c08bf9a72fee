#pragma once

#include "engine/waiting/task.h"

namespace ui_framework::values {

// Keeps an object alive until the next frame. Use it for objects that may be destroyed by their own code, such as a
// view whose button closes it.
inline void KeepForAFrame(std::shared_ptr<const void> object) {
    const auto keep = [](std::shared_ptr<const void> kept) -> engine::Task<> { co_await engine::NextFrame(); };
    keep(std::move(object)).Detach();
}

} // namespace ui_framework::values
