/*
 * Tests curves, tweens, clips and animators by stepping a world in fixed slices of an eighth of a
 * second and comparing positions, scales and call orders with exact numbers. Picture receives what
 * is animated, Diary writes the state changes of an animator into a shared list, and Library turns
 * JSON into the assets that clips and machines are read from. The fixture AnimationTest ties these
 * together, and AnimatorTest adds a small popup machine to it.
 */
#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/room.h"
#include "engine/animation/tween.h"
#include "engine/data/json.h"

namespace engine::animation {
namespace {

using testing::ElementsAre;

// Something to animate: clips and tweens write its described fields, and its operations can be
// called by clip events. The counters show how often that happened.
struct Picture : scene::Component {
    Color color;
    int frame = 0;
    int changes = 0;
    std::vector<std::string> heard;

    void OnAnimated() override { ++changes; }
    void OnAnimationEvent(const std::string& text) { heard.push_back(text); }
    void Leave() { GetObject().SetActive(false); }
    static void Describe(auto& type) {
        type.Field("color", &Picture::color);
        type.Field("frame", &Picture::frame);
        type.Operation("OnAnimationEvent", &Picture::OnAnimationEvent);
        type.Operation("Leave", &Picture::Leave);
    }
};

// Shared by all diaries, so that the order between states and groups can be seen. The fixture
// empties it before each test.
std::vector<std::string> lived;

struct Diary : StateBehaviour {
    std::string label;
    int updates = 0;
    // Static, because the animator makes its diaries itself and a test has no instance to set it
    // on before the machine runs.
    static inline std::function<void(Animator&)> answer;

    void Entered(Animator&) override { lived.push_back("enter " + label); }
    void Updated(Animator& animator) override {
        ++updates;
        // The exchange empties the slot before the call, so the answer runs once. The function
        // lives on as a temporary until it returns, even if it makes the animator drop this diary.
        if (answer) std::exchange(answer, nullptr)(animator);
    }
    void Exited(Animator&) override { lived.push_back("exit " + label); }
    void GroupEntered(Animator&) override { lived.push_back("enter group " + label); }
    void GroupExited(Animator&) override { lived.push_back("exit group " + label); }
    static void Describe(auto& type) { type.Field("label", &Diary::label); }
};

// Assets by their names, as content would have them.
struct Library : ReferenceSource {
    std::map<std::string, std::shared_ptr<Asset>> assets;
    Object* FindObject(const Value&) override { return nullptr; }
    // Throws std::out_of_range for an unknown name, so clips have to be added before a machine
    // that names them.
    std::shared_ptr<Asset> FindAsset(const Value& name) override { return assets.at(name.As<std::string>()); }

    template <class T>
    std::shared_ptr<T> Add(const std::string& name, std::string_view json) {
        const auto asset = std::make_shared<T>();
        asset->name = name;
        TypeOf<T>().Read(*ReadJson(json).template If<Dictionary>(), asset.get(), this);
        // Listed only after it was read, so JSON that is refused leaves nothing in the library.
        assets[name] = asset;
        return asset;
    }
};

struct AnimationTest : testing::Test {
    AnimationTest() {
        // The type list is shared by the whole process while this constructor runs for each test,
        // so a static initialiser adds the types just once.
        [[maybe_unused]] static const bool is_listed = [] {
            TypeList::Common().Add<Picture, Diary>();
            return true;
        }();
        lived.clear();
    }
    // An eighth is exact in binary, so the sums carry no rounding error and tests may compare with
    // EXPECT_EQ. A time that is no multiple of it is rounded up to a whole step.
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.125f) world.Step(0.125f);
    }

    // Has to be declared before the object, which is made from it.
    scene::World world;
    scene::SceneObject& object = world.New("object");
    Library library;
};

// --- curves ---

TEST(Curve, PassesThroughItsKeysAndNeverBeyond) {
    const Curve curve({{0, 0}, {1, 1}, {2, 1.5f}, {3, 0}});
    EXPECT_EQ(curve.At(-1), 0);
    EXPECT_EQ(curve.At(1), 1);
    EXPECT_EQ(curve.At(4), 0);
    // Fits a cubic with slope 0 at the first key and 2/3 at the second, the harmonic mean of the
    // slopes 1 and 0.5 around it. Halfway that gives (0 + 1) / 2 + (0 - 2/3) / 8, about 0.417.
    EXPECT_EQ(curve.At(0.5f), 0.5f - 2.f / 3 / 8);
    for (float time = 0; time <= 3; time += 0.01f) EXPECT_LE(curve.At(time), 1.5f);

    // The third number is the slope at the key. 360 in 2 seconds is 180 per second, so the curve
    // is a straight line.
    const Curve line({{0, 0, 180}, {2, 360, 180}});
    EXPECT_FLOAT_EQ(line.At(0.5f), 90);
    // Two keys at the same time make a jump, and at that very time the later key counts.
    const Curve jump({{0, 1}, {1, 1}, {1, 5}, {2, 5}});
    EXPECT_EQ(jump.At(0.999f), 1);
    EXPECT_EQ(jump.At(1), 5);
    // A curve without keys returns the time itself.
    EXPECT_EQ(Curve().At(0.25f), 0.25f);
    // Keys must not go back in time.
    EXPECT_THROW(Curve({{1, 0}, {0, 0}}), FormatError);
    EXPECT_EQ(FromValue<Curve>(ToValue(curve)), curve);
}

TEST(Curve, EveryEaseLeadsFromZeroToOne) {
    for (const auto& [name, number] : engine::EnumerationOf<Ease>().Values()) {
        const Ease ease{int(number)};
        EXPECT_EQ(Eased(ease, 0), 0) << name;
        // Close to the ends the values are close too, so no ease jumps there.
        EXPECT_NEAR(Eased(ease, 0.001f), 0, 0.05) << name;
        EXPECT_NEAR(Eased(ease, 0.999f), 1, 0.05) << name;
        EXPECT_EQ(Eased(ease, 1), 1) << name;
    }
    // 1 - (1 - 0.5)² = 0.75.
    EXPECT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
    EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
}

TEST(Gradient, ColourAndAlphaHaveTheirOwnKeys) {
    Gradient gradient{{{0, Color::Hex(0x000000)}, {1, Color::Hex(0xffffff)}}, {{0.5f, 1}, {1, 0}}};
    // The first alpha key is at 0.5, so before it alpha keeps that key's 1. At 0.75 it is halfway
    // from 1 to 0.
    EXPECT_EQ(gradient.At(0.25f), Color(0.25f, 0.25f, 0.25f, 1));
    EXPECT_EQ(gradient.At(0.75f), Color(0.75f, 0.75f, 0.75f, 0.5f));
}

// --- tweens ---

TEST_F(AnimationTest, TweenStartsFromWhatItFindsAndEndsExactly) {
    bool has_ended = false;
    MoveTo(object, {4, 0}, 0.5f).With(Ease::Linear).After(0.25f).OnEnd([&] { has_ended = true; });
    // Moved while the tween still waits out its delay. The start is read when the delay is over,
    // so the way is from 2 to 4, and 0.25 of 0.5 seconds later it is at 3.
    object.SetPosition({2, 0});
    Run(0.25f);
    EXPECT_EQ(object.Position().x, 2);
    Run(0.25f);
    EXPECT_EQ(object.Position().x, 3);
    EXPECT_FALSE(has_ended);
    Run(0.25f);
    EXPECT_EQ(object.Position().x, 4);
    EXPECT_TRUE(has_ended);

    // Without a duration the target is reached in the next step.
    MoveTo(object, {9, 0}, 0);
    Run(0.125f);
    EXPECT_EQ(object.Position().x, 9);
}

TEST_F(AnimationTest, TheFrameInWhichItBeginsCountsNoTime) {
    const auto begin = [&]() -> Task<> {
        co_await NextFrame();
        MoveTo(object, {8, 0}, 1).With(Ease::Linear);
    };
    begin().Detach();
    // The tween is made during this step and must not use up its time, or the object would already
    // be at 8 × 0.125 = 1. The next step brings it there.
    Run(0.125f);
    EXPECT_EQ(object.Position().x, 0);
    Run(0.125f);
    EXPECT_EQ(object.Position().x, 1);
}

TEST_F(AnimationTest, ATweenRunsOutOrIsCompletedOrKilled) {
    std::vector<std::string> ends;
    // Awaiting a tween gives true if it reached its end and false if it was killed or lost its
    // object. The coroutine reads its captures through this lambda, which therefore has to outlive
    // it.
    const auto wait = [&](Tween tween, std::string name) -> Task<> {
        ends.push_back(name + (co_await tween ? " ended" : " stopped"));
    };
    const auto start = [&](scene::SceneObject& target, std::string name) {
        const Tween tween = ScaleTo(target, 2, 0.25f).OnEnd([&, name] { ends.push_back(name + " told"); });
        wait(tween, name).Detach();
        return tween;
    };
    scene::SceneObject &killed = world.New("killed"), &gone = world.New("gone"), &done = world.New("done");
    start(object, "natural");
    const Tween kill = start(killed, "killed"), complete = start(done, "completed");
    start(gone, "gone");
    Run(0.125f);
    // Completing jumps to the target and counts as an end, so OnEnd is told; killing leaves the
    // value where it is and tells OnEnd nothing.
    complete.Complete();
    EXPECT_EQ(done.LocalScale().x, 2);
    kill.Kill();
    EXPECT_FALSE(kill.IsRunning());
    gone.Destroy();
    Run(0.5f);
    EXPECT_THAT(ends, ElementsAre("completed told", "completed ended", "killed stopped", "natural told",
                                  "natural ended", "gone stopped"));
    // Half of the time is 0.75 of the way with OutQuad, from 1 towards 2.
    EXPECT_EQ(killed.LocalScale().x, 1.75f);
}

TEST_F(AnimationTest, SequencesJoinAndRepeat) {
    std::vector<float> path;
    scene::SceneObject& other = world.New("other");
    Sequence(object)
        .Then(MoveTo(object, {1, 0}, 0.25f).With(Ease::Linear))
        .Then(MoveTo(object, {3, 0}, 0.25f).With(Ease::Linear))
        .Together(MoveTo(other, {7, 0}, 0.125f))
        .Repeat(2)
        .OnEnd([&] { path.push_back(-1); });
    for (int i = 0; i < 10; ++i) {
        Run(0.125f);
        path.push_back(object.Position().x);
        // Together starts with the step before it, the second move, so the other object rests for
        // 0.25 seconds and arrives 0.125 seconds later.
        if (i == 1) EXPECT_EQ(other.Position().x, 0);
        if (i == 2) EXPECT_EQ(other.Position().x, 7);
    }
    // A round takes four steps. The fourth already shows the start of the second round, 0 instead
    // of 3. At the end OnEnd runs within the step, so -1 stands before the 3 that is read after
    // it.
    EXPECT_THAT(path, ElementsAre(0.5f, 1, 2, 0, 0.5f, 1, 2, -1, 3, 3, 3));
}

TEST_F(AnimationTest, TweensGoBackCountInWholeNumbersAndIgnoreTheTimeScale) {
    std::vector<int> counts;
    int count = 10;
    // Stops everything that follows the world's time, so the move below never leaves 0 while the
    // tween in real time runs.
    world.time_scale = 0;
    Change(
        &object, [&] { return count; },
        [&](int value) {
            count = value;
            counts.push_back(value);
        },
        7, 0.5f)
        .With(Ease::Linear)
        .Repeat(2, Tween::Turn::GoBack)
        .InRealTime();
    MoveTo(object, {1, 1}, 0.1f);
    Run(1.25f);
    // From 10 to 7 in four steps is 9.25, 8.5, 7.75 and 7, each rounded to the nearest whole
    // number and a half upwards. The way back mirrors it, and nothing is set after the end.
    EXPECT_THAT(counts, ElementsAre(9, 9, 8, 7, 8, 9, 9, 10));
    EXPECT_EQ(object.Position().x, 0);
}

TEST_F(AnimationTest, FadesWhateverHasAColour) {
    auto& picture = object.Add<Picture>();
    FadeTo(object, 0, 0.25f);
    Run(0.5f);
    EXPECT_EQ(picture.color, Color(1, 1, 1, 0));
    // One change for each of the two steps the fade lasts; the remaining steps of the run leave
    // the picture alone.
    EXPECT_EQ(picture.changes, 2);
}

// --- clips ---

TEST_F(AnimationTest, ClipMovesFieldsBelowItsObject) {
    auto& picture = object.NewChild("Big picture").Add<Picture>();
    // A track without a path moves the clip's own object; the others name a child, whose name may
    // contain spaces, then a component and its field. The last key, at 1, ends the clip.
    const auto clip = library.Add<Clip>("open", R"({
        "tracks": {"scale": [[0, 0], [1, 2]], "Big picture animation.Picture.color.a": [[0, 0], [0.5, 1]],
                   "Big picture animation.Picture.frame": [[0, 0, 4], [1, 4, 4]]}})");
    auto& player = object.Add<ClipPlayer>();
    player.Add(clip);
    int stops = 0;
    const Subscription subscription = player.Stopped.Subscribe([&] { ++stops; });
    EXPECT_TRUE(player.Play("open"));
    Run(0.5f);
    EXPECT_EQ(object.LocalScale().x, 1);
    EXPECT_EQ(picture.color.a, 1);
    EXPECT_EQ(picture.frame, 2);
    EXPECT_TRUE(player.IsPlaying());
    Run(0.5f);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(object.LocalScale().x, 2);
    EXPECT_EQ(stops, 1);

    // The scale found at the start, 2, is to return when the clip stops, here because its object
    // is deactivated.
    player.puts_back = true;
    player.Play("open");
    Run(0.5f);
    EXPECT_EQ(object.LocalScale().x, 1);
    object.SetActive(false);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(object.LocalScale().x, 2);
    EXPECT_FALSE(player.Play("open"));
    LogCapture log;
    // An unknown name gives a warning even though the object is inactive, which alone would refuse
    // it.
    EXPECT_FALSE(player.Play("close"));
    EXPECT_EQ(log.Count(LogChannel::Warning, "close"), 1);
}

TEST_F(AnimationTest, ClipCallsOperationsOncePerRound) {
    auto& picture = object.Add<Picture>();
    auto& player = object.Add<ClipPlayer>();
    // An event without "call" goes to OnAnimationEvent with its text.
    player.Add(library.Add<Clip>("loop", R"({"loops": true, "length": 0.5, "events": [{"at": 0, "text": "a"},
                                             {"at": 0.25, "text": "b"}]})"));
    player.Add(library.Add<Clip>("leave", R"({"events": [{"at": 0.25, "call": "Leave"}]})"));
    player.Play("loop");
    Run(1.25f);
    // "b" is due again at 1.25, exactly where the run ends, and is not heard yet.
    EXPECT_THAT(picture.heard, ElementsAre("a", "b", "a", "b", "a"));
    // Leave deactivates the object from within the player's own step, which has to survive that.
    player.Play("leave");
    Run(0.5f);
    EXPECT_FALSE(object.IsActive());
    EXPECT_EQ(picture.heard.size(), 5u);
}

// --- animators ---

struct AnimatorTest : AnimationTest {
    AnimatorTest() {
        library.Add<Clip>("show",
                          R"({"tracks": {"scale": [[0, 0], [0.25, 1]]}, "events": [{"at": 0.25, "text": "shown"}]})");
        library.Add<Clip>("breathe", R"({"tracks": {"y": [[0, 0], [0.5, 1], [1, 0]]}, "loops": true})");
        library.Add<Clip>("hidden", R"({"tracks": {"scale": [[0, 0]]}})");
        // Show waits for its trigger and for IsBlocked to be off. Its own exit has no condition
        // and is taken when the clip is over. Variant picks the clip of Idle, 0 for "breathe" and
        // 1 for "hidden". The exit outside the states applies to whichever is current.
        animator.machine = library.Add<StateMachine>("popup", R"({"start": "Invisible",
            "groups": {"Visible": {"behaviours": [{"type": "animation.Diary", "label": "visible"}]}},
            "states": {
                "Invisible": {"clip": ["hidden"], "exits": [{"to": "Show", "when": ["Show", "!IsBlocked"]}]},
                "Show": {"clip": ["show"], "group": "Visible", "exits": [{"to": "Idle"}]},
                "Idle": {"clip": ["breathe", "hidden"], "clip_by": "Variant", "group": "Visible",
                         "behaviours": [{"type": "animation.Diary", "label": "idle"}]}},
            "exits": [{"to": "Invisible", "when": ["Hide"]}]})");
    }
    // Initialised before the constructor's body runs, which gives it its machine.
    Animator& animator = object.Add<Animator>();
};

TEST_F(AnimatorTest, GoesThroughStatesOneAFrame) {
    auto& picture = object.Add<Picture>();
    animator.SetFlag("IsBlocked", true);
    // A trigger that no exit can take yet is kept, so the popup shows itself as soon as it is no
    // longer blocked.
    animator.SetTrigger("Show");
    Run(0.5f);
    EXPECT_EQ(animator.CurrentState(), "Invisible");
    EXPECT_EQ(object.LocalScale().x, 0);
    animator.SetFlag("IsBlocked", false);
    std::vector<std::string> states;
    for (int i = 0; i < 5; ++i) {
        Run(0.125f);
        states.push_back(animator.CurrentState());
    }
    EXPECT_THAT(states, ElementsAre("Show", "Show", "Idle", "Idle", "Idle"));
    EXPECT_THAT(picture.heard, ElementsAre("shown"));
    EXPECT_EQ(object.LocalScale().x, 1);
    Run(1.25f);
    // Idle begins at time 0 in the third step. The two steps after it and the ten of this run make
    // 12 × 0.125 = 1.5 rounds of a clip of one second, whose y is 1 halfway.
    EXPECT_EQ(animator.CurrentRounds(), 1.5f);
    EXPECT_EQ(object.LocalPosition().y, 1);

    animator.SetTrigger("Hide");
    Run(0.125f);
    EXPECT_EQ(animator.CurrentState(), "Invisible");
    EXPECT_EQ(object.LocalPosition().y, 0) << "what a state does not animate returns to its place";
    // Show and Idle share the group, so going from one to the other neither leaves nor enters it.
    // The state is left before its group.
    EXPECT_THAT(lived, ElementsAre("enter group visible", "enter idle", "exit idle", "exit group visible"));
}

TEST_F(AnimatorTest, CodeChoosesStatesAndVariants) {
    animator.SetNumber("Variant", 1);
    animator.Play("Idle");
    Run(0.125f);
    EXPECT_EQ(animator.CurrentState(), "Idle");
    EXPECT_EQ(object.LocalScale().x, 0);
    animator.Play("Show");
    Run(0.25f);
    animator.BlendTo("Invisible", 0.5f);
    Run(0.375f);
    // After 0.375 of 0.5 seconds three quarters of the blend from 1 to 0 are done.
    EXPECT_NEAR(object.LocalScale().x, 0.25f, 1e-5);
    EXPECT_EQ(animator.ClipLength("breathe"), 1);

    LogCapture log;
    animator.Play("Nowhere");
    EXPECT_EQ(animator.CurrentState(), "Invisible");
    EXPECT_EQ(log.Count(LogChannel::Warning, "Nowhere"), 1);
}

TEST_F(AnimatorTest, WhileDisabledItLeavesTheObjectToTheCode) {
    animator.Play("Idle");
    Run(0.125f);
    animator.SetTrigger("Hide");
    // Advances the animator by hand, outside the world's step. The scale of the new state has to
    // be in the object once the animator is disabled, and nothing may overwrite the code's 3
    // afterwards.
    animator.Advance(0.125f);
    animator.SetEnabled(false);
    EXPECT_EQ(object.LocalScale().x, 0);
    object.SetLocalScale({3, 3, 1});
    Run(0.5f);
    EXPECT_EQ(object.LocalScale().x, 3);
    EXPECT_EQ(animator.CurrentState(), "Invisible");
}

TEST_F(AnimatorTest, ADeactivatedObjectReturnsToTheStart) {
    animator.Play("Idle");
    // Idle has no use for this trigger, so it is still pending at the deactivation. It must be
    // forgotten with the state, or Invisible would go on to Show.
    animator.SetTrigger("Show");
    Run(0.125f);
    object.SetActive(false);
    object.SetActive(true);
    Run(0.5f);
    EXPECT_EQ(animator.CurrentState(), "Invisible");
}

TEST_F(AnimatorTest, BehavioursBelongToOneAnimator) {
    auto& other = world.New("other").Add<Animator>();
    other.machine = animator.machine;
    other.Play("Idle");
    Run(0.5f);
    EXPECT_NE(other.FindBehaviour<Diary>(), animator.FindBehaviour<Diary>());
    // Both entries come from the other animator, for its group and Idle; this one rests in
    // Invisible, which has no diary.
    EXPECT_EQ(lived.size(), 2u);
}

TEST_F(AnimatorTest, ABehaviourMayGiveItsAnimatorAnotherMachine) {
    const auto other = library.Add<StateMachine>("other", R"({"start": "Elsewhere", "states": {"Elsewhere": {}}})");
    animator.Play("Idle");
    // Replaces the machine while one of its behaviours is being updated. The old behaviours must
    // be gone from the animator at once, and the update must still finish properly.
    Diary::answer = [&](Animator& own) {
        own.machine = other;
        EXPECT_EQ(own.FindBehaviour<Diary>(), nullptr);
    };
    Run(0.5f);
    EXPECT_EQ(animator.CurrentState(), "Elsewhere");
}

TEST_F(AnimatorTest, RefusesStatesThatAreNotThere) {
    // The missing state is found when the machine is read, not when the exit is taken.
    EXPECT_THROW(library.Add<StateMachine>("bad", R"({"start": "A", "states": {"A": {"exits": [{"to": "B"}]}}})"),
                 FormatError);
}

} // namespace
} // namespace engine::animation
