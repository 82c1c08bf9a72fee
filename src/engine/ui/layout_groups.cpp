/*
 * Measures and places the children of rows, columns and grids, and sizes objects by their wishes
 * or by an aspect. A group first goes through `Measure`, which collects the children in the
 * horizontal pass and stores a wish for each axis, and later through `Arrange`, which divides the
 * room within the padding and hands each child to `Put`. Both work on the same list of children,
 * so the horizontal `Measure` has to come first. The fitters at the end change the rectangle of
 * their own object instead.
 */
#include "engine/ui/layout_groups.h"

namespace engine::ui {

static float& Along(Vector2& vector, Axis axis) { return axis == Axis::Horizontal ? vector.x : vector.y; }
static float Along(const Vector2& vector, Axis axis) { return axis == Axis::Horizontal ? vector.x : vector.y; }

// Adds the rectangle when the object has none, so callers need no check.
static RectTransform& RectOf(const scene::Component& component) {
    return component.GetObject().GetOrAdd<RectTransform>();
}

// --- LayoutGroup ---

void LayoutGroup::Measure(Axis axis) {
    // The vertical pass and both calls of `Arrange` reuse this list, which works because widths
    // are measured before heights.
    if (axis == Axis::Horizontal) Layout::Collect(GetObject(), children_);
    LayoutWish wish = MeasureChildren(axis);
    const float frame = axis == Axis::Horizontal ? padding.left + padding.right : padding.bottom + padding.top;
    // The padding is a length, so it adds to these two, but not to `flexible`, which is a share.
    wish.minimum += frame;
    wish.preferred += frame;
    wishes_[std::size_t(axis)] = wish;
}

// Negative when the padding is larger than the rectangle.
float LayoutGroup::Room(Axis axis) const {
    const Vector2 size = RectOf(*this).Size();
    return axis == Axis::Horizontal ? size.x - padding.left - padding.right : size.y - padding.bottom - padding.top;
}

// Relies on the order of `Alignment`, three to a line from the top. `MiddleRight` is 5: 5 % 3 = 2
// gives 1 across, 5 / 3 = 1 gives a half down. The conversion to float comes before the last
// division, or the half would be lost.
float LayoutGroup::AlignedPart(Axis axis) const {
    return float(axis == Axis::Horizontal ? int(alignment) % 3 : int(alignment) / 3) / 2;
}

// Pins both anchors to the parent's upper left corner on this axis, so that the size delta is the
// size itself; the other axis keeps its values. Up is positive, so vertical places are negative:
// with a top padding of 10, a start of 20, a size of 40 and the pivot in the middle, the child
// lands at -(10 + 20 + 20) = -50.
void LayoutGroup::Put(RectTransform& child, Axis axis, float start, float size) const {
    const bool is_across = axis == Axis::Horizontal;
    Vector2 minimum = child.MinimumAnchor(), maximum = child.MaximumAnchor(), size_delta = child.SizeDelta();
    Along(minimum, axis) = Along(maximum, axis) = is_across ? 0.f : 1.f;
    Along(size_delta, axis) = size;
    child.SetAnchors(minimum, maximum);
    child.SetSizeDelta(size_delta);
    Vector2 position = child.AnchoredPosition();
    Along(position, axis) = is_across ? padding.left + start + child.Pivot().x * size
                                      : -(padding.top + start + (1 - child.Pivot().y) * size);
    child.SetAnchoredPosition(position);
}

// --- LineLayout ---

LayoutWish LineLayout::ChildWish(const RectTransform& child, Axis axis) const {
    const ChildSize rule = axis == Axis::Horizontal ? child_width : child_height;
    LayoutWish wish;
    // The present size is minimum and preferred at once, so such a child never shrinks.
    if (rule == ChildSize::Own || rule == ChildSize::Spread)
        wish = {Along(child.Size(), axis), Along(child.Size(), axis), 0};
    else
        wish = Layout::WishOf(child.GetObject(), axis);
    // Each child gets at least one share. A child that wishes for 3 still gets three times as much
    // as one without a wish.
    if (rule == ChildSize::Filling || rule == ChildSize::Spread) wish.flexible = std::max(wish.flexible, 1.f);
    return wish;
}

LayoutWish LineLayout::MeasureChildren(Axis axis) {
    LayoutWish sum{0, 0, 0};
    for (const RectTransform* const child : Children()) {
        const LayoutWish wish = ChildWish(*child, axis);
        // Lengths add up along the line, and the largest counts across it. Children that are 50
        // and 80 wide, with a spacing of 10, need 140 in a row but 80 in a column.
        if (axis == direction_) {
            sum.minimum += wish.minimum;
            sum.preferred += wish.preferred;
            sum.flexible += wish.flexible;
        } else {
            sum.minimum = std::max(sum.minimum, wish.minimum);
            sum.preferred = std::max(sum.preferred, wish.preferred);
            sum.flexible = std::max(sum.flexible, wish.flexible);
        }
    }
    // There is one gap fewer than there are children. Without the check for none, the unsigned
    // size would wrap around to a huge number.
    if (axis == direction_ && !Children().empty()) {
        const float gaps = spacing * float(Children().size() - 1);
        sum.minimum += gaps;
        sum.preferred += gaps;
    }
    return sum;
}

void LineLayout::Arrange(Axis axis) {
    const ChildSize rule = axis == Axis::Horizontal ? child_width : child_height;
    const float room = Room(axis);
    const auto put = [&](RectTransform& child, float start, float slot) {
        // With `Spread` the slot grows but the child doesn't, so it is aligned within its slot.
        const float size = rule == ChildSize::Spread ? Along(child.Size(), axis) : slot;
        Put(child, axis, start + (slot - size) * AlignedPart(axis), size);
    };
    if (axis != direction_) {
        for (RectTransform* const child : Children()) {
            const LayoutWish wish = ChildWish(*child, axis);
            // With a minimum of 50 and a preferred size of 100, a room of 80 gives 80 and a room
            // of 300 gives 100, or 300 if the child is flexible. A room of 30 gives 50, and the
            // child sticks out.
            const float size =
                wish.flexible > 0 ? std::max(room, wish.minimum) : std::clamp(room, wish.minimum, wish.preferred);
            put(*child, (room - size) * AlignedPart(axis), size);
        }
        return;
    }

    // These sums leave out the padding, as `room` does; the stored wishes include it.
    const LayoutWish all = MeasureChildren(axis);
    const float left_over = std::max(0.f, room - all.preferred);
    const float each = all.flexible > 0 ? left_over / all.flexible : 0;
    // Two children with a minimum of 50 and a preferred size of 100 in a room of 150: `relaxed` is
    // (150 - 100) / (200 - 100) = 0.5, and both get 75. In a room of 240 with shares of 1 and 3,
    // `each` is 40 / 4 = 10, and they get 110 and 130. Equal sums give 1, which avoids a division
    // by zero.
    const float relaxed =
        all.preferred > all.minimum ? std::clamp((room - all.minimum) / (all.preferred - all.minimum), 0.f, 1.f) : 1;
    // Flexible children use up the spare room, so nothing is left to align. When even the minimum
    // doesn't fit, the start turns negative unless the alignment part is 0, and centred children
    // stick out on both sides.
    float start = all.flexible > 0 ? 0 : (room - std::clamp(room, all.minimum, all.preferred)) * AlignedPart(axis);
    for (std::size_t i = 0, count = Children().size(); i < count; ++i) {
        RectTransform& child = *Children()[is_reversed ? count - 1 - i : i];
        const LayoutWish wish = ChildWish(child, axis);
        const float slot = std::lerp(wish.minimum, wish.preferred, relaxed) + wish.flexible * each;
        put(child, start, slot);
        start += slot + spacing;
    }
}

// --- GridLayout ---

int GridLayout::Columns() const {
    // At least 1, even without children, because `Rows` divides by the result and the clamp below
    // needs an upper limit of 1 or more.
    const int count = std::max(1, int(Children().size()));
    if (columns > 0) return std::min(columns, count);
    const float step = cell_size.x + spacing.x;
    // The last column has no gap after it, so one gap is added to the room: cells of 100 with gaps
    // of 10 fit three times into 320, as 330 / 110 = 3. The small extra keeps rounding from losing
    // a column that just fits.
    return step > 0 ? std::clamp(int((Room(Axis::Horizontal) + spacing.x + 0.001f) / step), 1, count) : count;
}
// Rounds up: 7 children in 3 columns take (7 + 2) / 3 = 3 rows.
int GridLayout::Rows() const { return (int(Children().size()) + Columns() - 1) / Columns(); }

LayoutWish GridLayout::MeasureChildren(Axis axis) {
    const auto length = [&](int cells) {
        return std::max(0.f, float(cells) * (Along(cell_size, axis) + Along(spacing, axis)) - Along(spacing, axis));
    };
    // The number of rows can depend on the width of the object, which therefore has to be set by
    // now.
    if (axis == Axis::Vertical) return {length(Rows()), length(Rows()), 0};
    // Without a number of columns it would like to be as square as it can.
    const int count = int(Children().size());
    // Ten children would like four columns, the root of 10 rounded up. The minimum is then a
    // single column, so the grid can become narrow and wrap.
    const int wanted = columns > 0 ? std::min(columns, count) : int(std::ceil(std::sqrt(float(count))));
    return {length(columns > 0 ? wanted : std::min(1, count)), length(wanted), 0};
}

void GridLayout::Arrange(Axis axis) {
    const int in_row = Columns(), lines = axis == Axis::Horizontal ? in_row : Rows();
    const float size = Along(cell_size, axis), step = size + Along(spacing, axis);
    const float taken = float(lines) * step - Along(spacing, axis);
    // The block of cells is aligned as a whole. An incomplete last row still begins in the first
    // column.
    const float start = (Room(axis) - taken) * AlignedPart(axis);
    for (int i = 0; i < int(Children().size()); ++i)
        Put(*Children()[std::size_t(i)], axis, start + step * float(axis == Axis::Horizontal ? i % in_row : i / in_row),
            size);
}

// --- the others ---

LayoutWish LayoutElement::Wish(Axis axis) const {
    return {Along(minimum, axis), Along(preferred, axis), Along(flexible, axis)};
}

void ContentSizeFitter::Fit(Axis axis) {
    const Fitting fitting = axis == Axis::Horizontal ? width : height;
    if (fitting == Fitting::None) return;
    // Wishes of other components on the same object count, so a fitter beside a `LayoutGroup`
    // wraps the object around its children.
    const LayoutWish wish = Layout::WishOf(GetObject(), axis);
    RectTransform& rect = RectOf(*this);
    Vector2 size = rect.Size();
    Along(size, axis) = fitting == Fitting::Minimum ? wish.minimum : wish.preferred;
    rect.SetSize(size);
}

void AspectKeeper::Fit(Axis axis) {
    if (aspect <= 0) return;
    RectTransform& rect = RectOf(*this);
    const Vector2 size = rect.Size();
    if (mode == AspectMode::WidthGivesHeight) {
        // Waits for the vertical pass, when the width has been laid out.
        if (axis == Axis::Vertical) rect.SetSize({size.x, size.x / aspect});
        return;
    }
    if (mode == AspectMode::HeightGivesWidth) {
        if (axis == Axis::Horizontal) rect.SetSize({size.y * aspect, size.y});
        return;
    }
    const scene::SceneObject* const above = GetObject().Parent();
    const RectTransform* const parent = above ? above->Get<RectTransform>() : nullptr;
    // The other two modes set both sides at once, in the horizontal pass.
    if (!parent || axis == Axis::Vertical) return;
    const Vector2 room = parent->Size();
    const bool is_room_wider = room.x > room.y * aspect;
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetAnchoredPosition({0, 0});
    // With an aspect of 2 in a parent of 300 by 100, the room is wider than 100 * 2. Inside, the
    // height decides and gives 200 by 100; around, the width decides and gives 300 by 150.
    rect.SetSize(is_room_wider == (mode == AspectMode::InsideParent) ? Vector2{room.y * aspect, room.y}
                                                                     : Vector2{room.x, room.x / aspect});
}

} // namespace engine::ui
