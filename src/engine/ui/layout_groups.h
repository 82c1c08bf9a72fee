// Layouts for templates: rows, columns, grids, and sizes that follow the content.
#pragma once

#include "engine/ui/layout.h"

namespace engine::ui {

NAMED_ENUM(Alignment, int, UpperLeft, UpperCentre, UpperRight, MiddleLeft, Middle, MiddleRight, LowerLeft, LowerCentre,
           LowerRight)
// How a row or column sets the size of its children.
NAMED_ENUM(ChildSize, int,
           Own,       // keeps it
           Preferred, // gives them what they would like, less when there is no room
           Filling,   // shares out all the room
           Spread)    // keeps it and spaces them evenly

struct Padding {
    float left = 0, bottom = 0, right = 0, top = 0;
    static void Describe(auto& type) {
        type.Field("left", &Padding::left);
        type.Field("bottom", &Padding::bottom);
        type.Field("right", &Padding::right);
        type.Field("top", &Padding::top);
    }
};

// The base of rows, columns and grids. It wishes to be as large as its children need.
class LayoutGroup : public scene::Component, public ILayoutElement, public ILayoutController, public IRectListener {
public:
    Padding padding;
    Alignment alignment = Alignment::UpperLeft;

    // Call it after code has changed a field.
    void MarkChanged() { Layout::Mark(GetObject()); }

    void Awake() override { GetObject().GetOrAdd<RectTransform>(); }
    void Measure(Axis axis) final;
    LayoutWish Wish(Axis axis) const final { return wishes_[std::size_t(axis)]; }
    void OnEnable() override { MarkChanged(); }
    void OnDisable() override { Layout::MarkParent(GetObject()); }
    void OnRectChanged() override { MarkChanged(); }
    void OnChildrenChanged() override { MarkChanged(); }
    void OnAnimated() override { MarkChanged(); }

    static void Describe(auto& type) {
        type.Field("padding", &LayoutGroup::padding);
        type.Field("alignment", &LayoutGroup::alignment);
    }

protected:
    // The size that the children need, without the padding.
    virtual LayoutWish MeasureChildren(Axis axis) = 0;
    const std::vector<RectTransform*>& Children() const { return children_; }
    // The size of the area within the padding.
    float Room(Axis axis) const;
    // How much of the spare room comes before the children, by the alignment: 0, a half or 1.
    float AlignedPart(Axis axis) const;
    // Places a child along one axis. `start` is the distance from the upper left corner of the area within the padding.
    void Put(RectTransform& child, Axis axis, float start, float size) const;

private:
    std::vector<RectTransform*> children_;
    LayoutWish wishes_[2];
};

// Puts the children into a row or a column.
class LineLayout : public LayoutGroup {
public:
    float spacing = 0;
    ChildSize child_width = ChildSize::Preferred, child_height = ChildSize::Preferred;
    bool is_reversed = false;

    void Arrange(Axis axis) override;

    static void Describe(auto& type) {
        type.template Base<LayoutGroup>();
        type.Field("spacing", &LineLayout::spacing);
        type.Field("child_width", &LineLayout::child_width);
        type.Field("child_height", &LineLayout::child_height);
        type.Field("is_reversed", &LineLayout::is_reversed);
    }

protected:
    explicit LineLayout(Axis direction) : direction_(direction) {}
    LayoutWish MeasureChildren(Axis axis) override;

private:
    LayoutWish ChildWish(const RectTransform& child, Axis axis) const;
    Axis direction_;
};
struct HorizontalLayout final : LineLayout {
    HorizontalLayout() : LineLayout(Axis::Horizontal) {}
};
struct VerticalLayout final : LineLayout {
    VerticalLayout() : LineLayout(Axis::Vertical) {}
};

// Puts the children into cells of equal size, row by row.
class GridLayout final : public LayoutGroup {
public:
    Vector2 cell_size{100, 100}, spacing;
    int columns = 0; // 0: as many as fit

    void Arrange(Axis axis) override;

    static void Describe(auto& type) {
        type.template Base<LayoutGroup>();
        type.Field("cell_size", &GridLayout::cell_size);
        type.Field("spacing", &GridLayout::spacing);
        type.Field("columns", &GridLayout::columns);
    }

private:
    LayoutWish MeasureChildren(Axis axis) override;
    int Columns() const;
    int Rows() const;
};

// Wishes that a template states itself. A negative number is no wish.
class LayoutElement final : public scene::Component, public ILayoutElement, public ILayoutIgnorer {
public:
    Vector2 minimum{-1, -1}, preferred{-1, -1}, flexible{-1, -1};
    int priority = 1;
    bool is_ignored = false;

    void MarkChanged() { Layout::Mark(GetObject()); }

    LayoutWish Wish(Axis axis) const override;
    int LayoutPriority() const override { return priority; }
    bool IsIgnoredByLayout() const override { return is_ignored; }
    void OnEnable() override { MarkChanged(); }
    void OnDisable() override { MarkChanged(); }
    void OnAnimated() override { MarkChanged(); }

    static void Describe(auto& type) {
        type.Field("minimum", &LayoutElement::minimum);
        type.Field("preferred", &LayoutElement::preferred);
        type.Field("flexible", &LayoutElement::flexible);
        type.Field("priority", &LayoutElement::priority);
        type.Field("is_ignored", &LayoutElement::is_ignored);
    }
};

// Which of its own wishes a `ContentSizeFitter` makes the size of its object.
NAMED_ENUM(Fitting, int, None, Minimum, Preferred)
class ContentSizeFitter final : public scene::Component, public ISelfController, public IRectListener {
public:
    Fitting width = Fitting::None, height = Fitting::None;

    void Fit(Axis axis) override;
    void OnEnable() override { Layout::Mark(GetObject()); }
    void OnRectChanged() override { Layout::Mark(GetObject()); }
    void OnAnimated() override { Layout::Mark(GetObject()); }

    static void Describe(auto& type) {
        type.Field("width", &ContentSizeFitter::width);
        type.Field("height", &ContentSizeFitter::height);
    }
};

// How an `AspectKeeper` fits its object: by one of its sides, or inside or around the parent.
NAMED_ENUM(AspectMode, int, WidthGivesHeight, HeightGivesWidth, InsideParent, AroundParent)
class AspectKeeper final : public scene::Component, public ISelfController, public IRectListener {
public:
    AspectMode mode = AspectMode::WidthGivesHeight;
    float aspect = 1; // width by height

    void Fit(Axis axis) override;
    void OnEnable() override { Layout::Mark(GetObject()); }
    void OnRectChanged() override { Layout::Mark(GetObject()); }
    void OnAnimated() override { Layout::Mark(GetObject()); }

    static void Describe(auto& type) {
        type.Field("mode", &AspectKeeper::mode);
        type.Field("aspect", &AspectKeeper::aspect);
    }
};

} // namespace engine::ui
