/*
 * Passes on the visibility reports of the renderer found on waking, and drops repeats.
 */
#include "game/window_layer/placement/visibility.h"

#include "engine/graphics/renderer.h"

namespace window_layer::placement {

void ObjectVisibilityHandler::Awake() {
    if (auto* const renderer = GetObject().Get<engine::graphics::Renderer>())
        reports_ = renderer->VisibilityChanged.Subscribe(this, &ObjectVisibilityHandler::Report);
}

void ObjectVisibilityHandler::Report(bool is_visible_now) {
    // The new value is stored before anyone is told, so listeners already read it from
    // `is_visible`.
    if (std::exchange(is_visible, is_visible_now) == is_visible_now) return;
    VisibilityChanged.Raise(is_visible_now);
    HandleVisibilityChanged(is_visible_now);
}

} // namespace window_layer::placement
