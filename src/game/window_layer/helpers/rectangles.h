// Named points of a rectangle on a canvas.
#pragma once

#include "engine/graphics/resources/sprite.h"
#include "engine/ui/rect_transform.h"

namespace window_layer::helpers {

NAMED_ENUM(RectTransformCornerTypes, std::int32_t, Center, BottomLeft, CenterLeft, TopLeft, TopCenter, TopRight,
           CenterRight, BottomRight, BottomCenter)

// Throws `ArgumentError` for an unknown one.
engine::Vector3 GetWorldCorner(const engine::ui::RectTransform& rectangle, RectTransformCornerTypes corner);
// The rectangle is then held where the picture is.
void ApplyPivotFromSprite(engine::ui::RectTransform& rectangle, const engine::graphics::Sprite& sprite);

} // namespace window_layer::helpers
