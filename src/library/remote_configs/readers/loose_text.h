// Reads lists and dictionaries that a config holds as a string: `[a, b, "c"]`, `{"a": 1, b: true}`. Quotes are
// optional.
#pragma once

#include "engine/data/value.h"

namespace remote_configs {

// All string views that it returns point into the string that was given.
struct LightweightDeserializer {
    // Cuts off and returns what stands before the first of the characters in `breaks`, ignoring those inside brackets,
    // braces and quotes. `nullopt` when `source` is empty.
    static std::optional<std::string_view> CutFirstWord(std::string_view& source, std::string_view breaks);
    // The word as null, a boolean, a number or a string, whichever it looks like.
    static engine::Value DeserializeWord(std::string_view word);

    static std::vector<std::string_view> Items(std::string_view list);
    // Throws `FormatError` for an empty key.
    static std::vector<std::pair<std::string_view, std::string_view>> Entries(std::string_view dictionary);
};

struct DeserializeHelper {
    template <class T>
    using Converter = std::function<T(const std::string& text)>;

    template <class T>
    static std::vector<T> ParseAsList(std::string_view text, const Converter<T>& converter) {
        std::vector<T> items;
        for (const std::string_view item : LightweightDeserializer::Items(text))
            items.push_back(converter(std::string(item)));
        return items;
    }
    // When a key is repeated, its last value counts.
    template <class T>
    static std::map<std::string, T> ParseAsDictionary(std::string_view text, const Converter<T>& converter) {
        std::map<std::string, T> entries;
        for (const auto& [key, value] : LightweightDeserializer::Entries(text))
            entries.insert_or_assign(std::string(key), converter(std::string(value)));
        return entries;
    }
    // Each value becomes what it looks like, even in quotes: `"12"` is a number.
    static engine::Dictionary ParseAsDictionary(std::string_view text);
};

} // namespace remote_configs
