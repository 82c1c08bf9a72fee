/*
 * Tests an audio manager in a simulated scene world that the tests advance in small fixed steps.
 * The fixture builds the manager from a mixer, a holder object, settings with a positional
 * template, and a logger that keeps its lines. A test starts sounds or mixer tweens, steps the
 * world through Run or Steps, and then compares the playing clips, the mixer values or the logged
 * lines with its expectations. The manager is reachable through a global accessor, so the old one
 * has to be gone before another is built.
 */
#include "library/ui_framework/audio/audio_manager.h"

#include <gmock/gmock.h>

#include "library/ui_framework/audio/components.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::audio {
namespace {

using engine::scene::SceneObject;
using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;
using testing::Pointwise;

// Creates a silent clip in Sun's audio format, which has the shortest header.
ClipPointer NewClip(std::string name, float seconds = 1) {
    // The explicit length is needed because the literal holds zero bytes. Without it the string
    // would end at the first of them.
    const std::string head(".snd\0\0\0\x18\xff\xff\xff\xff\0\0\0\2\0\0\x03\xe8\0\0\0\1", 24);
    // A second of sound takes 1000 zero bytes after the header, so a length of 0.75 would add 750.
    auto clip = std::make_shared<engine::audio::Clip>(head + std::string(std::size_t(seconds * 1000), '\0'));
    clip->name = std::move(name);
    return clip;
}

struct Lines final : logger::ILogger {
    void Log(std::string_view, std::string_view message) override { all.emplace_back(message); }
    void LogError(std::string_view, std::string_view message) override { errors.emplace_back(message); }
    std::vector<std::string> all, errors;
};

struct AudioManagerTest : testing::Test {
    AudioManagerTest() {
        mixer->parameters = {{"A", 0}, {"B", 0}};
        mixer->groups["All"] = {};
        settings->mixer = mixer;
        settings->default_group = {mixer, "All"};
        auto pattern = engine::scene::World::NewPattern("Far");
        pattern->Add<Source>().maximum_distance = 10;
        settings->positional_template = std::make_shared<engine::scene::Template>(std::move(pattern));
        Build();
    }
    // Resets the pointer first, because a plain assignment would build the new manager while the
    // old one still exists, and building a second one throws.
    void Build() {
        audio = nullptr;
        audio = AudioManagerBuilder::New().WithSettings(settings).WithSourceHolder(holder).WithLogger(lines).Build();
    }
    // Steps until at least the given time has passed, so the last step may overshoot: 0.3 seconds
    // is 76.8 steps and becomes 77.
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += step) world.Step(step);
    }
    // The result follows the order of the world's roots and then the order within each root, not
    // the order in which sounds began. Expectations that use ElementsAre depend on this.
    std::vector<Source*> PlayingSources() {
        std::vector<Source*> playing;
        for (SceneObject* const root : world.Roots())
            std::ranges::copy_if(root->FindAll<Source>(), std::back_inserter(playing), &Source::IsPlaying);
        return playing;
    }
    std::vector<std::string> Playing() {
        std::vector<std::string> names;
        for (const Source* const source : PlayingSources()) names.push_back(source->GetClip()->name);
        return names;
    }
    // Runs for some seconds and returns every value that the parameter takes.
    std::vector<float> Steps(const std::string& parameter, float seconds) {
        // The list opens with the value that the parameter already has, so a change made by the
        // call under test itself is its first entry. Later entries are added only when the value
        // differs from the last one.
        std::vector<float> values{*mixer->Get(parameter)};
        for (float passed = 0; passed < seconds; passed += step) {
            world.Step(step);
            if (*mixer->Get(parameter) != values.back()) values.push_back(*mixer->Get(parameter));
        }
        return values;
    }
    static auto Are(std::vector<float> values) { return Pointwise(FloatNear(0.01f), std::move(values)); }
    // The object is switched off before the component is added, so a test can fill in the fields
    // first and then trigger the enabling callbacks by activating it.
    template <class T>
    T& Sleeping() {
        SceneObject& object = world.New("Speaker");
        object.SetActive(false);
        return object.Add<T>();
    }

    // A power of two is exact in a float, so adding it up again and again in the loops gathers no
    // rounding error over these short times.
    static constexpr float step = 1 / 256.f;
    engine::scene::World world;
    pool::PoolManager pools;
    SceneObject& holder = world.New("Holder");
    std::shared_ptr<Mixer> mixer = std::make_shared<Mixer>();
    std::shared_ptr<AudioManagerSettings> settings = std::make_shared<AudioManagerSettings>();
    std::shared_ptr<Lines> lines = std::make_shared<Lines>();
    std::unique_ptr<AudioManager> audio;
    const ClipPointer knock = NewClip("knock"), rain = NewClip("rain");
};

TEST_F(AudioManagerTest, MustBeBuiltBeforeUseAndOnlyOnce) {
    // The fixture's manager still exists here, which is why this build throws.
    EXPECT_THROW(AudioManagerBuilder::New().Build(), engine::StateError);
    EXPECT_EQ(&AudioManager::Current(), audio.get());
    audio = nullptr;
    EXPECT_THROW(AudioManager::Current(), engine::StateError);

    // This manager has no settings, hence neither a mixer group nor a positional template. The
    // plain sound still plays, the positional one does not, and the whole sequence logs just two
    // errors.
    audio = AudioManagerBuilder::New().WithLogger(lines).Build();
    audio->Play(knock);
    audio->Play3D(rain, &holder);
    audio->MixerController().SmoothExposedParameter("A", {.target = -10});
    EXPECT_THAT(Playing(), ElementsAre("knock"));
    EXPECT_THAT(lines->errors, ElementsAre(testing::HasSubstr("in a mixer"), testing::HasSubstr("template")));
}

TEST_F(AudioManagerTest, ReusesSilentSourcesAndLoopsOnlyInChannels) {
    for (int round = 0; round < 2; ++round) {
        // Looping is requested but ignored outside a channel: the one-second clips are over after
        // 1.1 seconds. The second round finds five silent sources, so the holder still has five
        // and not ten.
        for (int i = 0; i < 5; ++i) audio->Play(knock, {.loop = true});
        EXPECT_EQ(Playing().size(), 5u);
        Run(1.1f);
        EXPECT_THAT(Playing(), IsEmpty());
    }
    EXPECT_EQ(holder.GetAll<Source>().size(), 5u);
    EXPECT_EQ(lines->all[0], R"(Play "knock" clip for mixer group "All")");
}

TEST_F(AudioManagerTest, AChannelHoldsOneSoundAndDoesNotRestartItsLoop) {
    audio->PlayInChannel(knock, "sky");
    audio->PlayInChannel(rain, "sky", {.loop = true});
    Run(0.75f);
    // The same looping clip is already in the channel and goes on from 0.75 seconds. With the loop
    // off it ends at 1 second, within the next 0.3. A restart would leave it playing at that
    // point.
    audio->PlayInChannel(rain, "sky", {.loop = true});
    EXPECT_THAT(Playing(), ElementsAre("rain"));
    audio->SetLoopInChannel("sky", false);
    Run(0.3f);
    EXPECT_THAT(Playing(), IsEmpty());

    // The channel's source now plays another sound, which the channel must not change.
    audio->Play(knock);
    // The channel must take a different source here, since the one it used before is now busy with
    // the knock.
    audio->PlayInChannel(rain, "sky");
    EXPECT_THAT(Playing(), ElementsAre("knock", "rain"));
    audio->PlayInChannel(nullptr, "sky");
    EXPECT_THAT(Playing(), ElementsAre("knock"));
    EXPECT_EQ(lines->all.back(), R"(Stop channel "sky")");
}

TEST_F(AudioManagerTest, StoppingAGroupStopsOnlySourcesWhoseLastSoundBelongedToIt) {
    audio->PlayInChannel(rain, "sky", {.group_id = "outside"});
    audio->Play(rain, {.group_id = "outside"});
    // Replaces the channel's sound with one started without the group, so stopping "outside" ends
    // the separate rain but leaves this knock alone.
    audio->PlayInChannel(knock, "sky");
    audio->StopGroup("outside");
    audio->StopGroup("");
    EXPECT_THAT(Playing(), ElementsAre("knock"));
}

TEST_F(AudioManagerTest, APositionalSoundFollowsItsParentAndEndsWithIt) {
    SceneObject& bird = world.New("Bird");
    EXPECT_THROW(audio->Play3D(nullptr, &bird), engine::ArgumentError);
    EXPECT_THROW(audio->Play3D(knock, nullptr), engine::ArgumentError);
    audio->Play3D(knock, &bird, {.distance_multiplier = 3});
    bird.SetPosition({4, 2});
    Run(0.1f);
    EXPECT_EQ(PlayingSources().at(0)->GetObject().Position(), bird.Position());
    // The template's distance of 10 times the multiplier of 3 gives 30.
    EXPECT_EQ(PlayingSources().at(0)->maximum_distance, 30);
    Run(1);
    // After 1.1 seconds in all the clip has ended, and its source must no longer hang below the
    // bird.
    EXPECT_THAT(bird.Children(), IsEmpty());

    audio->Play3DInChannel(rain, "song", &bird, {.loop = true});
    bird.SetActive(false);
    EXPECT_THAT(Playing(), IsEmpty());
}

TEST_F(AudioManagerTest, AChannelFollowsOnlyTheParentOfItsLastSound) {
    SceneObject &bird = world.New("Bird"), &cloud = world.New("Cloud");
    audio->Play3DInChannel(knock, "sky", &bird);
    audio->Play3DInChannel(rain, "sky", &cloud);
    bird.SetPosition({9, 9});
    Run(0.1f);
    bird.Destroy();
    // An assertion that ends the test on failure, because the next line indexes the first playing
    // source.
    ASSERT_THAT(Playing(), ElementsAre("rain"));
    EXPECT_EQ(PlayingSources()[0]->GetObject().Position(), cloud.Position());
}

// ---- the mixer

TEST_F(AudioManagerTest, ANewTweenReplacesTheOldOneOfTheSameParameter) {
    AudioMixerController& controller = audio->MixerController();
    controller.SmoothExposedParameter("A", {.start = -80, .target = 0, .seconds = 1});
    // The value moves by 8 every 0.1 seconds, and the call itself makes the first move, so the
    // list starts at -72 and not at -80.
    EXPECT_THAT(Steps("A", 2), Are({-72, -64, -56, -48, -40, -32, -24, -16, -8, 0}));
    controller.Dip("A", 1, 0, {});
    controller.SmoothExposedParameter("A", {.target = -30, .seconds = 0.25f});
    // The dip had put the value at -80. Covering 50 in 0.25 seconds means 20 per 0.1 seconds, and
    // the third move is cut short at the target of -30. A dip that was still alive would bring the
    // value back to 0 within these two seconds.
    EXPECT_THAT(Steps("A", 2), Are({-60, -40, -30}));
    EXPECT_EQ(controller.GetMixerParameterValue("Unknown"), 0);
}

TEST_F(AudioManagerTest, TwoGroupsCanBeCrossfadedTogetherOrInTurns) {
    using enum AudioMixerController::Fading;
    audio->MixerController().StartGroupsFading("A", "B", 0.25f, Together, {-50, 0});
    // The first move covers 0.1 of 0.25 seconds, which is 40% of the way from -50 to 0.
    EXPECT_NEAR(*mixer->Get("B"), -30, 0.01);
    EXPECT_THAT(Steps("A", 1), Are({-20, -40, -60}));

    audio->MixerController().StartGroupsFading("A", "B", 2, TakeTurns, {});
    // In turns, B rises during the first second while A stays at 0. By 0.85 seconds B has made
    // nine moves of 8 from -80 and stands at -8. A falls in the second half.
    EXPECT_THAT(Steps("A", 0.85f), Are({0}));
    EXPECT_NEAR(*mixer->Get("B"), -8, 0.01);
    Run(1.5f);
    EXPECT_EQ(mixer->parameters, (std::map<std::string, float>{{"A", -80}, {"B", 0}}));
}

TEST_F(AudioManagerTest, ADipLastsAsLongAsItsClipWhateverItsFade) {
    // The fade is limited to two seconds, half the length of the clip.
    audio->PlaySoundWhileMuteExposedParameter(NewClip("fanfare", 4), {}, "A", 9, {});
    EXPECT_THAT(Playing(), ElementsAre("fanfare"));
    EXPECT_THAT(Steps("A", 1.9f), Are({-10, -20, -30, -40, -50, -60, -70, -80}));
    EXPECT_THAT(Steps("A", 3), Are({-80, -70, -60, -50, -40, -30, -20, -10, 0}));
}

TEST_F(AudioManagerTest, FadesWithoutDurationSetTheirFinalValues) {
    // Pairs of clip length and fade: no fade, a negative fade, and a clip without length. In all
    // three the value drops to -80 within the call and later returns to 0, which is also where the
    // next round starts.
    for (const auto& [length, fade] : {std::pair(1.f, 0.f), {1.f, -1.f}, {0.f, 1.f}}) {
        audio->MixerController().Dip("A", length, fade, {});
        EXPECT_THAT(Steps("A", 2), Are({-80, 0})) << length << " " << fade;
    }
    audio->MixerController().StartGroupsFading("A", "B", 0, AudioMixerController::Fading::TakeTurns, {});
    EXPECT_THAT(Steps("A", 1), Are({-80}));
}

TEST_F(AudioManagerTest, SnapshotsAreBlendedByWeight) {
    mixer->snapshots = {{"Quiet", {{"A", -40}}}, {"Loud", {{"A", 0}}}};
    // The weighted sum is -40 * 0.25 + 0 * 0.75 = -10.
    audio->MixerController().FadeMixerSnapshots({{{mixer, "Quiet"}, 0.25f}, {{mixer, "Loud"}, 0.75f}});
    EXPECT_EQ(mixer->Get("A"), -10);
}

// ---- components

TEST_F(AudioManagerTest, EachAudioComponentHasItsOwnChannel) {
    auto& event = world.New("Event").Add<AudioEvent>();
    auto& click = world.New("Click").Add<ClickAudio>();
    event.single_channel = click.single_channel = true;
    event.clips = {{"wet", rain}};
    click.clip = knock;
    // The named rain replaces this knock in the event's channel, and the second click does not add
    // another knock. If both components shared a channel, just one sound would be left.
    event.PlayAudio(knock);
    event.PlayNamed("wet");
    click.OnPointerClick({});
    click.OnPointerClick({});
    EXPECT_THAT(Playing(), ElementsAre("rain", "knock"));
}

TEST_F(AudioManagerTest, AnAudioAnimatorStopsWithItsObjectOnlyIfConfigured) {
    auto& animator = Sleeping<AudioAnimator>();
    animator.clip = rain;
    animator.settings.channel = "sky";
    // The first round leaves the rain playing after the object is switched off. The second round
    // uses the same channel, so stopping it leaves nothing behind.
    for (const bool stops : {false, true}) {
        animator.stop_on_disable = stops;
        animator.GetObject().SetActive(true);
        animator.GetObject().SetActive(false);
        EXPECT_EQ(Playing().empty(), stops);
    }

    auto& own = Sleeping<Source>();
    own.GetObject().SetActive(true);
    auto& custom = own.GetObject().Add<AudioAnimator>();
    custom.clip = knock;
    // With this flag the sound goes to the source on the animator's own object instead of one of
    // the manager's, and that source is given the default mixer group.
    custom.custom_source = true;
    custom.OnAnimated();
    EXPECT_THAT(PlayingSources(), ElementsAre(&own));
    EXPECT_EQ(own.group.name, "All");
}

TEST_F(AudioManagerTest, AnOverrideSoundThatIsTriggeredTwicePlaysOnce) {
    auto& sound = Sleeping<OverrideSound>();
    sound.clip = knock;
    sound.parameter = "A";
    // Activating the object for the first time triggers both states. The knock must still start
    // once, 0.5 seconds later.
    sound.state = *engine::ParseEnum<EngineState>("Enable, Start");
    sound.delay = 0.5f;
    sound.GetObject().SetActive(true);
    Run(0.4f);
    EXPECT_THAT(Playing(), IsEmpty());
    Run(0.4f);
    EXPECT_THAT(Playing(), ElementsAre("knock"));
    EXPECT_EQ(mixer->Get("A"), -80);
    // Switching the object off in the middle of the sound must bring the dipped parameter back at
    // once, without another step.
    sound.GetObject().SetActive(false);
    EXPECT_EQ(mixer->Get("A"), 0);
}

} // namespace
} // namespace ui_framework::audio
