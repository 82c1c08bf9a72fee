/*
 * Works out named points of a rectangle from its four world corners, and turns a sprite's pivot
 * into a rectangle's.
 */
#include "game/window_layer/placement/rectangles.h"

namespace window_layer::placement {

engine::Vector3 GetWorldCorner(const engine::ui::RectTransform& rectangle, RectTransformCornerTypes corner) {
    // The two corners between which each point lies half way, counted clockwise from the bottom left.
    static constexpr std::pair<std::size_t, std::size_t> ends[]{{0, 2}, {0, 0}, {0, 1}, {1, 1}, {1, 2},
                                                                {2, 2}, {2, 3}, {3, 3}, {0, 3}};
    // A negative number becomes a huge one in this cast, so it is refused too.
    if (std::size_t(corner) >= std::size(ends))
        throw engine::ArgumentError("Invalid corner type: " + engine::ToText(corner));
    const auto corners = rectangle.WorldCorners();
    // The table follows the order of the enum, so both must change together. `TopCenter` is 4 and
    // takes corners 1 and 2, the two upper ones.
    const auto [one, other] = ends[std::size_t(corner)];
    return (corners[one] + corners[other]) * 0.5f;
}

void ApplyPivotFromSprite(engine::ui::RectTransform& rectangle, const engine::graphics::Sprite& sprite) {
    const engine::graphics::SpriteCut& cut = sprite.Cut();
    // The rectangle wants shares of its size: a pivot at 32 in a cut 128 wide becomes 0.25.
    rectangle.SetPivot({cut.pivot.x / cut.place.width, cut.pivot.y / cut.place.height});
}

} // namespace window_layer::placement
