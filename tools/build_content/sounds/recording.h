// From a score to a sound file, in three steps.
#pragma once

#include "tools/build_content/sounds/score.h"

namespace build_content {

struct Recording {
    static constexpr int rate = 44100;
    // Left and right, or a single one; from -1 to 1.
    std::vector<std::vector<float>> channels;
};

// The instruments. CMake finds the file, which is in Debian's package fluid-soundfont-gm.
extern const fs::path sound_font;

// Plays a score in stereo. Music gets some seconds more, in which its last notes die away.
Recording Perform(const Score& score);
// Cuts a recording to the length of its score, without clicks at the ends, and sets the loudness. A sound effect is
// reduced to one channel.
Recording Master(Recording recording, const Score& score);

// Encode a recording as a WAV or an OGG file. The same recording gives the same bytes.
std::string EncodeWave(const Recording& recording);
std::string EncodeVorbis(const Recording& recording);

} // namespace build_content
