// How a stored value is read as another kind than it was stored as. What was put a moment ago and what came back from
// JSON text differ in kind: there every whole number is 64 bits wide and every fraction a double.
#pragma once

#include "engine/base/enumeration.h"
#include "library/core/serialize/change_type.h"

namespace core::serialize {

class ParseUtils {
public:
    // For flags, numbers and texts. Everything has a text. A number that is too narrow is not widened, and a fraction
    // is cut. Throws `CastError` for a kind that can't be read as T, `FormatError` for a text that does not hold one
    // and `NullError` for null, which is only a text.
    template <class T>
    static T Parse(std::string_view key, const Dictionary& dictionary, T missing);

    // Reads an enumeration by name or number. It never throws: for a text that is no T it returns `missing`.
    template <engine::NamedEnum T>
    static T ParseEnum(std::string_view key, const Dictionary& dictionary, T missing) {
        const Value* stored = dictionary.Find(key);
        const auto text = stored ? ChangeType<std::string>(*stored) : std::nullopt;
        return text ? engine::ParseEnum<T>(*text).value_or(missing) : missing;
    }

    // The stored dictionary itself, not a copy; a new one when the key is missing or null.
    static std::shared_ptr<Dictionary> ParseDictionary(std::string_view key, const Dictionary& dictionary);

    // For texts and 32-bit numbers, whole or not. Fractions are rounded here; what is no text is left out of a list of
    // texts, and what is no number throws `FormatError`.
    template <class T>
    static std::vector<T> ParseList(std::string_view key, const Dictionary& dictionary, std::vector<T> missing);
};

} // namespace core::serialize
