/*
 * Drives the input of a world by hand and looks at what each frame reports, then checks which
 * colliders a point or a ray meets. Presses, moves and releases wait until the world steps, and
 * NextPhases takes one such step and lists the phase of each touch. How many times it is called
 * therefore decides which frame a test sees.
 */
#include "engine/input/input.h"

#include <gmock/gmock.h>

#include "engine/input/colliders.h"

namespace engine::input {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum TouchPhase;

struct InputTest : testing::Test {
    scene::World world;
    Input& input = world.Part<Input>();

    // Some tests call this only to let a frame pass and ignore the result.
    std::vector<TouchPhase> NextPhases() {
        world.Step(0.02f);
        std::vector<TouchPhase> phases;
        for (const Touch& touch : input.Touches()) phases.push_back(touch.phase);
        return phases;
    }
};

TEST_F(InputTest, EveryPhaseIsSeenInAFrameOfItsOwn) {
    // All four events arrive before the first frame, yet they must spread over four: a press and
    // its release may not share one, nor a press and the move after it.
    input.Press({10, 20});
    input.Release();
    input.Press({30, 20});
    input.Move({55, 20});
    EXPECT_THAT(NextPhases(), ElementsAre(Began));
    EXPECT_THAT(NextPhases(), ElementsAre(Ended));
    EXPECT_EQ(input.Touches()[0].position, Vector2(10, 20));
    EXPECT_THAT(NextPhases(), ElementsAre(Began));
    EXPECT_EQ(input.Touches()[0].position, Vector2(30, 20));
    EXPECT_THAT(NextPhases(), ElementsAre(Moved));
    EXPECT_THAT(NextPhases(), ElementsAre(Stationary));
    input.Move({50, 20});
    // Moves within one frame merge, and the last position counts. The release then waits for the
    // next frame.
    input.Move({60, 20});
    input.Release();
    EXPECT_THAT(NextPhases(), ElementsAre(Moved));
    EXPECT_EQ(input.Touches()[0].position, Vector2(60, 20));
    EXPECT_THAT(NextPhases(), ElementsAre(Ended));
    EXPECT_THAT(NextPhases(), IsEmpty());
}

TEST_F(InputTest, TouchesKeepTheirOrderWhenOneHasToWaitForItsFrame) {
    input.Press({0, 0});
    NextPhases();
    input.Move({100, 0});
    input.Release();
    input.Press({9, 9});
    // This move belongs to the second touch, which cannot begin yet. Were it applied at once, the
    // first touch would end up at 8, 8 instead of 100, 0.
    input.Move({8, 8});
    EXPECT_THAT(NextPhases(), ElementsAre(Moved));
    EXPECT_EQ(input.Touches()[0].position, Vector2(100, 0));
}

TEST_F(InputTest, AFingerThatSlipsStaysWhereItBegan) {
    // The second round shows that a new touch has to leave its starting place anew, whatever the
    // one before it did.
    for (int touch = 0; touch < 2; ++touch) {
        input.Press({100, 100});
        // 12 pixels along both axes, about 17 in all, still count as a slip, but the 25 pixels
        // below do not.
        input.Move({112, 88});
        EXPECT_THAT(NextPhases(), ElementsAre(Began));
        EXPECT_THAT(NextPhases(), ElementsAre(Stationary));
        EXPECT_EQ(input.Touches()[0].position, Vector2(100, 100));
        // Once it has gone further, every pixel counts.
        for (const float x : {125, 126}) {
            input.Move({x, 100});
            EXPECT_THAT(NextPhases(), ElementsAre(Moved));
            EXPECT_EQ(input.Touches()[0].position.x, x);
        }
        input.Release();
        NextPhases();
    }
}

TEST_F(InputTest, FingersKeepTheirOrder) {
    input.Press({1, 1}, 0);
    input.Press({2, 2}, 1);
    EXPECT_THAT(NextPhases(), ElementsAre(Began, Began));
    input.Release(0);
    EXPECT_THAT(NextPhases(), ElementsAre(Ended, Stationary));
    // The ended touch is gone one frame later, so finger 1 moves up to index 0.
    EXPECT_THAT(NextPhases(), ElementsAre(Stationary));
    EXPECT_EQ(input.Touches()[0].finger, 1);
}

TEST_F(InputTest, EveryTouchEnds) {
    input.Press({1, 1});
    EXPECT_THAT(NextPhases(), ElementsAre(Began));
    // Losing the focus cancels the touch even though it is back before the next frame.
    world.SetFocus(false);
    world.SetFocus(true);
    EXPECT_THAT(NextPhases(), ElementsAre(Cancelled));
    EXPECT_THAT(NextPhases(), IsEmpty());
    input.Press({1, 1});
    // A second press of the same finger without a release cancels the first touch, and begins only
    // in the frame after that.
    input.Press({2, 2});
    EXPECT_THAT(NextPhases(), ElementsAre(Began));
    EXPECT_THAT(NextPhases(), ElementsAre(Cancelled));
    EXPECT_THAT(NextPhases(), ElementsAre(Began));
}

TEST_F(InputTest, KeysAreDownForOneFrame) {
    input.PressKey(Key::Back);
    // A key counts only from the next step on, like a touch.
    EXPECT_FALSE(input.WentDown(Key::Back));
    world.Step(0.02f);
    EXPECT_TRUE(input.WentDown(Key::Back));
    EXPECT_FALSE(input.WentUp(Key::Back));
    world.Step(0.02f);
    EXPECT_FALSE(input.WentDown(Key::Back));
}

TEST(Colliders, FollowTheirObjects) {
    scene::World world;
    const auto count = [&](Vector2 point) {
        std::vector<Collider*> hits;
        FindCollidersAt(world, point, hits);
        return hits.size();
    };
    scene::SceneObject& object = world.New("cell");
    auto& box = object.Add<BoxCollider>();
    box.size = {4, 2};
    object.SetLocalPosition({10, 0, -1});
    // The turn makes the box 2 wide and 4 high around 10, 0. It now spans x from 9 to 11 and y
    // from -2 to 2, so 1.9 is inside and 11.5 outside.
    object.SetLocalRotation(Rotation::Degrees(90));
    EXPECT_EQ(count({10, 1.9f}), 1u);
    EXPECT_EQ(count({11.5f, 0}), 0u);
    EXPECT_NEAR(box.Bounds().height, 4, 1e-5);
    EXPECT_NEAR(box.Bounds().x, 9, 1e-5);

    // The circle sits at its parent's place and reaches x = 13, so 11.5 hits it alone and the
    // centre hits both.
    object.NewChild("round").Add<CircleCollider>().radius = 3;
    EXPECT_EQ(count({11.5f, 0}), 1u);
    EXPECT_EQ(count({10, 0}), 2u);
    std::vector<RayHit> hits;
    CastRay(world, {10, 0, -100}, {10, 0, 0}, hits);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_NEAR(hits[0].point.z, -1, 1e-4);
    // This ray ends at z = -50, short of the colliders at -1. The two earlier hits must also be
    // gone from the list.
    CastRay(world, {10, 0, -100}, {10, 0, -50}, hits);
    EXPECT_EQ(hits.size(), 0u);
    object.SetActive(false);
    EXPECT_EQ(count({10, 0}), 0u);
    object.SetActive(true);
    // A scale of 0 leaves the shapes no area, and a point elsewhere must not count as inside them.
    object.SetLocalScale({0, 0, 1});
    EXPECT_EQ(count({0, 0}), 0u);
}

} // namespace
} // namespace engine::input
