/*
 * Spreads the children around a circle whose radius leaves room for the largest of them.
 */
#include "library/shader_effects/canvas/radial_layout.h"

namespace shader_effects {

using namespace engine;
using ui::Axis;

float UIRadialLayout::GetRadius(Axis axis) const {
    return Radius() - (axis == Axis::Horizontal ? largest_child_.x : largest_child_.y) / 2;
}

// Places the children in the second pass of the layout, when their heights are known as well.
void UIRadialLayout::Arrange(Axis axis) {
    if (axis == Axis::Horizontal) return;
    std::vector<ui::RectTransform*> children;
    ui::Layout::Collect(GetObject(), children);
    // Measured before `GetRadius`, which reads it.
    largest_child_ = {};
    for (const ui::RectTransform* const child : children)
        largest_child_ = {std::max(largest_child_.x, child->Size().x), std::max(largest_child_.y, child->Size().y)};

    // The longer side picks the axis. In a rectangle of 200 by 100 with a largest child 20 wide,
    // the radius is 50 - 10 = 40.
    const float radius = GetRadius(Size().x > Size().y ? Axis::Horizontal : Axis::Vertical);
    for (std::size_t i = 0; i < children.size(); ++i) {
        // Four children stand at 0, 90, 180 and 270 degrees.
        const float angle = 360 / float(children.size()) * float(i) * radians_a_degree;
        children[i]->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        children[i]->SetAnchoredPosition({radius * std::cos(angle), radius * std::sin(angle)});
    }
}

} // namespace shader_effects
