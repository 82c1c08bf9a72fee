#include <gmock/gmock.h>
#include <sndfile.h>

#include "engine/audio/output.h"
#include "engine/audio/room.h"
#include "engine/audio/source.h"
#include "engine/data/json.h"
#include "engine/files/files.h"

namespace engine::audio {
namespace {

// The bytes of a file with a steady tone.
std::string ToneFile(float seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16, int channels = 1) {
    const auto path = std::filesystem::temp_directory_path() / ("number_grove_tone_" + std::to_string(getpid()));
    SF_INFO about{.samplerate = 8000, .channels = channels, .format = format};
    SNDFILE* const file = sf_open(path.c_str(), SFM_WRITE, &about);
    std::vector<float> samples(std::size_t(seconds * 8000) * std::size_t(channels));
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * std::sin(float(i) * 0.3f);
    sf_write_float(file, samples.data(), sf_count_t(samples.size()));
    sf_close(file);
    std::string bytes = files::ReadFile(path).value();
    std::filesystem::remove(path);
    return bytes;
}

std::shared_ptr<Clip> Tone(float seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16, int channels = 1) {
    return std::make_shared<Clip>(ToneFile(seconds, format, channels));
}

struct AudioTest : testing::Test {
    scene::World world;
    Output& output = world.Part<Output>();
    std::shared_ptr<Mixer> mixer = std::make_shared<Mixer>();

    AudioTest() {
        output.Listen();
        TypeOf<Mixer>().Read(*ReadJson(R"({
            "parameters": {"Master": 0, "Music": 0},
            "groups": {"All": {"volume": "Master"}, "Music": {"into": "All", "volume": "Music"}, "Sounds": {"into": "All"}},
            "snapshots": {"Quiet": {"Music": -40}, "Loud": {"Music": 0}}})")
                                  .If<Dictionary>(),
                             mixer.get());
    }
    Source& NewSource(std::shared_ptr<Clip> clip) {
        auto& source = world.New("source").Add<Source>();
        source.SetClip(std::move(clip));
        return source;
    }
    // How loud the next stretch is at its loudest.
    float Loudness(float seconds = 0.125f) {
        world.Step(seconds);
        float loudest = 0;
        for (const float sample : output.Heard()) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
};

TEST_F(AudioTest, PlaysToTheEndAtItsVolume) {
    Source& source = NewSource(Tone(0.5f));
    EXPECT_EQ(Loudness(), 0);
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    const float full = Loudness();
    EXPECT_GT(full, 0.2f);
    source.volume = 0.5f;
    Loudness();
    EXPECT_NEAR(Loudness(), full / 2, 0.02f);
    for (int i = 0; i < 3; ++i) Loudness();
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(Loudness(), 0);

    source.loops = true;
    source.Play();
    Loudness(2);
    EXPECT_TRUE(source.IsPlaying());
    source.SetClip(nullptr);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, LongPiecesAreDecodedAsTheyPlay) {
    Source& source = NewSource(Tone(12, SF_FORMAT_OGG | SF_FORMAT_VORBIS, 2));
    EXPECT_NEAR(source.GetClip()->Length(), 12, 0.1f);
    source.Play();
    for (int i = 0; i < 11 * 8; ++i) EXPECT_GT(Loudness(), 0.2f) << i;
    source.loops = true;
    for (int i = 0; i < 3 * 8; ++i) EXPECT_GT(Loudness(), 0.2f) << i;
    source.loops = false;
    for (int i = 0; i < 13 * 8; ++i) Loudness();
    EXPECT_FALSE(source.IsPlaying());

    source.Play();
    source.GetClip()->Kill();
    Loudness();
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, AGroupLowersTheSoundsThatGoThroughIt) {
    Source& source = NewSource(Tone(5));
    source.group = {mixer, "Music"};
    source.Play();
    const float full = Loudness();
    mixer->Set("Master", -20);
    Loudness();
    EXPECT_NEAR(Loudness(), full / 10, 0.005f);
    mixer->Set("Master", -80);
    Loudness();
    EXPECT_EQ(Loudness(), 0);
    EXPECT_EQ(mixer->Get("Nothing"), std::nullopt);
    mixer->Set("Nothing", 3);
    EXPECT_FALSE((MixerGroup{mixer, "Nothing"}));
}

TEST_F(AudioTest, ASnapshotMovesParametersToItsValuesOverTime) {
    MixerSnapshot{mixer, "Quiet"}.Enter(1);
    world.Step(0.5f);
    EXPECT_FLOAT_EQ(*mixer->Get("Music"), -20);
    world.Step(1);
    EXPECT_FLOAT_EQ(*mixer->Get("Music"), -40);
    mixer->MoveTo({{"Quiet", 0.25f}, {"Loud", 0.75f}}, 0);
    EXPECT_FLOAT_EQ(*mixer->Get("Music"), -10);
    mixer->MoveTo({{"Loud"}}, 1);
    mixer->Set("Music", -5);
    world.Step(0.5f);
    EXPECT_FLOAT_EQ(*mixer->Get("Music"), -5);
}

TEST_F(AudioTest, PositionalSourcesFadeWithDistance) {
    Source& source = NewSource(Tone(5));
    source.is_positional = true;
    source.minimum_distance = 1;
    source.maximum_distance = 11;
    source.Play();
    const float near = Loudness();
    source.GetObject().SetPosition({0, 6});
    Loudness();
    EXPECT_NEAR(Loudness(), near / 2, 0.05f);
    world.New("ear").Add<Listener>().GetObject().SetPosition({0, -20});
    Loudness();
    EXPECT_EQ(Loudness(), 0);
    source.GetObject().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
}

TEST(UnheardAudio, KeepsTimeWithoutMixing) {
    scene::World world;
    auto& source = world.New("source").Add<Source>();
    source.SetClip(Tone(1));
    source.loops = true;
    source.Play();
    world.Step(2.25f);
    EXPECT_TRUE(world.Part<Output>().Heard().empty());
    source.loops = false;
    world.Step(0.5f);
    EXPECT_TRUE(source.IsPlaying());
    world.Step(0.5f);
    EXPECT_FALSE(source.IsPlaying());
}

TEST(LateClip, IsReadOnceWhenItIsFirstPlayed) {
    int reads = 0;
    const auto clip = std::make_shared<Clip>([&reads] {
        ++reads;
        return ToneFile(1);
    });
    scene::World world;
    auto& source = world.New("source").Add<Source>();
    source.SetClip(clip);
    EXPECT_EQ(reads, 0);
    for (int times = 0; times < 2; ++times) source.Play();
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_EQ(reads, 1);
}

TEST(LateClip, StaysSilentWhenItsFileIsDamaged) {
    LogCapture log;
    const auto clip = std::make_shared<Clip>([]() -> std::string { throw FormatError("the file is damaged"); });
    clip->name = "bell";
    scene::World world;
    auto& source = world.New("source").Add<Source>();
    source.SetClip(clip);
    for (int times = 0; times < 2; ++times) source.Play();
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(log.Count(LogChannel::Error, "bell: the file is damaged"), 1);
}

TEST_F(AudioTest, RefusesWhatIsNoSound) {
    EXPECT_THROW(Clip("RIFF of something else"), FormatError);
    EXPECT_THROW(Clip(""), FormatError);
}

} // namespace
} // namespace engine::audio
