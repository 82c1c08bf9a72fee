// A canvas of 1080 x 1920 pixels, one canvas unit each, and a finger.
#pragma once

#include <gmock/gmock.h>

#include "engine/input/input.h"
#include "engine/scene/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace engine::ui {

// Each test gets a world of its own with one canvas in it, and time passes there only through
// Frame, which Tap and Drag call as well.
class UiTest : public testing::Test {
protected:
    UiTest() : canvas(NewCanvas()), finger(world.Part<input::Input>()) {}

    scene::SceneObject& NewCanvas(int order = 0) {
        scene::SceneObject& object = world.New("Canvas");
        object.Add<CanvasScaler>();
        object.Add<Canvas>().sorting_order = order;
        object.Add<GraphicRaycaster>();
        return object;
    }
    // A plain rectangle; its place is counted from the lower left corner of its parent.
    static RectTransform& NewRect(scene::SceneObject& parent, const Rectangle& place) {
        auto& rect = parent.NewChild("Rect").Add<RectTransform>();
        rect.SetPivot({0, 0});
        rect.SetAnchors({0, 0}, {0, 0});
        rect.SetSize(place.Size());
        rect.SetAnchoredPosition(place.Corner());
        return rect;
    }
    static scene::SceneObject& NewImage(scene::SceneObject& parent, const Rectangle& place) {
        return NewRect(parent, place).GetObject().Add<Image>().GetObject();
    }
    // 1/64 has an exact binary form, so 64 frames add up to one second without rounding.
    void Frame() { world.Step(1 / 64.f); }
    void Tap(Vector2 position) {
        finger.Press(position);
        finger.Release();
        Frame();
        Frame();
    }
    // The first point is both pressed and moved to, so it takes a frame of its own, and the list
    // must not be empty. The finger stays down at the end; a test that wants the drop has to
    // release it.
    void Drag(std::initializer_list<Vector2> way) {
        finger.Press(*way.begin());
        for (const Vector2 position : way) {
            finger.Move(position);
            Frame();
        }
    }

    // Must stay above the two references: members are initialised in order of declaration, and
    // both are taken from this world.
    scene::World world;
    scene::SceneObject& canvas;
    input::Input& finger;
};

MATCHER_P(IsNear, wanted, "") {
    return std::abs(arg.x - Vector2(wanted).x) < 0.01f && std::abs(arg.y - Vector2(wanted).y) < 0.01f;
}

} // namespace engine::ui
