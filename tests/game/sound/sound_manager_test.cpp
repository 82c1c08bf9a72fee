/*
 * Drives the sound manager inside a running game and reads the outcome from the playing sources,
 * the mixer's levels and the events raised. Pieces of music alternate between two tracks, effects
 * may limit their repetition, and window music is chosen by the latest window event and the
 * registered providers. Fades and loads advance as a test runs the game, so a check directly after
 * Play sees the state before the next frame. Haptics are tested last, without a game.
 */
#include "game/sound/sound_manager.h"

#include "engine/data/json.h"
#include "game/sound/haptics.h"
#include "tests/game/sound/heard_game.h"

namespace sound {
namespace {

using core::serialize::IDataRepository;
using game_foundation::custom_events::CustomEventTriggerType;
using game_foundation::custom_events::ICustomEventsManager;
using testing::IsEmpty;
using window_layer::WindowType;

struct SoundManagerTest : HeardGame {
    SoundManagerTest() { EndTheMusic(); }
    // Each piece gets a channel of its own, named like the clip.
    SoundModel Music(const std::string& name) {
        SoundModel model = Model(name);
        model.sound_type = SoundType::Music;
        model.channel = name;
        return model;
    }
    // The name of the piece that plays on this track.
    std::string OnTrack(const std::string& track) {
        // Gives an empty text for a silent track, which explains the trailing space in "sunlight "
        // below.
        for (const auto* const source : Playing())
            if (source->group.name == track) return source->GetClip()->name;
        return "";
    }
    // Only reports a window as activated, without opening one; that is enough to choose the music.
    void Activate(const std::string& window) {
        game.Get<ICustomEventsManager>().ThrowEvent(CustomEventTriggerType::WindowActivated, {{"scene_name", window}});
    }
    // Runs frames until the task is done. A failed task surfaces as an exception, on which the
    // check for CastError relies.
    template <class T>
    T Await(engine::Task<T> task) {
        EXPECT_TRUE(game.RunUntil([&] { return task.IsDone(); }));
        return task.Result();
    }
};

// Uses the plain fixture, because SoundManagerTest would already have stopped the first piece.
TEST_F(HeardGame, PiecesOfMusicTakeTheTracksInTurnBeginningWithTheSecond) {
    game.Run(1.1f);
    ASSERT_EQ(Playing().size(), 1u);
    EXPECT_EQ(Playing()[0]->group.name, "MusicB");
}

TEST_F(SoundManagerTest, ANewPieceDuringACrossfadeEndsTheCrossfadeFirst) {
    // The game's own first piece used "MusicB", so this one goes to "MusicA" and the next to
    // "MusicB" again.
    Sound().Play(Music("puzzle"));
    game.Run(1.1f);
    Sound().Play(Music("market"));
    game.Run(0.25f);
    Sound().Play(Music("sunlight"));
    // "sunlight" needs the track on which "puzzle" is still fading out. The fade is cut short:
    // "puzzle" is gone and "market" is at full level at once.
    EXPECT_EQ(OnTrack("MusicA") + " " + OnTrack("MusicB"), "sunlight market");
    EXPECT_EQ(Sound().GetValue("MusicB"), 0);
    game.Run(1.1f);
    // The piece that is already playing keeps its track; taken as a new one, it would have moved
    // to "MusicB".
    Sound().Play(Music("sunlight"));
    EXPECT_EQ(OnTrack("MusicA") + " " + OnTrack("MusicB"), "sunlight ");
    EXPECT_EQ(Sound().GetValue("MusicA"), 0);
}

TEST_F(SoundManagerTest, AnEffectMayRefuseToFollowItselfTooClosely) {
    SoundModel star = Model("first");
    star.skip_repeated_sound = true;
    star.min_repeat_sound_delay = 0.125f;
    star.mixer = "Music";
    // The attempts come at 0, 0.0625, 0.125 and 0.1875 seconds. The third falls right on the limit
    // and is still refused. Refused attempts don't restart the delay, or the fourth, only 0.0625
    // after the third, would be refused as well.
    for (const std::size_t playing : {1, 1, 1, 2}) {
        Sound().Play(star, "stars");
        EXPECT_EQ(Playing().size(), playing);
        game.Run(0.0625f);
    }
    EXPECT_EQ(OnTrack("Music"), "first");
    // An unknown name falls back to the track "Sounds".
    EXPECT_EQ(Sound().GetTrack("Unknown").name, "Sounds");
    Sound().StopGroup("stars");
    EXPECT_THAT(Playing(), IsEmpty());
}

TEST_F(SoundManagerTest, AClipThatIsNotLoadedIsNotPlayed) {
    // Taken before unloading, because Model finds its clips among the loaded ones.
    const SoundModel coin = Model("coin");
    Await(Sound().Unload({coin.clip}));
    EXPECT_FALSE(Sound().AudioClipLoadState().contains(coin.clip.Guid()));
    EXPECT_EQ(Sound().GetInfo(coin.clip).length, 0);
    Sound().Play(coin);
    EXPECT_THAT(Playing(), IsEmpty());

    // The same clip is asked for twice and must still load and play normally.
    Await(Sound().Preload({coin.clip, coin.clip}));
    EXPECT_GT(Sound().GetInfo(coin.clip).length, 0);
    EXPECT_THAT(During([&] { Sound().Play(coin); }), Are("coin"));
}

TEST_F(SoundManagerTest, MusicThatComesLateCatchesUpUnlessItIsCancelled) {
    const auto& bundles = game.Get<SoundBundlesProvider>();
    const auto token = std::make_shared<packs::loading::UniversalCancelToken>();
    Sound().RemoveMusicDataProvider("common");
    // With its provider removed, no music starts, but the window is remembered. The unknown name
    // that follows must not replace it, as "market" starts later without another event.
    Activate("Shop");
    Activate("NoWindowAtAll");
    EXPECT_THAT(Playing(), IsEmpty());
    // The first argument must name the music resource; another kind of asset fails with an
    // exception.
    EXPECT_THROW(Await(Sound().LoadMusic(bundles.window_music, bundles.window_music, token)), engine::CastError);

    const auto loaded = Await(Sound().LoadMusic(bundles.music.resource, bundles.window_music, token));
    EXPECT_EQ(loaded.window_music_provider_id, "common");
    EXPECT_THAT(For(0.1f), Are("market"));

    Sound().RemoveMusicDataProvider("common");
    // Aborted before the load begins: the result has no manifest and no provider is registered.
    token->Abort();
    EXPECT_FALSE(Await(Sound().LoadMusic(bundles.music.resource, bundles.window_music, token)).manifest);
    EXPECT_THAT(Sound().WindowMusicDataProviders(), IsEmpty());
}

TEST_F(SoundManagerTest, TheProviderOfWindowMusicThatCameLastIsAskedFirst) {
    const auto provider = [&](const std::string& piece) {
        auto made = std::make_shared<WindowMusicDataProvider>();
        made->models = {{WindowType::Cartoon, Music(piece)}};
        return made;
    };
    const auto after_crossing = [&] {
        // Long enough for a crossfade to end. If both tracks were still playing, the two names
        // would run together and fail the comparison.
        game.Run(1.1f);
        return OnTrack("MusicA") + OnTrack("MusicB");
    };
    WindowMusicController controller(Sound());
    controller.Follow(game.Get<ICustomEventsManager>());
    controller.Add("usual", provider("puzzle"));
    controller.Add("feast", provider("market"));
    // The id is already in use, so this provider is ignored: "market" is heard, not "sunlight".
    controller.Add("feast", provider("sunlight"));
    Activate("Cartoon");
    EXPECT_EQ(after_crossing(), "market");
    controller.Remove("feast");
    // Neither provider has a piece for this window, so the choice stays with "Cartoon", now
    // answered by "usual".
    Activate("QuitGame");
    EXPECT_EQ(after_crossing(), "puzzle");
}

TEST_F(SoundManagerTest, EverySettingOfASwitchRaisesItsEventAndIsSaved) {
    auto& saved = dynamic_cast<core::serialize::IMementoController&>(Sound());
    int told = 0;
    const auto music = Sound().MusicEnableChanged.Subscribe([&](bool) { ++told; });
    const auto memento = saved.MementoChanged.Subscribe([&](auto&) { ++told; });
    // The music is already on, yet both events are raised, one for the switch and one for the
    // state to save.
    Sound().SetIsMusicEnabled(true);
    EXPECT_EQ(told, 2);

    // A saved state without the music switch leaves the music on.
    IDataRepository older;
    older.Put("is_sounds_enabled", false);
    saved.SetMemento(older);
    EXPECT_EQ(Sound().GetValue("SoundMaster"), 0);
    // SetMemento only takes the values over; Run applies them to the mixer.
    saved.Run();
    EXPECT_EQ(Sound().GetValue("SoundMaster"), -80);
    EXPECT_EQ(engine::WriteJson(saved.GetMemento().GetRawDictionary()),
              R"({"is_sounds_enabled":false,"is_music_enabled":true})");

    // Muting moves the level but is no setting, so the count of events stays at 2.
    Sound().Mute(SoundType::Music, true);
    EXPECT_EQ(Sound().GetValue("MusicMain"), -80);
    EXPECT_EQ(told, 2);
}

TEST_F(SoundManagerTest, OfTwoMixerParametersWithTheSameNameTheLaterCounts) {
    CommonAudioDataProvider& data = game.Get<CommonAudioDataProvider>();
    data.audio_mixer.exposed_parameters.push_back({.name = "MusicMain", .min = -30, .max = 0});
    // Initialized again to take in the added parameter. Muting then goes to its minimum of -30
    // instead of -80.
    Sound().Initialize(game.Get<SoundBundlesProvider>(), data);
    Sound().Mute(SoundType::Music, true);
    EXPECT_EQ(Sound().GetValue("MusicMain"), -30);
}

// Haptics start switched off, so the first call doesn't reach the device. Switching on twice
// counts as one change, and neither restoring a state nor switching off that way is reported.
TEST(Haptics, PlayOnlyWhileTheyAreOn) {
    struct Device final : IHapticImplementationController {
        void Play(const HapticDescriptionModel* description) override { played.push_back(description); }
        std::vector<const HapticDescriptionModel*> played;
    } device;
    HapticDataProvider data;
    data.descriptions = {{GameHapticTypes::PuzzleCompleted}};
    HapticModuleFacade haptics(device, data);
    int changes = 0;
    const auto counting = haptics.MementoChanged.Subscribe([&](auto&) { ++changes; });

    haptics.PlayHaptic(GameHapticTypes::PuzzleCompleted);
    haptics.SetEnabledState(true);
    haptics.SetEnabledState(true);
    haptics.PlayHaptic(GameHapticTypes::PuzzleCompleted);
    haptics.PlayHaptic(GameHapticTypes::PuzzleElementMatched);
    // The device gets a pointer to the provider's own entry, and null for a type without a
    // description.
    EXPECT_THAT(device.played, testing::ElementsAre(&data.descriptions[0], nullptr));
    EXPECT_EQ(engine::WriteJson(haptics.GetMemento().GetRawDictionary()), R"({"Enabled":true})");
    haptics.SetMemento({});
    EXPECT_FALSE(haptics.IsEnabled());
    EXPECT_EQ(changes, 1);
}

} // namespace
} // namespace sound
