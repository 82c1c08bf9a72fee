// Named points of a rectangle on a canvas.
#pragma once

#include "engine/graphics/resources/sprite.h"
#include "engine/ui/rect_transform.h"

namespace window_layer::placement {

NAMED_ENUM(RectTransformCornerTypes, std::int32_t, Center, BottomLeft, CenterLeft, TopLeft, TopCenter, TopRight,
           CenterRight, BottomRight, BottomCenter)

// Throws `ArgumentError` for a number that is no corner.
engine::Vector3 GetWorldCorner(const engine::ui::RectTransform& rectangle, RectTransformCornerTypes corner);
// Gives the rectangle the pivot that the sprite was drawn with.
void ApplyPivotFromSprite(engine::ui::RectTransform& rectangle, const engine::graphics::Sprite& sprite);

} // namespace window_layer::placement
