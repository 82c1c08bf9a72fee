/*
 * Reads stored values as the kind a caller asks for, from exact to loose: a value of that very
 * kind is returned as it is, and only others are converted or refused. A missing key gives the
 * caller's default, so it can be told from content that does not fit, for which `Parse` throws.
 * `Parse` sends numbers through `ConvertNumber` and texts through `ChangeType`, while `ParseList`
 * converts item by item through `ChangeType`. The templates are defined here, so other sources can
 * use them only for the types instantiated explicitly below each one.
 */
#include "library/core/serialize/parse_utils.h"

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "library/core/runtime/texts.h"

namespace core::serialize {
namespace {

// Which kinds of number are read as which others. Whole numbers keep their low bits.
template <class T>
std::optional<T> ConvertNumber(const Value& number) {
    constexpr bool is_real = std::is_floating_point_v<T>;
    constexpr bool is_32_bits_wide = std::is_same_v<T, std::int32_t> || std::is_same_v<T, std::uint32_t>;
    // No branch of this function serves `std::int64_t` or `bool`, so an int32 5 that is asked for
    // as 64 bits ends in `ThrowCast`.
    if constexpr (is_real || is_32_bits_wide) {
        // A plain cast drops the high bits: 4294967301 becomes 5 as an int32.
        if (const auto* large = number.If<std::int64_t>()) return T(*large);
        if (const auto* small = number.If<std::int32_t>()) return T(*small);
    }
    // As an int32, 4294967295 becomes -1. `float` is left out, so a uint32 that is asked for as a
    // float is refused.
    if constexpr (std::is_same_v<T, double> || std::is_same_v<T, std::int32_t>)
        if (const auto* small = number.If<std::uint32_t>()) return T(*small);
    if (const auto* real = number.If<double>()) {
        // A plain cast of a double outside the range of int32 would be undefined behaviour, hence
        // the helper. A double that is asked for as a uint32 matches neither line and is refused.
        if constexpr (std::is_same_v<T, std::int32_t>) return engine::Saturated<std::int32_t>(*real);
        if constexpr (is_real) return T(*real);
    }
    return std::nullopt;
}

[[noreturn]] void ThrowCast(std::string_view key, const Value& stored, engine::ValueKind wanted) {
    const std::string message = "Key [" + std::string(key) + "] Cannot cast from " +
                                std::string(NameOf(stored.Kind())) + " to " + std::string(NameOf(wanted));
    engine::LogException("serialize.ParseUtils", message);
    throw engine::CastError(message);
}

} // namespace

template <class T>
T ParseUtils::Parse(std::string_view key, const Dictionary& dictionary, T missing) {
    const Value* const stored = dictionary.Find(key);
    if (!stored) return missing;
    if (const T* same = stored->If<T>()) return *same;

    if constexpr (std::is_same_v<T, std::string>) {
        // A text is the one kind that is not refused: what `ChangeType` can't turn into one, null
        // included, falls back to `ToText`.
        const auto text = ChangeType<std::string>(*stored);
        return text ? *text : runtime::ToText(*stored);
    } else {
        if (stored->IsNull()) throw engine::NullError("Key [" + std::string(key) + "] holds null");
        // The two excluded types go on to `ConvertNumber`, which knows no texts, so "5" asked for
        // as an int64 gives a `CastError`, not a `FormatError`.
        if (const std::string* text = stored->If<std::string>();
            text && !std::is_same_v<T, std::int64_t> && !std::is_same_v<T, std::uint32_t>) {
            if (const auto parsed = ChangeType<T>(*stored)) return *parsed;
            throw engine::FormatError("Key [" + std::string(key) + "] holds a text that can't be read: " + *text);
        }
        if (const auto converted = ConvertNumber<T>(*stored)) return *converted;
        // A default T is wrapped only to get the name of the wanted kind for the message.
        ThrowCast(key, *stored, Value(T()).Kind());
    }
}
template bool ParseUtils::Parse(std::string_view, const Dictionary&, bool);
template std::int32_t ParseUtils::Parse(std::string_view, const Dictionary&, std::int32_t);
template std::int64_t ParseUtils::Parse(std::string_view, const Dictionary&, std::int64_t);
template std::uint32_t ParseUtils::Parse(std::string_view, const Dictionary&, std::uint32_t);
template float ParseUtils::Parse(std::string_view, const Dictionary&, float);
template double ParseUtils::Parse(std::string_view, const Dictionary&, double);
template std::string ParseUtils::Parse(std::string_view, const Dictionary&, std::string);

std::shared_ptr<Dictionary> ParseUtils::ParseDictionary(std::string_view key, const Dictionary& dictionary) {
    const Value* const stored = dictionary.Find(key);
    // The new dictionary is not put into the parent, so what a caller adds to it does not appear
    // there.
    if (!stored || stored->IsNull()) return std::make_shared<Dictionary>();
    if (!stored->IsDictionary()) ThrowCast(key, *stored, engine::ValueKind::Dictionary);
    return stored->SharedEntries();
}

template <class T>
std::vector<T> ParseUtils::ParseList(std::string_view key, const Dictionary& dictionary, std::vector<T> missing) {
    const Value* const stored = dictionary.Find(key);
    if (!stored) return missing;
    // A string in the place of a list is read as the list of its characters, each of which is a number (its UTF-16
    // code). So a list of strings finds nothing in it, and a list of integers gets the codes.
    if (const std::string* text = stored->If<std::string>()) {
        if (std::is_same_v<T, std::string> || text->empty()) return {};
        if constexpr (std::is_same_v<T, std::int32_t>) {
            // A character beyond the basic plane gives two numbers: U+1F600 becomes 55357 and
            // 56832.
            const std::u16string characters = engine::ToUtf16(*text);
            return {characters.begin(), characters.end()};
        }
        throw engine::FormatError("Key [" + std::string(key) + "] holds a text instead of a list of numbers");
    }
    const List* const list = stored->If<List>();
    // Null, a number or a dictionary in the place of a list counts as missing and does not throw.
    if (!list) return missing;

    std::vector<T> items;
    items.reserve(list->size());
    for (const Value& item : *list) {
        // For texts, ["a", 5, "b"] gives two items, so positions may differ from those in the
        // stored list.
        if (const T* same = item.If<T>()) {
            items.push_back(*same);
        } else if constexpr (!std::is_same_v<T, std::string>) {
            const auto converted = ChangeType<T>(item);
            if (!converted) throw engine::FormatError("Key [" + std::string(key) + "] holds a list with no number");
            items.push_back(*converted);
        }
    }
    return items;
}
template std::vector<std::int32_t> ParseUtils::ParseList(std::string_view, const Dictionary&,
                                                         std::vector<std::int32_t>);
template std::vector<float> ParseUtils::ParseList(std::string_view, const Dictionary&, std::vector<float>);
template std::vector<std::string> ParseUtils::ParseList(std::string_view, const Dictionary&, std::vector<std::string>);

} // namespace core::serialize
