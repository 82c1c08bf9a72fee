/*
 * Checks components that change mixer levels or play clips when their object is switched on,
 * switched off, clicked or destroyed. Each test adds a component to an inactive object, fills in
 * its fields and only then activates it, so that the first activation sees finished settings.
 * Mixer levels are read after a short run of the game, while sounds are collected by listening
 * during the action.
 */
#include "engine/ui/control.h"
#include "game/sound/components/mixing.h"
#include "game/sound/components/sounding.h"
#include "tests/game/sound/heard_game.h"

namespace sound {
namespace {

// Starts without music, whose clips would otherwise turn up among the names that are heard.
struct SoundComponents : HeardGame {
    SoundComponents() {
        EndTheMusic();
        object.SetActive(false);
    }
    WindowBackgroundMusicMuteComponent& AddMute() {
        auto& mute = object.Add<WindowBackgroundMusicMuteComponent>();
        mute.parameter = "MusicMain";
        mute.target_value = -20;
        mute.fade_time = 0.25f;
        return mute;
    }
    // 0.6 seconds outlast the fade of 0.25, so the level has settled when it is read. A repeated
    // call with the same state simply lets more time pass.
    float MusicWhenActive(bool is_active) {
        object.SetActive(is_active);
        game.Run(0.6f);
        return Sound().GetValue("MusicMain");
    }

    // The base class, and with it `game`, is built before this member, and the constructor's body
    // comes last, so it can already use the object.
    engine::scene::SceneObject& object = game.World().New("Window");
};

TEST_F(SoundComponents, LoweredMusicComesBackWhateverTheSwitchSaysByThen) {
    AddMute();
    EXPECT_EQ(MusicWhenActive(true), -20);
    // Switched off while the music is lowered: the component must still undo what it did.
    Sound().SetIsSoundsEnabled(false);
    EXPECT_EQ(MusicWhenActive(false), 0);

    // With sounds switched off the component neither lowers the music nor restores it.
    Sound().SetValue("MusicMain", -3);
    EXPECT_EQ(MusicWhenActive(true), -3);
    EXPECT_EQ(MusicWhenActive(false), -3);
}

TEST_F(SoundComponents, LoweredMusicComesBackAfterItsTimeOrWhenTheWindowIsDestroyed) {
    auto& mute = AddMute();
    mute.disable_by_time = true;
    // The first call ends at 0.6 seconds, before the limit of 0.75; the second ends at 1.2, after
    // the limit and the fade of 0.25. Activating the object again starts the time anew.
    mute.disable_time = 0.75f;
    EXPECT_EQ(MusicWhenActive(true), -20);
    EXPECT_EQ(MusicWhenActive(true), 0);
    object.SetActive(false);
    EXPECT_EQ(MusicWhenActive(true), -20);
    object.Destroy();
    // The fade back has to go on although the object is already destroyed.
    game.Run(0.3f);
    EXPECT_EQ(Sound().GetValue("MusicMain"), 0);
}

TEST_F(SoundComponents, ASnapshotHoldsWhileItsObjectIsActive) {
    auto& replacer = object.Add<SnapshotReplacerComponent>();
    replacer.replace = "Quiet";
    replacer.revert = "Usual";
    EXPECT_EQ(MusicWhenActive(true), -9);
    EXPECT_EQ(MusicWhenActive(false), 0);
}

TEST_F(SoundComponents, ABlendMovesTwoParametersAgainstEachOtherWhenItChanges) {
    auto& blend = object.Add<BlendAudioMixersComponent>();
    blend.parameter_a = "MusicMain";
    blend.parameter_b = "SoundMain";
    // On a scale from -80 to 0, parameter a gets -80 * 0.25 = -20 and b gets -80 * 0.75 = -60. The
    // -1 set by hand stays, because the component writes only when `t` changes. A `t` of 7 counts
    // as 1 and gives -80.
    blend.t = 0.25f;
    EXPECT_EQ(MusicWhenActive(true), -20);
    EXPECT_EQ(Sound().GetValue("SoundMain"), -60);
    Sound().SetValue("MusicMain", -1);
    EXPECT_EQ(MusicWhenActive(true), -1);
    blend.t = 7;
    EXPECT_EQ(MusicWhenActive(true), -80);
}

TEST_F(SoundComponents, AnObjectSoundsAtItsMomentsButNotWhileTheGameEnds) {
    object.Add<SoundObjectEventComponent>().sounds = {{Model("button"), ObjectEventType::OnEnable},
                                                      {Model("note"), ObjectEventType::OnEnable},
                                                      {Model("cell"), ObjectEventType::OnDisable},
                                                      {Model("coin"), ObjectEventType::OnDestroy}};
    EXPECT_THAT(During([&] { object.SetActive(true); }), Are("button", "note"));
    EXPECT_THAT(During([&] { object.SetActive(false); }), Are("cell"));
    // Without the holder of the sources, the "coin" entry has nothing to play on when the game
    // ends; the test asks only that this passes without failure.
    game.World().FindRoot("AudioSourceHolder")->Destroy();
    game.Kill();
}

TEST_F(SoundComponents, AToggleClicksOnlyUnderAFingerThatCanTurnIt) {
    auto& toggle = object.Add<engine::ui::Toggle>();
    auto& click = object.Add<SoundUiToggleClickComponent>();
    click.sound = Model("button");
    object.SetActive(true);
    EXPECT_THAT(During([&] { toggle.SetIsOn(true); }), Are());
    // The whole second gives the clip time to end, or the next listening would count it as well.
    EXPECT_THAT(During([&] { click.OnPointerClick({}); }, 1), Are("button"));
    toggle.SetInteractable(false);
    EXPECT_THAT(During([&] { click.OnPointerClick({}); }), Are());
}

TEST_F(SoundComponents, BackgroundSoundsWaitForTheEndOfTheOneBefore) {
    auto& background = object.Add<BackgroundMusicComponent>();
    background.main_sound = Model("button");
    background.random_sounds = {Model("first")};
    // Equal bounds turn the random pause into a fixed one.
    background.min_random_time = background.max_random_time = 0.5f;
    const float length = Sound().GetInfo(Model("first").clip).length;
    EXPECT_THAT(During([&] { object.SetActive(true); }, 0.45f), Are("button"));
    // "first" starts at about 0.5 seconds and has ended when this stretch is over. The next pause
    // counts from that end, so 0.35 seconds stay silent and the following 0.2 contain the next
    // start.
    EXPECT_THAT(For(length + 0.1f), Are("first"));
    EXPECT_THAT(For(0.35f), Are());
    EXPECT_THAT(For(0.2f), Are("first"));
}

} // namespace
} // namespace sound
