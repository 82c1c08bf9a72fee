/*
 * Builds small scene trees in a fresh World, runs frames by hand with Step and checks what the
 * components were told and when. Most components append short words to one shared list, which the
 * fixture empties before each test, so a test can compare it with the exact order it expects. No
 * frame runs by itself, so an effect seen before a Step was the work of the call just made. Other
 * tests read positions, references, clocks or counters straight from the objects.
 */
#include "engine/scene/world.h"

#include <gmock/gmock.h>

namespace engine::scene {
namespace {

using testing::ElementsAre;

std::vector<std::string> calls;

// Only coins is described, so a copy can get doubled in no other way than by OnLoaded running on
// it.
struct Prices {
    int coins = 0, doubled = 0;
    void OnLoaded() { doubled = 2 * coins; }
    static void Describe(auto& type) { type.Field("coins", &Prices::coins); }
};
struct Recorder : Component {
    std::string label;
    int loops = 0;
    Ref<Recorder> friend_;
    Ref<SceneObject> place;
    Prices prices;

    // An empty label gives the bare word, as in "awake", and the label "a" gives "a awake", which
    // tells two recorders apart.
    void Note(const char* what) { calls.push_back(label.empty() ? what : label + " " + what); }
    void Awake() override { Note("awake"); }
    void OnEnable() override { Note("enable"); }
    void Start() override { Note("start"); }
    void Update(float) override { Note("update"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    static void Describe(auto& type) {
        type.Field("label", &Recorder::label);
        type.Field("friend", &Recorder::friend_);
        type.Field("place", &Recorder::place);
        type.Field("prices", &Recorder::prices);
    }
};
// Not derived from Component, so finding one means crossing from a component to an unrelated base.
struct ISwitch {
    virtual ~ISwitch() = default;
    virtual int Side() const = 0;
};
struct Switch : Component, ISwitch {
    int side = 4;
    int Side() const override { return side; }
};

class WorldTest : public testing::Test {
protected:
    WorldTest() { calls.clear(); }
    World world;
};

TEST_F(WorldTest, ComponentsGetTheirCallBacksInOrder) {
    SceneObject& object = world.New("object");
    object.Add<Recorder>();
    EXPECT_THAT(calls, ElementsAre("awake", "enable"));
    world.Step(0.01f);
    object.SetActive(false);
    world.Step(0.01f);
    object.SetActive(true);
    world.Step(0.01f);
    const Ref<SceneObject> reference(object);
    object.Destroy();
    EXPECT_FALSE(reference);
    // Start comes once, before the first update, and is not repeated after the second enable. The
    // Step taken while the object was inactive leaves no trace.
    EXPECT_THAT(calls,
                ElementsAre("awake", "enable", "start", "update", "disable", "enable", "update", "disable", "destroy"));
    world.Step(0.01f);
}

TEST_F(WorldTest, ObjectsBelowAnInactiveOneGetNoCallBacks) {
    SceneObject& parent = world.New("parent");
    // The parent sleeps before the child exists, so the recorder is never awake, and Destroy then
    // has no disable or destroy to report.
    parent.SetActive(false);
    parent.NewChild("child").Add<Recorder>();
    parent.Destroy();
    EXPECT_THAT(calls, ElementsAre());
}

TEST_F(WorldTest, ReferencesWithinACopiedTreeLeadToTheCopy) {
    // Components added to a pattern hear nothing. The list at the end of this test holds the calls
    // of the copy alone.
    const auto pattern = World::NewPattern("pattern");
    SceneObject& child = pattern->NewChild("child");
    auto& first = pattern->Add<Recorder>();
    auto& second = child.Add<Recorder>();
    SceneObject& outside = world.New("outside");
    first.friend_ = second;
    second.friend_ = first;
    first.place = child;
    second.place = outside;
    first.label = "a";
    first.prices.coins = 3;

    SceneObject& copy = world.Copy(*pattern);
    auto& copied = *copy.Get<Recorder>();
    EXPECT_EQ(copied.label, "a");
    // The pattern was given 3 coins and its own doubled is still 0, so the 6 was worked out in the
    // copy.
    EXPECT_EQ(copied.prices.doubled, 6);
    ASSERT_TRUE(copied.friend_);
    EXPECT_EQ(copied.friend_.Get(), copy.FindChild("child")->Get<Recorder>());
    EXPECT_EQ(copied.friend_->friend_.Get(), &copied);
    EXPECT_EQ(copied.place.Get(), copy.FindChild("child"));
    // The target lies outside the copied tree, so the reference keeps leading to the same object.
    EXPECT_EQ(copied.friend_->place.Get(), &outside);
    // The label is already there at the first call, so fields are filled in before Awake. The
    // parent comes before its child, whose label is empty.
    EXPECT_THAT(calls, ElementsAre("a awake", "a enable", "awake", "enable"));
}

TEST_F(WorldTest, FindsComponentsByInterface) {
    SceneObject& object = world.New("object");
    object.Add<Recorder>();
    SceneObject& child = object.NewChild("child");
    child.Add<Switch>();
    // Get looks at the object itself, while Find also goes down the tree but passes over what is
    // inactive.
    EXPECT_EQ(object.Get<ISwitch>(), nullptr);
    ASSERT_NE(object.Find<ISwitch>(), nullptr);
    EXPECT_EQ(object.Find<ISwitch>()->Side(), 4);
    child.SetActive(false);
    EXPECT_EQ(object.Find<ISwitch>(), nullptr);
    EXPECT_EQ(object.FindAll<ISwitch>(Inactive::Include).size(), 1u);
}

TEST_F(WorldTest, ObjectsMoveWithTheirParents) {
    SceneObject& parent = world.New("parent");
    SceneObject& child = parent.NewChild("child");
    child.SetLocalPosition({1, 0});
    parent.SetLocalPosition({10, 5});
    parent.SetLocalRotation(Rotation::Degrees(90));
    parent.SetLocalScale({2, 2, 1});
    // The child's (1, 0) is doubled to (2, 0), turned by 90 degrees to (0, 2) and moved by (10,
    // 5), which gives (10, 7).
    EXPECT_NEAR(child.Position().x, 10, 1e-5);
    EXPECT_NEAR(child.Position().y, 7, 1e-5);
    // Without a Placement the child stays where it is in the world, so it takes over the parent's
    // scale of 2 as its own.
    child.SetParent(nullptr);
    EXPECT_NEAR(child.Position().y, 7, 1e-5);
    EXPECT_NEAR(child.LocalScale().x, 2, 1e-5);
    child.SetParent(&parent, Placement::KeepLocal);
    EXPECT_NEAR(child.LocalScale().x, 2, 1e-5);
    // A parent below its own child would close the tree into a ring.
    EXPECT_THROW(parent.SetParent(&child), ArgumentError);
    EXPECT_NEAR(parent.NewChild("new").Position().x, 10, 1e-5);
}

struct Relative : Component {
    void OnParentChanged(Placement) override { calls.push_back(GetObject().name + " moved"); }
    void OnChildrenChanged() override { calls.push_back(GetObject().name + " family"); }
};

TEST_F(WorldTest, ComponentsHearOfChangesInTheTree) {
    SceneObject& old_home = world.New("old home");
    SceneObject& new_home = world.New("new home");
    old_home.Add<Relative>();
    new_home.Add<Relative>();
    SceneObject& child = old_home.NewChild("child");
    child.Add<Relative>();
    child.SetParent(&new_home);
    child.Destroy();
    // The child got its Relative after it was made, so its first parent goes unmentioned. On a
    // move the child hears first, then the parent it left, then the one it joined.
    EXPECT_THAT(calls,
                ElementsAre("old home family", "child moved", "old home family", "new home family", "new home family"));
}

TEST_F(WorldTest, RoutinesEndWhenTheirObjectSleeps) {
    SceneObject& object = world.New("object");
    auto& component = object.Add<Switch>();
    // The captures live in this lambda and not in the routine, so it must stay in scope as long as
    // a routine made from it can run.
    const auto count = [&]() -> Routine {
        for (int i = 1;; ++i) {
            component.side = i;
            co_await NextFrame();
        }
    };
    // A routine runs up to its first co_await within StartRoutine, so side is 1 before any Step.
    const auto id = component.StartRoutine(count());
    EXPECT_EQ(component.side, 1);
    world.Step(0.01f);
    EXPECT_EQ(component.side, 2);
    component.StopRoutine(id);
    world.Step(0.01f);
    EXPECT_EQ(component.side, 2);
    component.StartRoutine(count());
    object.SetActive(false);
    object.SetActive(true);
    world.Step(0.01f);
    // Sleeping ended the routine and waking did not resume it, or the Step would have made this 2.
    EXPECT_EQ(component.side, 1);
    // A routine that is over before StartRoutine returns has nothing left to stop, and its id is
    // 0.
    EXPECT_EQ(component.StartRoutine([]() -> Routine { co_return; }()), 0u);
}

struct Waiter : Component {
    bool waits = false, has_waited = false;
    void Update(float) override {
        if (std::exchange(waits, true)) return;
        // The component is handed over as a parameter because the lambda is gone at the end of
        // this statement. A capture would dangle once the routine resumes.
        StartRoutine([](Waiter& self) -> Routine {
            co_await NextFrame();
            self.has_waited = true;
        }(*this));
    }
};
TEST_F(WorldTest, AWaitBegunInAnUpdateIsForTheNextFrame) {
    const auto& waiter = world.New("object").Add<Waiter>();
    world.Step(0.01f);
    EXPECT_FALSE(waiter.has_waited);
    world.Step(0.01f);
    EXPECT_TRUE(waiter.has_waited);
}

// Adds a sibling, destroys itself and throws, all while the world is going through its components.
// The throw is last so that the other two have happened.
struct Troublemaker : Component {
    void Update(float) override {
        GetObject().Parent()->NewChild("new").Add<Recorder>();
        GetObject().Destroy();
        throw Error("trouble");
    }
};

TEST_F(WorldTest, AFrameSurvivesComponentsThatThrowAndDestroy) {
    LogCapture log;
    SceneObject& parent = world.New("parent");
    for (int i = 0; i < 3; ++i) parent.NewChild("trouble").Add<Troublemaker>();
    world.Step(0.01f);
    EXPECT_EQ(log.Count(LogChannel::Exception, "trouble"), 3);
    // Three troublemakers are gone and their three new siblings remain. Those get their first
    // update in the next frame.
    EXPECT_EQ(parent.Children().size(), 3u);
    EXPECT_EQ(std::ranges::count(calls, "update"), 0);
    world.Step(0.01f);
    EXPECT_EQ(std::ranges::count(calls, "update"), 3);
}

TEST_F(WorldTest, NoFramesWithoutFocusAndAShortFirstOneAfterwards) {
    world.New("object").Add<Recorder>();
    world.Step(0.5f);
    world.SetFocus(false);
    world.Step(100);
    EXPECT_EQ(world.Time(), 0.5f);
    world.SetFocus(true);
    world.Step(100);
    // The 100 seconds without focus don't count, and the first step after it counts as 0.1, so 0.5
    // becomes 0.6. RealTime takes in the full 0.5 + 100 + 100.
    EXPECT_EQ(world.Time(), 0.6f);
    EXPECT_EQ(world.RealTime(), 200.5f);
}

TEST_F(WorldTest, AWindowWithoutFocusIsStillPresented) {
    int presented = 0;
    const Subscription watching = world.On(Phase::Present).Subscribe([&](const FrameTime&) { ++presented; });
    world.SetFocus(false);
    world.Step(1);
    EXPECT_EQ(presented, 1);
    world.SetPaused(true);
    world.Step(1);
    EXPECT_EQ(presented, 1) << "nobody sees a hidden one";
}

struct Listener : Component {
    std::function<void()> answer;
    void OnFocus(bool) override {
        calls.push_back(GetObject().name);
        // The answer is taken out before it is called, since it sets the focus again and would
        // otherwise call itself without end.
        if (answer) std::exchange(answer, nullptr)();
    }
};
TEST_F(WorldTest, ACallBackMayHaveAllComponentsCalledAgain) {
    for (const char* name : {"gone", "first", "second", "last"}) world.New(name).Add<Listener>();
    world.FindRoot("first")->Get<Listener>()->answer = [this] {
        world.FindRoot("gone")->Destroy();
        world.SetFocus(true);
    };
    world.SetFocus(false);
    // "first" answers in the middle of the round for the lost focus. The inner round calls first,
    // second and last, without the destroyed "gone", and then the outer one goes on with second
    // and last.
    EXPECT_THAT(calls, ElementsAre("gone", "first", "first", "second", "last", "second", "last"));
}

struct Saver : Component {
    void Start() override {}
    void OnPause(bool is_paused) override { calls.push_back(is_paused ? "pause" : "resume"); }
    void OnQuit() override { calls.push_back("quit"); }
};
TEST_F(WorldTest, AnObjectMadeInTheLastFrameHearsThatTheGameEnds) {
    // No Step follows, so the object has not been through a frame when it hears of the pause and
    // the end.
    world.New("object").Add<Saver>();
    world.SetPaused(true);
    world.Quit();
    EXPECT_THAT(calls, ElementsAre("pause", "quit"));
}

} // namespace
} // namespace engine::scene
