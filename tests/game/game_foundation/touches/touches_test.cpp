/*
 * Plays simulated fingers against a TouchController and checks which objects hear down, drag,
 * click and up, and in what order. The tests place cells in a world with a camera; the cells'
 * listeners write to heard, while the controller's own Changed events go to changes. Press, Move
 * and Release alter the finger and then step the world by one frame, and the controller acts on
 * the input in that step. Blocking is the exception, as it can end a touch within the call. The
 * last test does without the fixture and checks a pool that gives released objects again.
 */
#include "game/game_foundation/touches/touches.h"

#include <gmock/gmock.h>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "game/game_foundation/touches/scene_object_pool.h"
#include "tests/library/bundles/empty_bundle_library.h"

namespace game_foundation::touches {
namespace {

using engine::Vector2;
using engine::scene::SceneObject;
using testing::ElementsAre;

// 100 pixels are a world unit, and the middle of the world is that of the screen.
class TouchesTest : public testing::Test {
protected:
    TouchesTest() {
        touches.SetStrategy(std::make_unique<Touch2DStrategy>(world.New("camera").Add<engine::graphics::Camera>()));
        listeners += touches.Changed.Subscribe([this](const TouchControllerEventArgs& args) {
            // An event need not have a listener, for example when the finger came down beside
            // everything. Its text is then the bare type, "Drag" and not "Drag cell".
            changes.push_back(engine::ToText(args.event_type) +
                              (args.listener ? " " + args.listener->GetObject().name : ""));
        });
    }
    // A touchable object that is one world unit wide.
    SceneObject& NewCell(std::string name, engine::Vector3 place) {
        SceneObject& cell = world.New(name);
        cell.SetLocalPosition(place);
        cell.Add<engine::input::BoxCollider>();
        auto& listener = cell.Add<ColliderEventListener>();
        // The name is copied into each handler, because the handlers run long after NewCell has
        // returned and its parameter is gone.
        const auto note = [this, name](const char* what) {
            return [this, text = name + " " + what](engine::Vector3) { heard.push_back(text); };
        };
        listeners += listener.MouseDown.Subscribe(note("down"));
        listeners += listener.MouseDrag.Subscribe(note("drag"));
        listeners += listener.MouseUp.Subscribe(note("up"));
        listeners += listener.MouseClick.Subscribe(note("click"));
        return cell;
    }
    void CoverWithUi(const engine::Rectangle& pixels) {
        SceneObject& canvas = world.New("canvas");
        canvas.Add<engine::ui::Canvas>();
        canvas.Add<engine::ui::GraphicRaycaster>();
        auto& rect = canvas.NewChild("panel").Add<engine::ui::RectTransform>();
        // With the pivot and both anchors at {0, 0}, size and position are plain screen pixels.
        // {500, 900, 100, 100} covers 500 to 600 across and 900 to 1000 upwards, and so the middle
        // of the screen at (540, 960).
        rect.SetPivot({0, 0});
        rect.SetAnchors({0, 0}, {0, 0});
        rect.SetSize(pixels.Size());
        rect.SetAnchoredPosition(pixels.Corner());
        rect.GetObject().Add<engine::ui::Image>();
        Frame();
    }
    // The place {3, 0} becomes the pixel (840, 960).
    static Vector2 Pixel(Vector2 place) { return Vector2{540, 960} + place * 100; }
    // A sixty-fourth is exact in a float, so many frames add up without rounding: 40 of them are
    // 0.625 seconds.
    void Frame() { world.Step(1 / 64.f); }
    void Press(Vector2 place) {
        finger.Press(Pixel(place));
        Frame();
    }
    void Move(Vector2 place) {
        finger.Move(Pixel(place));
        Frame();
    }
    void Release() {
        finger.Release();
        Frame();
    }
    void Tap(Vector2 place) {
        Press(place);
        Release();
    }
    // Empties the list as it answers, so each check sees just what came after the check before.
    // The list changes has no such help and is cleared by hand.
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    // The world comes first because finger and touches refer to parts of it. The subscriptions
    // come last, so they end first, while the lists their handlers write to still exist.
    engine::scene::World world;
    engine::input::Input& finger = world.Part<engine::input::Input>();
    TouchController& touches = world.Part<TouchController>();
    std::vector<std::string> heard, changes;
    engine::Subscriptions listeners;
};

TEST_F(TouchesTest, ATapClicksAndADragDoesNot) {
    NewCell("cell", {});
    Press({0, 0});
    // 15 pixels are too few for a drag, and the click survives. Note that the click is heard
    // before the up.
    Move({0.15f, 0});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("cell down", "cell click", "cell up"));
    EXPECT_THAT(changes, ElementsAre("TouchDown cell", "Click cell", "TouchUp cell"));
    Press({0, 0});
    // 60 pixels make a drag that costs the click, even though the finger returns to where it came
    // down.
    Move({0.6f, 0});
    Move({0, 0});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("cell down", "cell drag", "cell drag", "cell up"));
    changes.clear();
    // Nothing lies here, so the controller reports no TouchDown, but still a drag and an up
    // without a name.
    Press({5, 5});
    Move({6, 5});
    Release();
    EXPECT_THAT(changes, ElementsAre("Drag", "TouchUp"));
}

TEST_F(TouchesTest, AFingerThatSlipsHasTappedWhatItCameDownOn) {
    SceneObject& cell = NewCell("cell", {});
    NewCell("neighbour", {1, 0});
    Press({0.3f, 0});
    // 30 pixels are between the two cases above: there is a drag and still a click. The finger is
    // now over the neighbour, which begins at 0.5, yet the cell that was pressed hears everything.
    Move({0.6f, 0});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("cell down", "cell drag", "cell click", "cell up"));
    // Now the object follows the finger, and its own movement must not cost it the click. The
    // subscription is kept in a variable, as the handler has to last until the release.
    const engine::Subscription dragging =
        cell.Get<ColliderEventListener>()->MouseDrag.Subscribe([&](auto place) { cell.SetLocalPosition(place); });
    Press({0, 0});
    Move({0.3f, 0});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("cell down", "cell drag", "cell click", "cell up"));
}

TEST_F(TouchesTest, TheFrontmostObjectIsTouched) {
    NewCell("back", {0, 0, 0});
    // The lower z is nearer to the camera and wins, whatever the order in which the cells were
    // made.
    NewCell("front", {0, 0, -1});
    NewCell("middle", {0, 0, 0});
    Tap({0, 0});
    EXPECT_EQ(Heard().front(), "front down");
    // The cover lies behind the covered object, at z 5 against 0, and still keeps the touch from
    // it. It hears nothing itself either, although NewCell gave it a listener.
    NewCell("cover", {3, 0, 5}).Add<TouchBlockObjectMarkup>();
    NewCell("covered", {3, 0, 0});
    Tap({3, 0});
    EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(TouchesTest, WhatTheUiCoversIsNotTouched) {
    NewCell("cell", {0, 0});
    NewCell("free", {-3, 0});
    CoverWithUi({500, 900, 100, 100});
    // What lies under the press decides for the whole touch: the finger moves on to the free cell,
    // which hears nothing.
    Press({0, 0});
    Move({-3, 0});
    Release();
    EXPECT_THAT(Heard(), ElementsAre());
    EXPECT_THAT(changes, ElementsAre("Drag", "TouchUp"));
    // From the world onto the UI: the object hears of the end.
    Press({-3, 0});
    Move({0, 0});
    Release();
    EXPECT_THAT(Heard(), ElementsAre("free down", "free drag", "free up"));
}

TEST_F(TouchesTest, AFingerThatHoldsNothingKeepsNoOtherAway) {
    NewCell("cell", {0, 0});
    CoverWithUi({0, 0, 1080, 500});
    const int window = 0;
    for (const Vector2 place : {Vector2{0, -7}, Vector2{-5, 5}}) { // on the UI, and beside everything
        // No frame follows, so this press and that of the tap reach the controller together.
        finger.Press(Pixel(place), 1);
        Tap({0, 0}); // in the same frame
        EXPECT_THAT(Heard(), ElementsAre("cell down", "cell click", "cell up"));
        finger.Move(Pixel(place) + Vector2{40, 0}, 1);
        Tap({0, 0});
        EXPECT_THAT(Heard(), ElementsAre("cell down", "cell click", "cell up"));
        Press({0, 0});
        // Ends closes the held touch within the call, with its click and up, before any frame is
        // run. The later Release must add nothing, or the next round would hear it.
        touches.Block(&window, TouchController::CurrentTouch::Ends);
        EXPECT_THAT(Heard(), ElementsAre("cell down", "cell click", "cell up"));
        touches.Unblock(&window);
        Release();
        finger.Release(1);
        Frame();
    }
}

TEST_F(TouchesTest, AnObjectThatIsHeldHearsOfNoOtherFinger) {
    NewCell("a", {0, 0});
    NewCell("b", {3, 0});
    Press({0, 0});
    // The second finger comes down once on the other cell and once beside everything; neither may
    // disturb the first.
    for (const Vector2 place : {Vector2{3, 0}, Vector2{-5, 5}}) {
        finger.Press(Pixel(place), 1);
        Frame();
        finger.Release(1);
        Frame();
    }
    Release();
    EXPECT_THAT(Heard(), ElementsAre("a down", "a click", "a up"));
}

TEST_F(TouchesTest, AHandThatRestsOnAnObjectGivesWayToATapAndClicksNothing) {
    NewCell("a", {0, 0});
    NewCell("b", {3, 0});
    finger.Press(Pixel({0, 0}), 1);
    Frame();
    finger.Move(Pixel({0.3f, 0}), 1); // no hand lies quite still
    // The long hold is what sets this apart from the test before, where the first finger had been
    // down for a few frames and kept its object.
    for (int frames = 0; frames < 40; ++frames) Frame();
    Tap({3, 0});
    finger.Release(1);
    Frame();
    EXPECT_THAT(Heard(), ElementsAre("a down", "a drag", "a up", "b down", "b click", "b up"));
}

TEST_F(TouchesTest, ACancelledTouchClicksNothing) {
    NewCell("a", {0, 0});
    NewCell("b", {3, 0});
    Press({0, 0});
    // The object hears the up, so it is not left held, but no click. The next tap works as usual.
    finger.Cancel();
    Frame();
    EXPECT_THAT(Heard(), ElementsAre("a down", "a up"));
    Tap({3, 0});
    EXPECT_THAT(Heard(), ElementsAre("b down", "b click", "b up"));
}

TEST_F(TouchesTest, NothingIsTouchedWhileTouchesAreBlocked) {
    NewCell("a", {0, 0});
    NewCell("b", {3, 0});
    // A block belongs to the address it was made with, so the two variables are two owners
    // although both hold 0.
    const int window = 0, intro = 0;
    touches.Block(&window, TouchController::CurrentTouch::Ends);
    // Blocking twice for one owner counts once: a single Unblock takes it back, and only the block
    // of intro remains for the tap below.
    touches.Block(&window, TouchController::CurrentTouch::Ends);
    touches.Block(&intro, TouchController::CurrentTouch::Ends);
    touches.Unblock(&window);
    Tap({0, 0});
    EXPECT_THAT(Heard(), ElementsAre());
    touches.Unblock(&intro);

    Press({0, 0});
    touches.Block(&window, TouchController::CurrentTouch::Ends);
    EXPECT_THAT(Heard(), ElementsAre("a down", "a click", "a up"));
    Release();
    touches.Unblock(&window);

    // A release during the block is never seen: the next tap ends that touch, and clicks neither object.
    Press({0, 0});
    touches.Block(&window, TouchController::CurrentTouch::GoesOn);
    Release();
    touches.Unblock(&window);
    changes.clear();
    Tap({3, 0});
    EXPECT_THAT(Heard(), ElementsAre("a down", "a up"));
    // The press on b is reported without a listener, and the up goes to a, which was held when the
    // block began.
    EXPECT_THAT(changes, ElementsAre("TouchDown", "TouchUp a"));
    Tap({3, 0});
    EXPECT_THAT(Heard(), ElementsAre("b down", "b click", "b up"));

    // Nor does a touch that begins during the block and ends after it.
    Press({0, 0});
    touches.Block(&window, TouchController::CurrentTouch::GoesOn);
    Release();
    Press({3, 0});
    touches.Unblock(&window);
    Release();
    EXPECT_THAT(Heard(), ElementsAre("a down", "a up"));

    // If that next touch is a hand that stays, one tap is lost, and not every one.
    Press({0, 0});
    touches.Block(&window, TouchController::CurrentTouch::GoesOn);
    Release();
    touches.Unblock(&window);
    finger.Press(Pixel({-5, 5}), 1);
    Frame();
    Tap({3, 0});
    Tap({3, 0});
    EXPECT_THAT(Heard(), ElementsAre("a down", "a up", "b down", "b click", "b up"));
}

TEST_F(TouchesTest, ARayMeetsTheNearestListenerAndBothStrategiesKnowTheLayerOfTheUi) {
    auto& camera = world.New("eye").Add<engine::graphics::Camera>();
    Touch2DStrategy flat(camera);
    Touch3DStrategy deep(camera);
    NewCell("far", {0, 0, -1});
    SceneObject& near = NewCell("near", {0, 0, -2});
    // It has a listener like the others, but the layer of the UI keeps the ray from answering with
    // it.
    NewCell("behind", {3, 0, 1}).SetLayer(engine::scene::ui_layer);
    EXPECT_EQ(deep.GetEventListener({}), near.Get<ColliderEventListener>());
    EXPECT_EQ(deep.GetEventListener({3, 0}), nullptr);
    for (ITouchStrategy* const strategy : std::initializer_list<ITouchStrategy*>{&flat, &deep})
        EXPECT_TRUE(strategy->IsOverUiCollider({3, 0}) && !strategy->IsOverUiCollider({}));
}

// A bundle library with one template.
struct Library : EmptyBundleLibrary {
    Operation LoadResource(const bundles::references::ResourceOptions& options) override {
        // Counts failed attempts too, which lets the test tell a repeated load from a template
        // that was kept.
        ++loads;
        if (options.id != "hill")
            return core::tasks::OperationFactory().CreateCompleteOperation(false, "no such asset");
        const std::shared_ptr<engine::Asset> hill =
            std::make_shared<engine::scene::Template>(engine::scene::World::NewPattern("Hill"));
        return core::tasks::OperationFactory().CreateCompleteOperation(true, hill);
    }
    int loads = 0;
};

TEST(SceneObjectReferencePool, GivesReleasedObjectsAgain) {
    engine::LogCapture log;
    engine::scene::World world;
    const auto library = std::make_shared<Library>();
    // Must come before the first request, since the pool's loads end up in this library.
    bundles::references::BundleResourcesManagerProvider::Init(library);
    auto& pool = world.Part<SceneObjectReferencePool>();
    const auto get = [&](const char* guid) {
        return pool.GetOrCreate(bundles::references::SceneObjectReference(guid)).Result();
    };

    const auto first = get("hill");
    ASSERT_TRUE(first);
    first->SetLocalPosition({3, 4});
    pool.Release(first);
    // The second release must not put the object into the pool twice, or the request after next
    // would hand out first again while it is in use.
    pool.Release(first);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(get("hill"), first);
    EXPECT_EQ(first->Position(), engine::Vector3());
    EXPECT_TRUE(first->IsActive());
    EXPECT_FALSE(get("hill") == first);
    // The second object was made from the template that the first request had loaded.
    EXPECT_EQ(library->loads, 1);

    EXPECT_FALSE(get(""));
    EXPECT_FALSE(get("lake"));
    EXPECT_FALSE(get("lake"));
    // Three failed requests log three errors but add only two loads, so one of them ended before
    // the library was asked.
    EXPECT_EQ(library->loads, 3);
    EXPECT_EQ(log.Count(engine::LogChannel::Error), 3);

    const engine::Ref<SceneObject> stranger = world.New("stranger");
    // An object from elsewhere is destroyed and not kept, which empties the reference, and a
    // warning names it.
    pool.Release(stranger);
    EXPECT_FALSE(stranger);
    EXPECT_EQ(log.Count(engine::LogChannel::Warning, "'stranger' were not created by pool"), 1);
}

} // namespace
} // namespace game_foundation::touches
