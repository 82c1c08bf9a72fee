/*
 * Plays a finger and a mouse on a canvas and checks which controls react. Listeners write their
 * object's name and the event into one list, buttons add to a click counter, and the fixture
 * starts each test with both empty. Input takes effect when a frame runs, so tests that move or
 * release the finger themselves call Frame afterwards. Drag leaves the finger down, which lets a
 * test look at the state in mid-drag. The scroll tests build on the same fixture with one long
 * list. Places are given as left, bottom, width and height, with y going up.
 */
#include "engine/ui/control.h"

#include <imgui/imgui.h>

#include "engine/ui/scroll.h"
#include "tests/engine/ui/ui_test.h"

namespace engine::ui {
namespace {

using scene::SceneObject;
using testing::ElementsAre;

std::vector<std::string> heard;

// Takes presses and hovering but no drags, so a drag that begins on it is left to a parent that
// wants it.
struct Listener : scene::Component, IPressReceiver, IHoverReceiver {
    void Note(const char* what) { heard.push_back(GetObject().name + " " + what); }
    void OnPointerDown(const PointerEvent&) override { Note("down"); }
    void OnPointerUp(const PointerEvent&) override { Note("up"); }
    void OnPointerClick(const PointerEvent&) override { Note("click"); }
    void OnPointerEnter(const PointerEvent&) override { Note("enter"); }
    void OnPointerExit(const PointerEvent&) override { Note("exit"); }
};
struct Draggable : scene::Component, IDragReceiver {
    void Note(const char* what) { heard.push_back(GetObject().name + " " + what); }
    void OnBeginDrag(const PointerEvent&) override { Note("begin"); }
    void OnDrag(const PointerEvent&) override { Note("drag"); }
    void OnEndDrag(const PointerEvent&) override { Note("end"); }
};

struct ControlTest : UiTest {
    ControlTest() { heard.clear(); }

    // The object needs an image because touches are looked up by graphic. A listener without one
    // could hear only of touches on its children.
    SceneObject& NewListener(SceneObject& parent, const char* name, const Rectangle& place) {
        SceneObject& object = NewImage(parent, place);
        object.name = name;
        object.Add<Listener>();
        return object;
    }
    Button& NewButton(SceneObject& parent, const Rectangle& place) {
        auto& button = NewImage(parent, place).Add<Button>();
        clicks += button.onClick.Subscribe([this] { ++click_count; });
        return button;
    }

    // Belongs to the derived fixture, so it is destroyed before the UiTest part underneath.
    Subscriptions clicks;
    int click_count = 0;
};

TEST_F(ControlTest, OnlyTheTopmostGraphicAndItsParentsHearATouch) {
    SceneObject& panel = NewListener(canvas, "panel", {0, 0, 500, 500});
    // Sibling index 0 puts it under "before", though both cover the same place.
    NewListener(canvas, "behind", {600, 0, 100, 100}).SetSiblingIndex(0);
    NewListener(canvas, "before", {600, 0, 100, 100});
    SceneObject& label = NewImage(panel, {100, 100, 100, 100});
    SceneObject& icon = NewListener(label, "icon", {0, 0, 50, 50});

    Tap({110, 110});
    // Entering and leaving are told to the icon and the panel, but a press goes to the nearest
    // receiver alone. The label between them has none and is skipped.
    EXPECT_THAT(heard, ElementsAre("icon enter", "panel enter", "icon down", "icon up", "icon click", "icon exit",
                                   "panel exit"));
    heard.clear();
    // The icon covers 100 to 150, so this tap lands on the label and the press climbs to the
    // panel.
    Tap({190, 190});
    EXPECT_THAT(heard, ElementsAre("panel enter", "panel down", "panel up", "panel click", "panel exit"));
    heard.clear();
    // The icon is still drawn, but touches now pass through it to the label.
    icon.Get<Graphic>()->takes_rays = false;
    Tap({110, 110});
    Tap({650, 50});
    Tap({900, 900});
    EXPECT_THAT(heard, ElementsAre("panel enter", "panel down", "panel up", "panel click", "panel exit", "before enter",
                                   "before down", "before up", "before click", "before exit"));
}

TEST_F(ControlTest, AFingerThatSlidesToAnotherButtonClicksNeither) {
    NewListener(canvas, "a", {0, 0, 100, 100});
    NewListener(canvas, "b", {100, 0, 100, 100});
    Drag({{50, 50}, {150, 50}});
    finger.Release();
    Frame();
    // The press stays with "a", which gets the up although the finger is over "b" by then. As the
    // two differ there is no click.
    EXPECT_THAT(heard, ElementsAre("a enter", "a down", "a exit", "b enter", "a up", "b exit"));
}

TEST_F(ControlTest, DraggingAListEndsThePressOfAnItemInIt) {
    SceneObject& list = NewImage(canvas, {0, 0, 500, 500});
    list.name = "list";
    list.Add<Draggable>();
    NewListener(list, "item", {0, 0, 100, 100});
    Drag({{50, 50}, {55, 50}, {90, 50}, {95, 50}});
    finger.Release();
    Frame();
    // Moving by 5 is still a press. At 40 the drag begins, and the item gets its up first and no
    // click, while it stays hovered until the finger is lifted.
    EXPECT_THAT(heard, ElementsAre("item enter", "item down", "item up", "list begin", "list drag", "list drag",
                                   "list end", "item exit"));
}

TEST_F(ControlTest, HigherCanvasesAreTouchedFirstUnlessTheirInputIsOff) {
    SceneObject& above = NewCanvas(5);
    SceneObject& below = NewCanvas(1);
    NewListener(above, "above", {0, 0, 100, 100});
    NewListener(below, "below", {0, 0, 100, 100});
    // Asks the pointer directly what lies at this place, without a press or a frame.
    const auto touched = [&] {
        const Graphic* const graphic = world.Part<Pointer>().FindGraphic({50, 50});
        return graphic ? graphic->GetObject().name : "";
    };
    EXPECT_EQ(touched(), "above");
    // A canvas with its raycaster off lets touches through to the lower one instead of swallowing
    // them.
    above.Get<GraphicRaycaster>()->SetEnabled(false);
    EXPECT_EQ(touched(), "below");
    below.Add<CanvasGroup>().blocks_rays = false;
    EXPECT_EQ(touched(), "");
}

TEST_F(ControlTest, ACanvasInsideAnotherIsSortedAndHiddenWithIt) {
    auto& camera = world.New("Camera").Add<graphics::Camera>();
    const auto new_window = [&](int order) -> SceneObject& {
        SceneObject& window = NewCanvas(order);
        window.Get<Canvas>()->render_mode = RenderMode::Camera;
        window.Get<Canvas>()->camera = camera;
        // No frame runs in this test, so each canvas is fitted by hand before anything is looked
        // up.
        window.Get<Canvas>()->Fit();
        return window;
    };
    SceneObject& window = new_window(5);
    SceneObject& popup = new_window(10);
    SceneObject& raised = NewListener(window, "raised", {0, 0, 100, 100});
    auto& inner = raised.Add<Canvas>();
    raised.Add<GraphicRaycaster>();
    NewListener(popup, "popup", {0, 0, 100, 100});
    const auto touched = [&] {
        const Graphic* const graphic = world.Part<Pointer>().FindGraphic({50, 50});
        return graphic ? graphic->GetObject().name : "";
    };
    // The inner canvas does not override the sorting yet, so it counts with its window: 5 is below
    // the popup's 10. With its own order of 11 it comes out on top.
    EXPECT_EQ(touched(), "popup");
    inner.overrides_sorting = true;
    inner.sorting_order = 11;
    EXPECT_EQ(touched(), "raised");
    inner.SetEnabled(false);
    EXPECT_EQ(touched(), "popup");
    popup.SetActive(false);
    // With its canvas disabled the graphic is gone altogether. It does not fall back to the
    // window's canvas.
    EXPECT_EQ(touched(), "");
    inner.SetEnabled(true);
    EXPECT_EQ(touched(), "raised");
    // The inner canvas is enabled and has its own order, yet it goes with the canvas around it.
    window.Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(touched(), "");
}

TEST_F(ControlTest, AnObjectScaledToZeroCantBeTouched) {
    SceneObject& button = NewButton(canvas, {500, 500, 200, 200}).GetObject();
    button.SetLocalScale({0, 0, 1});
    // A scale of zero can't be undone to bring the tap into the button's own space, so this has to
    // count as a miss.
    Tap({100, 100});
    EXPECT_EQ(click_count, 0);
    button.SetLocalScale({2, 2});
    // Unscaled the button ends at 700, so 800 is reached only if the scale is taken into account.
    Tap({800, 800});
    EXPECT_EQ(click_count, 1);
}

struct DebugPage : scene::Component {
    void OnGui() override {
        ImGui::SetNextWindowPos({0, 0});
        ImGui::SetNextWindowSize({400, 400});
        ImGui::Begin("Page");
        if (ImGui::Button("Win", {300, 300})) heard.push_back("win");
        ImGui::End();
    }
};
TEST_F(ControlTest, DebugToolsLieOverEverything) {
    NewButton(canvas, {0, 0, 1080, 1920});
    world.New("debug menu").Add<DebugPage>();
    // ImGui goes by the windows of earlier frames to tell what is under the mouse, so the page
    // must have been shown before the tap.
    for (int i = 0; i < 3; ++i) Frame();
    // ImGui counts y from the top and the finger from the bottom, so this is 200 below the top
    // edge and inside the 300 by 300 button.
    Tap({150, 1920 - 200});
    EXPECT_THAT(heard, ElementsAre("win"));
    EXPECT_EQ(click_count, 0);
    // To the right of the 400 wide page, where the canvas button gets the tap.
    Tap({500, 1920 - 200});
    EXPECT_EQ(click_count, 1);
}

TEST_F(ControlTest, AButtonCanBePressedOnlyWhileItAndItsGroupsAreInteractable) {
    SceneObject& window = NewRect(canvas, {0, 0, 500, 500}).GetObject();
    auto& group = window.Add<CanvasGroup>();
    Button& button = NewButton(window, {0, 0, 100, 100});
    Tap({50, 50});
    EXPECT_EQ(click_count, 1);
    button.SetInteractable(false);
    Tap({50, 50});
    button.SetInteractable(true);
    // The button itself is interactable again here, so it is the group alone that disables it.
    group.SetInteractable(false);
    EXPECT_EQ(button.State(), ControlState::Disabled);
    Tap({50, 50});
    EXPECT_EQ(click_count, 1);
    // Raising the event from code does not ask whether the button is interactable.
    button.onClick.Raise();
    EXPECT_EQ(click_count, 2);
}

TEST_F(ControlTest, APressedButtonSinksAndComesUpAgain) {
    Button& button = NewButton(canvas, {0, 0, 100, 100});
    SceneObject& label = NewRect(button.GetObject(), {0, 10, 100, 80}).GetObject();
    button.content = label;
    const Vector3 place = label.Position();
    finger.Press({50, 50});
    Frame();
    EXPECT_EQ(label.Position().y, place.y - button.sink);
    // A window that closes under the finger leaves nothing pressed.
    button.GetObject().SetActive(false);
    // The content is back as soon as the button is switched off, without waiting for a frame.
    EXPECT_EQ(label.Position(), place);
    finger.Release();
    Frame();
    EXPECT_EQ(click_count, 0);
}

TEST_F(ControlTest, TemplatesListCallsForAClick) {
    const auto pattern = scene::World::NewPattern("window");
    auto& button = pattern->Add<Button>();
    auto& toggle = pattern->NewChild("toggle").Add<Toggle>();
    // Names the method to call and its argument. The target is a reference within the pattern, so
    // the copy's button must call the copy's toggle and leave this one off.
    button.onClick.calls.all.push_back({toggle, "SetIsOn", true});
    SceneObject& window = world.Copy(*pattern, &canvas);
    window.Get<Button>()->onClick.Raise();
    EXPECT_TRUE(window.Find<Toggle>()->IsOn());
    EXPECT_FALSE(toggle.IsOn());
}

TEST_F(ControlTest, ExactlyOneToggleOfAGroupIsOn) {
    SceneObject& group = NewRect(canvas, {0, 0, 500, 100}).GetObject();
    group.Add<ToggleGroup>();
    std::vector<Toggle*> toggles;
    Subscriptions changes;
    std::string told;
    for (int i = 0; i < 3; ++i) {
        // Nothing hands the toggle its group; being below the object with the ToggleGroup is
        // enough.
        toggles.push_back(&NewImage(group, {float(i) * 100, 0, 100, 100}).Add<Toggle>());
        changes += toggles[i]->ValueChanged.Subscribe([&told, i](bool on) { told += ToText(i) + (on ? "+" : "-"); });
    }
    Tap({50, 50});
    Tap({150, 50});
    Tap({150, 50});
    // None is on at first, so the first tap gives "0+". The second switches the old one off before
    // the new one on, and the third, on the toggle that is already on, changes nothing.
    EXPECT_EQ(told, "0+0-1+");
}

TEST_F(ControlTest, SlidersKeepTheirRange) {
    SceneObject& bar = NewImage(canvas, {100, 0, 200, 50});
    auto& slider = bar.Add<Slider>();
    slider.fill = NewRect(bar, {0, 0, 0, 50});
    slider.SetRange(0, 10);
    slider.SetValue(12);
    EXPECT_EQ(slider.Value(), 10);
    Drag({{150, 25}, {190, 25}, {250, 90}});
    // The bar runs from 100 to 300, so 250 is three quarters of the range, or 7.5, and the fill is
    // 150 wide. The finger is above the bar by then, but the drag still holds.
    EXPECT_NEAR(slider.Value(), 7.5f, 0.01f);
    EXPECT_NEAR(slider.fill->Size().x, 150, 0.1f);
    slider.SetInteractable(false);
    // The finger is still down, and 120 would mean a value of 1 if the slider listened.
    finger.Move({120, 25});
    Frame();
    EXPECT_NEAR(slider.Value(), 7.5f, 0.01f);
}

struct ScrollTest : ControlTest {
    ScrollTest() : scroll(NewImage(canvas, {0, 0, 500, 1000}).Add<ScrollRect>()) {
        // The content's top edge, -2000 + 3000, meets the top of the 1000 high view. That is
        // position 1, and 2000 units of scrolling lead down to 0.
        scroll.content = NewRect(scroll.GetObject(), {0, -2000, 500, 3000});
    }
    void Frames(int count) {
        while (count-- > 0) Frame();
    }
    ScrollRect& scroll;
};

TEST_F(ScrollTest, GlidesOnAndStopsAtItsEnds) {
    EXPECT_EQ(scroll.Position().y, 1);
    Drag({{100, 100}, {100, 150}, {100, 200}, {100, 250}});
    const float left_at = scroll.Position().y;
    // The finger went up by 150, but the first 50 only turned the press into a drag, so the
    // content moved by 100 of 2000.
    EXPECT_NEAR(left_at, 1 - 100 / 2000.f, 0.001f);
    finger.Release();
    Frames(300);
    const float rest = scroll.Position().y;
    EXPECT_LT(rest, left_at - 0.05f);
    Frame();
    EXPECT_EQ(scroll.Position().y, rest);

    Drag({{100, 100}, {100, 150}, {100, 2000}, {100, 6000}, {100, 9000}});
    EXPECT_LT(scroll.Position().y, 0);
    // The finger pulls thousands of units past the end, yet the content gives way by less than
    // half of its 2000. Once released it returns to exactly 0.
    EXPECT_GT(scroll.Position().y, -0.5f);
    finger.Release();
    Frames(300);
    EXPECT_EQ(scroll.Position().y, 0);
}

TEST_F(ScrollTest, FollowsTheWheelOfAMouseThatIsOverIt) {
    // Lies under the mouse at (100, 100), so the wheel has to reach the list through a button
    // inside it.
    NewButton(scroll.content->GetObject(), {0, 2000, 500, 500});
    const auto turn_at = [&](Vector2 mouse, float turns) {
        finger.Move(mouse);
        finger.TurnWheel({0, turns});
        // The wheel's movement is spread over frames, so the position is read after it has had
        // time to settle.
        Frames(64);
        return scroll.Position().y;
    };
    EXPECT_EQ(turn_at({700, 100}, -1), 1);
    const float after_one = turn_at({100, 100}, -1);
    EXPECT_LT(after_one, 0.95f);
    // Three turns in all since the top, so three times the way of one.
    EXPECT_NEAR(turn_at({100, 100}, -2), 1 - 3 * (1 - after_one), 0.001f);
    EXPECT_EQ(turn_at({100, 100}, 50), 1);
    EXPECT_NEAR(turn_at({100, 100}, -1), after_one, 0.001f);

    // Content that stands in the middle of a wider list.
    scroll.content->GetObject().SetLocalPosition(scroll.content->GetObject().LocalPosition() + Vector3{50, 0, 0});
    scroll.SetPosition({0, 1});
    EXPECT_NEAR(turn_at({100, 100}, -1), after_one, 0.001f);
}

TEST_F(ScrollTest, AFingerThatSlipsClicksAButtonInsideAndOneThatScrollsDoesNot) {
    NewButton(scroll.content->GetObject(), {0, 2000, 500, 500});
    for (const float moved : {15, 100}) {
        Drag({{100, 100}, {100, 100 + moved}});
        finger.Release();
        Frames(2);
        // The count stays at 1 in both rounds: the slip of 15 clicks, and the 100 scrolls without
        // adding a click.
        EXPECT_EQ(click_count, 1) << moved;
    }
}

TEST_F(ScrollTest, ContentOutsideTheVisiblePartCantBeTouched) {
    scroll.GetObject().Add<RectMask>();
    NewButton(scroll.content->GetObject(), {0, 1900, 100, 300});
    Tap({50, 150});
    EXPECT_EQ(click_count, 1);
    // Moves the content up by 0.05 * 2000 = 100, so the button goes from -100..200 to 0..300 and
    // is still under the tap.
    scroll.SetPosition({0, 0.95f});
    Tap({50, 150});
    EXPECT_EQ(click_count, 2);
    Tap({50, 1050});
    EXPECT_EQ(click_count, 2);
}

TEST_F(ScrollTest, ContentThatShrinksComesBackIntoSight) {
    scroll.SetPosition({0, 0});
    EXPECT_EQ(scroll.Position().y, 0);
    scroll.content->SetSize({500, 400});
    Frames(300);
    // Content of 400 is shorter than the view of 1000. It comes to rest with its top edge at the
    // top of the view.
    EXPECT_NEAR(scroll.content->WorldCorners()[1].y, 1000, 0.01f);
}

} // namespace
} // namespace engine::ui
