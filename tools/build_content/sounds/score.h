// A sound effect or a piece of music, as docs/content.md tells how to write it down.
#pragma once

#include "tools/build_content/yaml.h"

namespace build_content {

struct Note {
    double start = 0, end = 0; // in seconds
    int key = 0;               // 60 is C4
    int force = 0;             // up to 127
    bool operator==(const Note&) const = default;
};

struct Voice {
    int program = 0; // the General MIDI number of its instrument, from 0
    float side = 0;  // from -1, left, to 1
    std::vector<Note> notes;
};

struct Score {
    std::vector<Voice> voices;
    double seconds = 0;
    // Music is played in a loop; a sound effect ends by fading away.
    bool loops = false;
    // The amount of reverberation, from 0 to 1.
    float room = 0;
    // The loudness of the loudest fifth of a second, in decibels.
    float loudness = 0;
};

Score ReadScore(const Yaml& text);

} // namespace build_content
