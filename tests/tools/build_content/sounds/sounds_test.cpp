/*
 * Follows a score from its YAML text to the finished Ogg sound. ReadScore turns bars and steps
 * into notes with times in seconds, which the first test checks directly. The others go through
 * the fixture's Make, which hands the text to MakeSound with a cache folder of its own, and check
 * what is refused and when a kept sound is used again.
 */
#include "tools/build_content/sounds/sounds.h"

#include <gmock/gmock.h>

#include "engine/audio/decoder.h"
#include "tools/build_content/sounds/score.h"

namespace build_content {
namespace {

// The name is static so that it outlives the Yaml returned; it is also the file name seen in
// refusals.
Yaml Text(const std::string& text) {
    static const std::string name = "tune.yaml";
    return ReadYaml(text, name);
}

// Four steps in a bar of 2 seconds last 0.5 each. The second C4 is held by the dot until 1.5 and
// rings until 1.75, while the first loses its ring because the same key is struck again at 0.5.
// The chord is held across the bar line by the dot that opens "end", until the rest at 3. Bb3
// fills the third bar and rings past the score's 6 seconds.
TEST(Scores, ABarIsSharedEvenlyAmongItsSteps) {
    const Score score =
        ReadScore(Text("bar: 2\nloudness: -20\nphrases: { end: . _ | Bb3 }\nvoices:\n"
                       "- { instrument: harp, ring: 0.25, notes: C4 C4 . E4+F#4 | end }"));
    std::vector<std::tuple<int, double, double>> notes;
    for (const Note& note : score.voices.at(0).notes) notes.emplace_back(note.key, note.start, note.end);
    EXPECT_EQ(notes, (decltype(notes){{60, 0, 0.5}, {60, 0.5, 1.75}, {64, 1.5, 3.25}, {66, 1.5, 3.25}, {58, 4, 6.25}}));
    EXPECT_EQ(score.seconds, 6);
    EXPECT_TRUE(score.loops);
}

// The cache folder is removed after each test, so none finds sounds kept by another.
struct Sounds : testing::Test {
    ~Sounds() override { fs::remove_all(cache); }
    std::string Make(const std::string& text) { return MakeSound(Text(text), cache).get(); }

    const fs::path cache = fs::path(testing::TempDir()) / ("sounds_" + std::to_string(getpid()));
};

TEST_F(Sounds, WhatCannotBePlayedIsRefusedWithItsLine) {
    const std::pair<std::string, std::string> cases[]{
        {"- { instrument: harpe, notes: C4 }", "tune.yaml:5: there is no instrument harpe (did you mean harp?)"},
        {"- { instrument: harp, notes: C4 H4 }", "H4 is neither a note"},
        {"- { instrument: harp, notes: C4 | | D4 }", "a bar is empty"},
        {"- { instrument: harp, notes: C4, forse: 3 }", "did you mean force?"},
        {"- { instrument: harp, notes: C4, force: 300 }", "force is a number from 1 to 127"},
        {"- { instrument: harp, notes: C4 }\n- { instrument: harp, notes: C4 | D4 }", ":6: this voice has 2 bars"},
        {"- { instrument: harp, notes: _ }", "nothing is heard"},
        {"- { instrument: woodblock, notes: C6 }", "it would crackle"},
    };
    for (const auto& [voices, problem] : cases)
        EXPECT_THAT([&] { Make("bar: 0.2\nlength: 0.2\nloudness: -10\nvoices:\n" + voices); },
                    testing::ThrowsMessage<Refusal>(testing::HasSubstr(problem)));
}

TEST_F(Sounds, AreKeptUntilTheirScoreChanges) {
    const std::string tune = "bar: 0.5\nloudness: -25\nvoices: [{ instrument: harp, notes: C4 G4 }]\n";
    const std::string first = Make(tune);
    // Half a second at 44100 frames a second: the ring of the last note adds no length.
    EXPECT_EQ(engine::audio::Decoder(first).Frames(), 22050);

    // Marks the kept file, so that a sound taken from the cache can be told from one made anew.
    WriteFile(fs::directory_iterator(cache)->path(), "as it was kept");
    // A YAML comment leaves the score as it was, so the marked file comes back; a room setting
    // changes it, and real Ogg data is made.
    EXPECT_EQ(Make("# With a comment.\n" + tune), "as it was kept");
    EXPECT_TRUE(Make(tune + "room: 0.5").starts_with("OggS"));
    fs::remove_all(cache);
    // With the cache gone, the same score must give the same bytes again. Comparing inside
    // EXPECT_TRUE keeps binary data out of a failure message.
    EXPECT_TRUE(Make(tune) == first);
}

} // namespace
} // namespace build_content
