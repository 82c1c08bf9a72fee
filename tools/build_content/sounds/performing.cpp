/*
 * Plays a score with FluidSynth and returns the sound in stereo. Perform breaks the notes of all
 * voices into strokes, sorts them by time, and for each one first renders the sound up to that
 * moment and then presses or releases the key. The Synthesiser holds the growing recording, whose
 * length tells how far it has played.
 */
#include <fluidsynth.h>

#include <mutex>

#include "tools/build_content/sounds/recording.h"

namespace build_content {

const fs::path sound_font = SOUND_FONT;

namespace {

constexpr double dying_seconds = 6;

class Synthesiser {
public:
    explicit Synthesiser(const Score& score) {
        // The library fills its tables when the first one is made, and does not make others wait for that.
        static std::mutex making;
        const std::scoped_lock lock(making);
        settings_.reset(new_fluid_settings());
        const auto set = [this](const char* name, double value) {
            fluid_settings_setnum(settings_.get(), name, value);
        };
        set("synth.sample-rate", Recording::rate);
        set("synth.reverb.room-size", 0.3 + 0.5 * score.room);
        set("synth.reverb.damp", 0.5);
        set("synth.reverb.width", 1);
        fluid_settings_setint(settings_.get(), "synth.chorus.active", 0);
        fluid_settings_setint(settings_.get(), "synth.lock-memory", 0);
        // Only the instruments that play are read, of some 140 MB.
        fluid_settings_setint(settings_.get(), "synth.dynamic-sample-loading", 1);
        // The settings come first, as the synthesiser is made from them.
        synth_.reset(new_fluid_synth(settings_.get()));

        // The 0 keeps the font from assigning instruments to channels; each voice chooses its own
        // below.
        const int font = fluid_synth_sfload(synth_.get(), sound_font.c_str(), 0);
        if (font == FLUID_FAILED) throw Refusal("can't read " + sound_font.string() + ": run tools/setup");
        constexpr int pan_control = 10, reverb_control = 91;
        // Each voice gets the channel with its own index, which Perform relies on when it strikes
        // keys.
        for (int channel = 0; const Voice& voice : score.voices) {
            fluid_synth_program_select(synth_.get(), channel, font, 0, voice.program);
            // The side from -1 to 1 becomes 1 to 127, with 64 in the middle.
            fluid_synth_cc(synth_.get(), channel, pan_control, int(64 + 63 * voice.side));
            fluid_synth_cc(synth_.get(), channel++, reverb_control, int(127 * score.room));
        }
    }

    // No force lets go of the key.
    void Strike(int channel, int key, int force) { fluid_synth_noteon(synth_.get(), channel, key, force); }

    void PlayUntil(double seconds) {
        auto &left = recording.channels[0], &right = recording.channels[1];
        // The whole time is rounded and not each step, so rounding errors do not add up over many
        // strokes. A time already reached renders nothing, which lets several strokes fall on the
        // same moment.
        const int done = int(left.size()), wanted = int(std::lround(seconds * Recording::rate));
        if (wanted <= done) return;
        left.resize(std::size_t(wanted));
        right.resize(std::size_t(wanted));
        // Both channels lie in arrays of their own, so the new frames start at `done` in each and
        // go on one by one.
        fluid_synth_write_float(synth_.get(), wanted - done, left.data(), done, 1, right.data(), done, 1);
    }

    Recording recording{{{}, {}}};

private:
    // Declared before the synthesiser and therefore deleted after it, as the synthesiser still
    // uses the settings.
    std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)> settings_{nullptr, delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)> synth_{nullptr, delete_fluid_synth};
};

} // namespace

Recording Perform(const Score& score) {
    // Of two at one time the weaker comes first: a key is let go before it is struck again.
    struct Stroke {
        // The order of these members is the order of sorting: time first, then force, where a
        // release has 0.
        double time;
        int force, channel, key;
        auto operator<=>(const Stroke&) const = default;
    };
    std::vector<Stroke> strokes;
    for (int channel = 0; channel < int(score.voices.size()); ++channel)
        for (const Note& note : score.voices[std::size_t(channel)].notes) {
            strokes.push_back({note.start, note.force, channel, note.key});
            strokes.push_back({note.end, 0, channel, note.key});
        }
    std::ranges::sort(strokes);

    // The extra seconds are what Master later lays over the beginning of the loop.
    const double end = score.seconds + (score.loops ? dying_seconds : 0);
    Synthesiser synthesiser(score);
    for (const auto& [time, force, channel, key] : strokes) {
        // Strokes after the end are held to it: they change keys but add no sound. Notes that
        // outlast an effect are cut there.
        synthesiser.PlayUntil(std::min(time, end));
        synthesiser.Strike(channel, key, force);
    }
    synthesiser.PlayUntil(end);
    return std::move(synthesiser.recording);
}

} // namespace build_content
