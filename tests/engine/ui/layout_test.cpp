/*
 * Checks where rectangles end up when their parents, their contents or the screen change. Most
 * tests build a small tree, run one Frame so that the layouts do their work, and compare places
 * measured from the parent's lower left corner. Anchored rectangles and fresh copies are checked
 * without a frame, as they must be right at once. Settings written straight into a component's
 * fields need a call such as MarkChanged before the frame.
 */
#include "engine/graphics/screen.h"
#include "engine/ui/layout_groups.h"
#include "tests/engine/ui/ui_test.h"

namespace engine::ui {
namespace {

using scene::SceneObject;

struct LayoutTest : UiTest {
    // The minimum is half the preferred size, which leaves a layout room to squeeze. The rectangle
    // itself starts at 10 by 10, the size that ChildSize::Own keeps.
    static RectTransform& Child(SceneObject& parent, Vector2 preferred, Vector2 flexible = {-1, -1}) {
        RectTransform& rect = NewRect(parent, {0, 0, 10, 10});
        auto& element = rect.GetObject().Add<LayoutElement>();
        element.preferred = preferred;
        element.minimum = preferred * 0.5f;
        element.flexible = flexible;
        return rect;
    }
    // From the parent's lower left corner.
    static Rectangle Place(const RectTransform& rect) {
        const Rectangle& room = rect.GetObject().Parent()->Get<RectTransform>()->Rect();
        // The local position runs from pivot to pivot. Adding the child's corner and taking away
        // the parent's turns it into corner to corner. Rotation and scale are not considered.
        const Vector2 corner = rect.GetObject().LocalPosition().XY() + rect.Rect().Corner() - room.Corner();
        return {corner.x, corner.y, rect.Size().x, rect.Size().y};
    }
};

TEST_F(LayoutTest, RectanglesFollowTheEdgesOfTheirParent) {
    RectTransform& parent = NewRect(canvas, {100, 100, 200, 400});
    RectTransform& child = parent.GetObject().NewChild("child").Add<RectTransform>();
    child.SetAnchors({0, 1}, {1, 1});
    child.SetSizeDelta({-20, 50});
    child.SetAnchoredPosition({0, -40});
    // The anchors span the parent's top edge, so the width is 200 - 20 = 180 and the height is 50.
    // The middle is 40 below the top, which puts the lower edge at 400 - 40 - 25 = 335.
    EXPECT_EQ(Place(child), Rectangle(10, 335, 180, 50));
    parent.SetSize({300, 500});
    EXPECT_EQ(Place(child), Rectangle(10, 435, 280, 50));
    EXPECT_THAT(child.WorldCorners()[2], IsNear(Vector2(390, 585)));

    // Who moves the object moves the rectangle.
    child.GetObject().SetPosition({200, 300});
    const Vector2 moved = child.AnchoredPosition();
    parent.SetSize({300, 600});
    EXPECT_EQ(child.AnchoredPosition(), moved);
    // The new offset from the top edge is kept, so the child rises by the 100 that the parent
    // grew.
    EXPECT_THAT(child.GetObject().Position(), IsNear(Vector2(200, 400)));
}

TEST_F(LayoutTest, CopiesFitTheirNewParent) {
    const auto pattern = scene::World::NewPattern("window");
    pattern->Add<RectTransform>().Cover(40);
    auto& title = pattern->NewChild("title").Add<RectTransform>();
    title.SetAnchors({0.5f, 1}, {0.5f, 1});
    title.SetAnchoredPosition({0, -100});

    SceneObject& window = world.Copy(*pattern, &canvas);
    // A margin of 40 on each side of a 1080 by 1920 canvas. The pattern had no parent to measure,
    // so the size is worked out for the copy.
    EXPECT_EQ(window.Get<RectTransform>()->Size(), Vector2(1000, 1840));
    EXPECT_THAT(window.FindChild("title")->Position(), IsNear(Vector2(540, 1780)));
    // Local zero is the window's middle, 920 below its top edge, and the anchored position has to
    // follow.
    window.FindChild("title")->SetLocalPosition({0, 0});
    SceneObject& second = world.Copy(window, &NewRect(canvas, {0, 0, 500, 500}).GetObject());
    // The second window is 420 high around 250, so its top is at 250 + 210, and the title keeps
    // its 920 below that.
    EXPECT_THAT(second.FindChild("title")->Position(), IsNear(Vector2(250, 250 - 920 + 210)));

    second.SetParent(&canvas, scene::Placement::KeepLocal);
    EXPECT_EQ(second.Get<RectTransform>()->Size(), Vector2(1000, 1840));
    EXPECT_THAT(second.Position(), IsNear(Vector2(540, 960)));
}

TEST_F(LayoutTest, CanvasesScaleWithTheScreen) {
    auto& screen = world.Part<graphics::Screen>();
    auto& scaler = *canvas.Get<CanvasScaler>();
    struct Case {
        ScreenMatchMode mode;
        float match;
        Vector2 screen, size;
    };
    // The sizes follow from a reference of 1080 by 1920. For 1440 by 3088 the ratios are 1.333 and
    // 1.608: Expand divides by the smaller, giving 1080 by 2316, and Shrink by the larger. A match
    // of 0 takes the width's ratio and 1 the height's. Halfway between the ratios 2 and 0.5 is 1,
    // so they are blended by factors and not by a plain average.
    const Case cases[] = {
        {ScreenMatchMode::Expand, 0, {1440, 3088}, {1080, 2316}},
        {ScreenMatchMode::Expand, 0, {1600, 2560}, {1200, 1920}},
        {ScreenMatchMode::Shrink, 0, {1440, 3088}, {895.3368f, 1920}},
        {ScreenMatchMode::MatchWidthOrHeight, 0, {1440, 1920}, {1080, 1440}},
        {ScreenMatchMode::MatchWidthOrHeight, 1, {1440, 1920}, {1440, 1920}},
        {ScreenMatchMode::MatchWidthOrHeight, 0.5f, {2160, 960}, {2160, 960}},
    };
    for (const Case& c : cases) {
        screen.SetPhone(int(c.screen.x), int(c.screen.y));
        scaler.match_mode = c.mode;
        scaler.match = c.match;
        Frame();
        EXPECT_THAT(canvas.Get<RectTransform>()->Size(), IsNear(c.size)) << ToText(c.mode) << " " << c.match;
        // Whatever the canvas's own size, its scale makes its far corner meet that of the screen.
        EXPECT_THAT(canvas.Get<RectTransform>()->WorldCorners()[2], IsNear(c.screen));
    }
}

TEST_F(LayoutTest, ACanvasKnowsItsSizeAsSoonAsItIsThere) {
    world.Part<graphics::Screen>().SetPhone(2160, 3840);
    const auto pattern = scene::World::NewPattern("canvas");
    pattern->Add<Canvas>();
    pattern->Add<CanvasScaler>();
    // No frame has run, so the size comes from the copying itself: 2160 by 3840 at a scale of 2.
    EXPECT_EQ(world.Copy(*pattern).Get<RectTransform>()->Size(), Vector2(1080, 1920));
}

TEST_F(LayoutTest, RowsAndColumnsShareOutTheirRoom) {
    struct Case {
        ChildSize rule;
        float width;
        Rectangle first, second;
    };
    // The preferred widths are 100 and 60 with 10 between them. In a row of 100 the minimums 50
    // and 30 leave 10 to share, in proportion to the missing 50 and 30: 6.25 and 3.75. Filling
    // splits the spare 30 of 200 evenly, 15 each. Spread has 200 to spare at a width of 230 and
    // puts 50 on either side of each child, besides the spacing.
    const Case cases[] = {
        {ChildSize::Own, 200, {85, 45, 10, 10}, {105, 45, 10, 10}},
        {ChildSize::Preferred, 200, {15, 30, 100, 40}, {125, 40, 60, 20}},
        {ChildSize::Preferred, 100, {0, 30, 56.25f, 40}, {66.25f, 40, 33.75f, 20}},
        {ChildSize::Filling, 200, {0, 0, 115, 100}, {125, 0, 75, 100}},
        {ChildSize::Spread, 230, {50, 45, 10, 10}, {170, 45, 10, 10}},
    };
    for (const Case& c : cases) {
        SceneObject& row = NewRect(canvas, {0, 0, c.width, 100}).GetObject();
        auto& layout = row.Add<HorizontalLayout>();
        layout.alignment = Alignment::Middle;
        layout.spacing = 10;
        layout.child_width = layout.child_height = c.rule;
        const RectTransform& first = Child(row, {100, 40});
        const RectTransform& second = Child(row, {60, 20});
        Frame();
        EXPECT_EQ(Place(first), c.first) << ToText(c.rule) << " " << c.width;
        EXPECT_EQ(Place(second), c.second) << ToText(c.rule) << " " << c.width;
    }
}

TEST_F(LayoutTest, AChangedChildResizesTheLayoutsAroundIt) {
    SceneObject& list = NewRect(canvas, {0, 0, 300, 100}).GetObject();
    list.Add<VerticalLayout>().padding = {5, 6, 7, 8};
    list.Add<ContentSizeFitter>().height = Fitting::Preferred;
    SceneObject& row = list.NewChild("row");
    row.Add<HorizontalLayout>();
    const RectTransform& tall = Child(row, {50, 70});
    Child(list, {50, 30});
    Frame();
    // The row takes its height from its child, so 70 + 30 and a vertical padding of 6 + 8 make
    // 114.
    EXPECT_EQ(list.Get<RectTransform>()->Size(), Vector2(300, 114));

    tall.GetObject().Get<LayoutElement>()->preferred.y = 90;
    // Writing the field tells nobody. This call makes the list two levels up measure again.
    tall.GetObject().Get<LayoutElement>()->MarkChanged();
    Frame();
    EXPECT_EQ(list.Get<RectTransform>()->Size(), Vector2(300, 134));
    tall.GetObject().SetActive(false);
    Frame();
    // An empty row has no height, so 30 + 14 remain, and destroying the row afterwards changes
    // nothing.
    EXPECT_EQ(list.Get<RectTransform>()->Size(), Vector2(300, 44));
    row.Destroy();
    Frame();
    EXPECT_EQ(list.Get<RectTransform>()->Size(), Vector2(300, 44));
}

TEST_F(LayoutTest, AnObjectThatGrowsWithItsContentMovesItsNeighbours) {
    SceneObject& column = NewRect(canvas, {0, 0, 300, 500}).GetObject();
    column.Add<VerticalLayout>().child_height = ChildSize::Own;
    SceneObject& first = Child(column, {10, 80}).GetObject();
    first.Add<ContentSizeFitter>().height = Fitting::Preferred;
    const RectTransform& second = Child(column, {10, 10});
    Frame();
    // The first child's own fitter makes it 80 high, and the column must use that height in the
    // same frame: 500 - 80.
    EXPECT_EQ(Place(second).Top(), 420);
    first.Get<LayoutElement>()->preferred.y = 100;
    first.Get<LayoutElement>()->MarkChanged();
    Frame();
    EXPECT_EQ(Place(second).Top(), 400);
}

TEST_F(LayoutTest, GridsBreakIntoRows) {
    SceneObject& grid = NewRect(canvas, {0, 0, 250, 300}).GetObject();
    auto& layout = grid.Add<GridLayout>();
    layout.spacing = {10, 20};
    std::vector<const RectTransform*> cells;
    for (int i = 0; i < 5; ++i) cells.push_back(&NewRect(grid, {0, 0, 5, 5}));
    Frame();
    // Cells are 100 by 100. Two and a gap need 210 of the 250, a third would need 320, so there
    // are two in a row.
    EXPECT_EQ(Place(*cells[1]), Rectangle(110, 200, 100, 100));
    // The third row starts below the grid: 300 - 3 * 100 - 2 * 20 = -40. Rows that don't fit are
    // not squeezed.
    EXPECT_EQ(Place(*cells[4]), Rectangle(0, -40, 100, 100));
    grid.Get<RectTransform>()->SetSize({330, 300});
    Frame();
    EXPECT_EQ(Place(*cells[4]), Rectangle(110, 80, 100, 100));
}

TEST_F(LayoutTest, PicturesKeepTheirShape) {
    SceneObject& frame = NewRect(canvas, {0, 0, 400, 100}).GetObject();
    auto& picture = frame.NewChild("picture").Add<AspectKeeper>();
    picture.aspect = 2;
    const auto size_after = [&](AspectMode mode) {
        picture.mode = mode;
        // The fields were set directly, so the component is told of it the way an animation would
        // do it.
        picture.OnAnimated();
        Frame();
        return picture.GetObject().Get<RectTransform>()->Size();
    };
    // At an aspect of 2 the height of 100 allows a width of 200 inside. To cover the full width of
    // 400 the picture must be 200 high.
    EXPECT_EQ(size_after(AspectMode::InsideParent), Vector2(200, 100));
    EXPECT_EQ(size_after(AspectMode::AroundParent), Vector2(400, 200));
    frame.Get<RectTransform>()->SetSize({100, 100});
    EXPECT_EQ(size_after(AspectMode::AroundParent), Vector2(200, 100));
}

} // namespace
} // namespace engine::ui
