/*
 * Runs the scene helpers in a small world that is stepped by hand, so that animation, flight and
 * fading depend on exact amounts of time and not on a real clock. The fixture owns the world and
 * one object, and the tests add components to that object or to others beside it. A test sets
 * things up, steps the world and then looks at what the components left behind. The last tests
 * check the stencil value of a mask, the kind of device and the shown frame rate.
 */
#include <gtest/gtest.h>

#include "game/game_foundation/engine_events/frame_rate.h"
#include "game/game_foundation/helpers/animations.h"
#include "game/game_foundation/helpers/effects.h"
#include "game/game_foundation/helpers/platform.h"

namespace game_foundation::helpers {
namespace {

using engine::Vector3;
using engine::animation::Animator;

class HelpersTest : public testing::Test {
protected:
    // Steps of 1/64 second are exact in binary, so the sum of many steps does not drift. The
    // number of steps is cut to a whole one: Run(0.4f) makes 25 steps, or about 0.39 seconds.
    void Run(float seconds) {
        for (int i = 0; i < int(seconds * 64); ++i) world.Step(1 / 64.f);
    }
    // The world has to stay above the object, since members are initialized in this order and the
    // object is made by the world.
    engine::scene::World world;
    engine::scene::SceneObject& object = world.New("object");
};

TEST_F(HelpersTest, WaitingForAnAnimatorEndsWithItsStateOrWithTheAnimator) {
    const auto clip = std::make_shared<engine::animation::Clip>();
    clip->length = 0.5f;
    const auto machine = std::make_shared<engine::animation::StateMachine>();
    machine->start = "Hidden";
    // The trigger Show is the way out of Hidden, so Shown is not entered before the test asks for
    // it.
    machine->states["Hidden"].exits = {{.to = "Shown", .when = {"Show"}}};
    machine->states["Shown"].clips = {clip};
    auto& animator = object.Add<Animator>();
    animator.machine = machine;

    std::vector<std::string> ended;
    // The arguments are taken by value, so each suspended task keeps its own copies. The captures
    // are references, so this lambda and the list must outlive the detached tasks.
    const auto wait = [&](engine::Ref<Animator> waited, std::string state) -> engine::Task<> {
        co_await WaitForAnimatorState(waited, state);
        ended.push_back("in " + state);
        co_await WaitForAnimatorStateCompleted(waited, state);
        ended.push_back("through " + state);
    };
    wait(animator, "Shown").Detach();
    // The machine has no state of this name, so this task can end only together with the animator.
    wait(animator, "Never").Detach();
    Run(0.25f);
    EXPECT_TRUE(ended.empty());
    animator.SetTrigger("Show");
    // The state is entered, but just half of its clip of 0.5 seconds can have played. The wait for
    // its completion is therefore still open.
    Run(0.25f);
    EXPECT_EQ(ended, std::vector<std::string>{"in Shown"});
    Run(0.5f);
    EXPECT_EQ(ended.size(), 2u);
    // Destroying the animator releases both waits of the second task, which adds the last two
    // entries.
    object.Destroy();
    Run(0.25f);
    EXPECT_EQ(ended.size(), 4u);
}

TEST_F(HelpersTest, EnablingAnAnimatorWaitsUntilItsObjectIsActive) {
    auto& animator = object.Add<Animator>();
    animator.SetEnabled(false);
    object.SetActive(false);
    const engine::Task<> enabled = Enable(animator);
    world.Step(0.1f);
    // Stepping the world is not enough while the object is inactive, so the task must still be
    // pending.
    EXPECT_FALSE(enabled.IsDone());
    object.SetActive(true);
    world.Step(0.1f);
    EXPECT_TRUE(enabled.IsDone() && animator.IsActiveAndEnabled());
}

TEST_F(HelpersTest, AnObjectFliesAlongTheCurvesOfItsMovement) {
    engine::scene::SceneObject& coin = world.New("coin");
    auto& flight = object.Add<ComplexAnimationByCurvesComponent>();
    // A flight without a target is refused with an error.
    EXPECT_THROW(flight.Execute(), engine::StateError);
    flight.target = coin;
    flight.delay = 0.5f;
    flight.end_position = {4, 2};
    // The curve gives a constant offset of 1, which the mirroring below turns into -1. The flight
    // thus ends at x = 4 - 1 = 3.
    flight.x_offset_curve = engine::animation::Curve({{0, 1}});
    flight.scale_curve = engine::animation::Curve({{0, 1}, {1, 3}});
    flight.mirror_x_offset = true;
    int stopped = 0;
    const auto listener = flight.Stopped.Subscribe([&] { ++stopped; });
    flight.Execute();
    Run(0.4f);
    EXPECT_EQ(coin.Position(), Vector3());
    Run(0.6f);
    // About 0.98 seconds have passed, 0.5 of them as delay, so nearly half the way is done: 4 *
    // 0.48 - 1 is about 0.94.
    EXPECT_NEAR(coin.Position().x, 1, 0.1f);
    // A new flight takes the place of the first.
    flight.Execute();
    Run(1.4f);
    // The first flight would have ended by now. That nothing was heard shows that a replaced
    // flight does not raise Stopped.
    EXPECT_EQ(stopped, 0);
    Run(0.2f);
    EXPECT_EQ(stopped, 1);
    EXPECT_NEAR(coin.Position().x, 3, 0.01f);
    EXPECT_NEAR(coin.LocalScale().x, 3, 0.01f);
    // A flight follows an end position that moves, and goes on when its component is gone.
    flight.Execute();
    flight.end_position.y = 5;
    Run(1);
    // The coin is an object of its own and not a child, so it outlives the component that sent it
    // off.
    object.Destroy();
    Run(1);
    EXPECT_NEAR(coin.Position().y, 5, 0.01f);
}

TEST_F(HelpersTest, TheRenderersOfAGroupFadeTogether) {
    auto& near = object.Add<engine::graphics::SpriteRenderer>();
    auto& far = object.NewChild("child").Add<engine::graphics::SpriteRenderer>();
    auto& group = object.Add<SpriteRendererGroupComponent>();
    world.Step(0.1f);
    // Values below zero are limited to 0.
    group.SetAlpha(-0.2f);
    EXPECT_EQ(group.Alpha(), 0);
    world.Step(0.1f);
    EXPECT_EQ(far.values.Get<float>("_Alpha"), 0);
    group.SetAlpha(0.25f);
    world.Step(0.1f);
    // The exact comparison works because 0.25 has an exact binary form.
    EXPECT_EQ(near.values.Get<float>("_Alpha"), 0.25f);
}

TEST_F(HelpersTest, AnInvertedMaskInvertsTheStencilTestOfItsMaterial) {
    auto& hole = object.Add<InvertedUIMask>();
    hole.Rect().SetSize({100, 100});
    engine::graphics::DrawList list;
    hole.Draw(list, {});
    // Even after the material is marked as changed, the second draw must use the same material
    // object as the first, not another copy.
    hole.MarkMaterialChanged();
    hole.Draw(list, {});
    ASSERT_EQ(list.Items().size(), 2u);
    EXPECT_EQ(list.Items()[0].material->values.Get<float>("_StencilComp"), 6);
    EXPECT_EQ(list.Items()[0].material, list.Items()[1].material);
}

TEST_F(HelpersTest, TellsTabletsFromPhones) {
    auto& screen = world.Part<engine::graphics::Screen>();
    screen.SetPhone(1080, 2400, 400);
    EXPECT_EQ(GetDeviceType(screen), DeviceType::Phone);
    // The two screens differ in shape as well as in size, with sides of 2.22 to 1 against 1.6 to
    // 1. The cases do not show which of these decides.
    screen.SetPhone(1600, 2560, 320);
    EXPECT_EQ(GetDeviceType(screen), DeviceType::Tablet);
}

TEST_F(HelpersTest, MeasuresTheFrameRate) {
    auto& now = object.NewChild("now").Add<engine::ui::Text>();
    auto& average = object.NewChild("average").Add<engine::ui::Text>();
    auto& meter = object.Add<engine_events::FPSMeter>();
    meter.current_fps = now;
    meter.average_fps = average;
    for (int i = 0; i < 30; ++i) world.Step(1 / 40.f);
    EXPECT_EQ(now.Content(), "40");
    for (int i = 0; i < 30; ++i) world.Step(1 / 20.f);
    EXPECT_EQ(now.Content(), "20");
    // 60 frames in 0.75 + 1.5 = 2.25 seconds make about 26.7 frames per second. The plain mean of
    // the two rates, 30, would not pass this bound.
    EXPECT_LT(std::stoi(average.Content()), 30);
    EXPECT_GT(std::stoi(average.Content()), 20);
}

} // namespace
} // namespace game_foundation::helpers
