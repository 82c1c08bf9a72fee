/*
 * Reads loosely written lists and dictionaries by cutting pieces off a view until nothing is left.
 * Items and Entries strip the outer brackets, let CutFirstWord take one word at a time, and trim
 * the separators that it leaves behind; nested containers stay whole, as text. DeserializeWord
 * then gives a word its type, which ParseAsDictionary uses for its values.
 */
#include "library/remote_configs/readers/loose_text.h"

#include <charconv>

#include "engine/base/text.h"

namespace remote_configs {

using Word = std::string_view;

static constexpr Word blanks = " \n\r", line_ends = "\n\r";

static Word TrimStart(Word word, Word characters) {
    // When every character is to be trimmed, the search gives npos, and substr throws for a start
    // beyond the end; the minimum makes that an empty view.
    return word.substr(std::min(word.find_first_not_of(characters), word.size()));
}

static Word Trim(Word word, Word characters) {
    word = TrimStart(word, characters);
    // If nothing is left, npos + 1 wraps to 0 and the result is empty.
    return word.substr(0, word.find_last_not_of(characters) + 1);
}

// The word without these characters at its ends. Either of them may be missing.
static Word Between(Word word, char first, char last) {
    if (word.starts_with(first)) word.remove_prefix(1);
    if (word.ends_with(last)) word.remove_suffix(1);
    return word;
}

static bool IsNumber(Word word) {
    if (word.starts_with('-')) word.remove_prefix(1);
    // The second search asks for something besides dots, so a lone minus or dot stays text.
    return word.find_first_not_of("0123456789.") == word.npos && word.find_first_not_of('.') != word.npos;
}

template <class T>
static T NumberOrZero(Word word) {
    T number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // Overflow or unread characters at the end give 0 instead of part of a number.
    return error == std::errc() && end == word.data() + word.size() ? number : 0;
}

std::optional<Word> LightweightDeserializer::CutFirstWord(Word& source, Word breaks) {
    if (source.empty()) return std::nullopt;
    int braces = 0, brackets = 0;
    bool is_quoted = false;
    std::size_t length = 0;
    for (; length < source.size(); ++length) {
        const char character = source[length];
        braces += (character == '{') - (character == '}');
        brackets += (character == '[') - (character == ']');
        is_quoted ^= character == '"';
        // The break itself stays in source: cutting a:1 at the colon returns a and leaves :1.
        // Callers must trim it, or the next cut is empty and makes no progress. A bracket or quote
        // that is never closed takes the whole rest.
        if (braces == 0 && brackets == 0 && !is_quoted && breaks.find(character) != breaks.npos) break;
    }
    return std::exchange(source, source.substr(length)).substr(0, length);
}

engine::Value LightweightDeserializer::DeserializeWord(Word word) {
    if (word.starts_with('"') && word.ends_with('"')) {
        word = Between(word, '"', '"');
        return word.empty() ? engine::Value() : word;
    }
    if (word.empty()) return {};
    if (engine::EqualIgnoringCase(word, "true")) return true;
    if (engine::EqualIgnoringCase(word, "false")) return false;
    if (!IsNumber(word)) return word;
    if (std::ranges::count(word, '.') == 1) return NumberOrZero<double>(word);
    return NumberOrZero<std::int64_t>(word);
}

std::vector<Word> LightweightDeserializer::Items(Word list) {
    std::vector<Word> items;
    Word rest = Between(list, '[', ']');
    while (const auto item = CutFirstWord(rest, ",")) {
        // Drops a whole run of commas, so a,,b gives two items, not three.
        rest = TrimStart(rest, ",");
        items.push_back(Between(Trim(*item, blanks), '"', '"'));
    }
    return items;
}

std::vector<std::pair<Word, Word>> LightweightDeserializer::Entries(Word dictionary) {
    std::vector<std::pair<Word, Word>> entries;
    Word rest = Trim(Between(Trim(dictionary, line_ends), '{', '}'), line_ends);
    while (const auto key = CutFirstWord(rest, ":")) {
        rest = TrimStart(rest, ":");
        // Only a comma ends a value, so a:x:y gives the value x:y.
        const auto value = CutFirstWord(rest, ",");
        // A last key without a value is dropped: {a:1, b} gives just a.
        if (!value) break;
        rest = TrimStart(rest, ",\n\r");
        entries.emplace_back(Between(Trim(*key, " "), '"', '"'), Between(Trim(*value, blanks), '"', '"'));
        if (entries.back().first.empty()) throw engine::FormatError("a key is empty");
    }
    return entries;
}

engine::Dictionary DeserializeHelper::ParseAsDictionary(Word text) {
    engine::Dictionary entries;
    for (const auto& [key, value] : LightweightDeserializer::Entries(text))
        entries[key] = LightweightDeserializer::DeserializeWord(value);
    return entries;
}

} // namespace remote_configs
