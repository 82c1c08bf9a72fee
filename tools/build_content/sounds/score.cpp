/*
 * Reads the text of a sound into a Score. For each voice ReadBars splits the notes into bars and
 * puts in phrases, ReadNotes gives every note its start, end, key and force, and LetRing lengthens
 * the notes. A score without a length loops, and its length follows from its bars, so all voices
 * must have equally many. Anything unknown or out of range is refused with its line.
 */
#include "tools/build_content/sounds/score.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace build_content {
namespace {

// The numbers are General MIDI programs counted from 0; Perform selects them in the sound font.
const std::map<std::string, int> instruments{
    {"piano", 0},      {"celesta", 8}, {"glockenspiel", 9}, {"music_box", 10}, {"vibraphone", 11}, {"marimba", 12},
    {"xylophone", 13}, {"guitar", 24}, {"bass", 32},        {"pizzicato", 45}, {"harp", 46},       {"strings", 49},
    {"clarinet", 71},  {"flute", 73},  {"pad", 89},         {"kalimba", 108},  {"woodblock", 115}};
// Perform gives each voice a MIDI channel of its own, and there are 16.
constexpr std::size_t most_voices = 16;

void RefuseOtherKeys(const Yaml& text, const std::vector<std::string>& keys) {
    for (const auto& [key, value] : text.entries)
        if (std::ranges::count(keys, key) == 0) Refuse(value, "there is no " + key + Hint(key, keys));
}

const Yaml& Need(const Yaml& text, const std::string& key) {
    const Yaml* const found = text.Find(key);
    if (!found) Refuse(text, "\"" + key + "\" is missing");
    return *found;
}

// The usual value stands in for a missing key only; a key with a bad value is refused.
double Number(const Yaml& text, const std::string& key, int least, int most, std::optional<double> usual = {}) {
    if (usual && !text.Find(key)) return *usual;
    const Yaml& given = Need(text, key);
    const auto number = engine::ParseNumber<double>(given.text);
    // Written as "not within" so that a NaN, for which both comparisons fail, is refused as well.
    if (!number || !(*number >= least && *number <= most))
        Refuse(given, key + " is a number from " + std::to_string(least) + " to " + std::to_string(most));
    return *number;
}

// "C4", "F#5", "Bb2"
int ReadKey(std::string_view name, const Line& line) {
    // The position of a letter is its number of semitones above C, with blanks for the black keys:
    // C is 0, E 4, F 5, B 11.
    constexpr std::string_view octave = "C D EF G A B";
    const bool is_raised = name.size() == 3 && name[1] == '#', is_lowered = name.size() == 3 && name[1] == 'b';
    const bool is_note = (name.size() == 2 || is_raised || is_lowered) && name[0] >= 'A' && name[0] <= 'G' &&
                         name.back() >= '0' && name.back() <= '8';
    if (!is_note) Refuse(line, std::string(name) + " is neither a note, such as F#4, nor a phrase");
    // Gives the MIDI key, where C4 is 60: F#5 is 12 * 6 + 5 + 1 = 78 and Bb2 is 12 * 3 + 11 - 1 =
    // 46.
    return 12 * (name.back() - '0' + 1) + int(octave.find(name[0])) + is_raised - is_lowered;
}

struct Bar {
    std::vector<std::string> steps;
    Line line;
};

// A bar that is the name of a phrase stands for all bars of that phrase.
std::vector<Bar> ReadBars(const Yaml& text, const Yaml* phrases) {
    std::vector<Bar> bars;
    for (const std::string_view written : engine::Split(text.text, '|')) {
        Bar bar{.line = text.line};
        for (const std::string_view step : engine::Split(written, ' '))
            if (!step.empty()) bar.steps.emplace_back(step);
        if (bar.steps.empty()) Refuse(text, "a bar is empty: a rest is written _");
        // A phrase is looked up only where a bar has a single step, and its name wins over a note
        // of the same name. The inner call gets no phrases, so a phrase cannot contain another one
        // and the recursion ends after one level.
        if (const Yaml* phrase = phrases && bar.steps.size() == 1 ? phrases->Find(bar.steps[0]) : nullptr)
            std::ranges::move(ReadBars(*phrase, nullptr), std::back_inserter(bars));
        else
            bars.push_back(std::move(bar));
    }
    return bars;
}

// The first step of a bar is played in full; the others are lighter, and no two alike, as under a hand.
int Force(int full, std::size_t step, std::size_t note) {
    // Lighter by 4 to 10, depending on the index of the note: at a full force of 80, notes 1 and 2
    // get 71 and 73. The force stays at 1 or more because 0 would release the key.
    return step == 0 ? full : std::max(1, full - 4 - int(note * 5 % 7));
}

// A "." holds what sounds and a "_" is silence. With bars of 2 seconds, "C4 . _ E4+G4" gives C4
// from 0 to 1 and both E4 and G4 from 1.5 to 2.
std::vector<Note> ReadNotes(const std::vector<Bar>& bars, double bar_seconds, int force) {
    std::vector<Note> notes;
    // The notes from this index on are still sounding. It lives outside the loops, so a "." at the
    // start of a bar holds notes over from the bar before.
    std::size_t first_held = 0;
    for (std::size_t number = 0; number < bars.size(); ++number) {
        const auto& [steps, line] = bars[number];
        const auto time = [&](std::size_t step) {
            // The steps share their bar evenly, however many there are, so voices with different
            // steps stay together from bar to bar.
            return bar_seconds * (double(number) + double(step) / double(steps.size()));
        };
        for (std::size_t step = 0; step < steps.size(); ++step) {
            if (steps[step] != ".") first_held = notes.size();
            if (steps[step] != "." && steps[step] != "_")
                for (const std::string_view name : engine::Split(steps[step], '+'))
                    notes.push_back({time(step), 0, ReadKey(name, line), Force(force, step, notes.size())});
            // The end moves on with every step that holds the notes. After a rest the range is
            // empty and earlier notes keep their end.
            for (std::size_t held = first_held; held < notes.size(); ++held) notes[held].end = time(step + 1);
        }
    }
    return notes;
}

// But not into the next stroke of the same key, which its end would cut off.
void LetRing(std::vector<Note>& notes, double seconds) {
    for (auto note = notes.begin(); note != notes.end(); ++note) {
        // The notes are in order of their start, so the first match is the next stroke of that
        // key. If C4 ends at 1, rings for 2 seconds and is struck again at 1.5, it ends at 1.5;
        // without another stroke it ends at 3.
        const auto again = std::ranges::find(note + 1, notes.end(), note->key, &Note::key);
        note->end = std::min(note->end + seconds, again == notes.end() ? HUGE_VAL : again->start);
    }
}

int ReadInstrument(const Yaml& name) {
    if (const auto found = instruments.find(name.text); found != instruments.end()) return found->second;
    std::vector<std::string> names;
    for (const auto& [known, program] : instruments) names.push_back(known);
    Refuse(name, "there is no instrument " + name.text + Hint(name.text, names));
}

} // namespace

Score ReadScore(const Yaml& text) {
    RefuseOtherKeys(text, {"bar", "length", "loudness", "room", "voices", "phrases"});
    Score score{.loops = !text.Find("length"),
                .room = float(Number(text, "room", 0, 1, 0)),
                .loudness = float(Number(text, "loudness", -60, -10))};
    const double bar_seconds = Number(text, "bar", 0, 20);
    const Yaml& voices = Need(text, "voices");
    if (voices.items.empty() || voices.items.size() > most_voices) Refuse(voices, "a list of 1 to 16 voices expected");

    std::size_t bar_count = 0;
    for (const Yaml& voice : voices.items) {
        RefuseOtherKeys(voice, {"instrument", "notes", "force", "side", "ring"});
        const std::vector<Bar> bars = ReadBars(Need(voice, "notes"), text.Find("phrases"));
        // The loop has one length for all voices, so a voice with fewer bars would fall silent
        // before the others.
        if (bar_count > 0 && bars.size() != bar_count)
            Refuse(voice, "this voice has " + std::to_string(bars.size()) + " bars, the one before it " +
                              std::to_string(bar_count));
        bar_count = bars.size();
        std::vector<Note> notes = ReadNotes(bars, bar_seconds, int(Number(voice, "force", 1, 127, 80)));
        // The ends must be set by ReadNotes before they are lengthened.
        LetRing(notes, Number(voice, "ring", 0, 5, 0));
        score.voices.push_back(
            {ReadInstrument(Need(voice, "instrument")), float(Number(voice, "side", -1, 1, 0)), std::move(notes)});
    }
    // Eight bars of 2 seconds loop after 16. For an effect the given length counts, even if its
    // bars are longer or shorter.
    score.seconds = score.loops ? bar_seconds * double(bar_count) : Number(text, "length", 0, 10);
    // A bar may be given as 0 seconds, so a loop could otherwise have no length at all.
    if (score.seconds < 0.01) Refuse(text, "a sound lasts a hundredth of a second at least");
    return score;
}

} // namespace build_content
