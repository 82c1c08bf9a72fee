/*
 * Supplies the number and object handlers that make up the two codecs, and the reports of failed
 * conversions. Reading is the same for both codecs; they part in how they write fractions and
 * objects. When a converter catches an exception, `TellLogger` wraps it in a `ConvertException`,
 * whose message holds a shortened form of the value, and hands that to the caller's logger.
 */
#include "library/core/serialize/json.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "library/core/runtime/texts.h"

namespace core::serialize {
namespace {

// A text that is no number, or a number that is too large, reads as 0.
Value ReadReal(std::string_view digits) {
    const auto number = engine::ParseNumber<double>(digits);
    return number && std::isfinite(*number) ? *number : 0.0;
}
Value ReadWhole(std::string_view digits) {
    // Signed comes first, so unsigned is left for what exceeds it: 9223372036854775807 is stored
    // signed, 9223372036854775808 unsigned.
    if (const auto number = engine::ParseNumber<std::int64_t>(digits)) return *number;
    if (const auto large = engine::ParseNumber<std::uint64_t>(digits)) return *large;
    return std::int64_t(0);
}
Value ReadNumber(std::string_view digits) {
    // The spelling decides, not the value: 1000 is read as whole, 1e3 and 1000.0 as reals.
    return digits.find_first_of(".eE") != std::string_view::npos ? ReadReal(digits) : ReadWhole(digits);
}

enum class Digits { Rounded, All };
template <class Real>
void WriteReal(std::string& json, Real number, Digits digits) {
    const std::size_t start = json.size();
    AppendReal(json, number);
    // The short text stays if it reads back as the same `Real`. Otherwise it is cut off again,
    // leaving what stood before `start`, and rewritten with 9 digits for a float or 17 for a
    // double.
    if (digits == Digits::Rounded || engine::ParseNumber<Real>(std::string_view(json).substr(start)) == number) return;
    json.resize(start);
    AppendReal(json, number, std::numeric_limits<Real>::max_digits10);
}

// Floats are written as floats: widened to double, 0.1f could come out as 0.10000000149011612.
template <Digits digits>
void WriteNumber(std::string& json, const Value& number) {
    if (const auto* large = number.If<std::uint64_t>())
        json += engine::ToText(*large);
    else if (number.IsInteger())
        json += engine::ToText(number.ToInt64());
    else if (!std::isfinite(number.ToDouble()))
        json += "null";
    else if (const float* real = number.If<float>())
        WriteReal(json, *real, digits);
    else
        WriteReal(json, number.ToDouble(), digits);
}

void WriteModel(std::string& json, const Value& object) {
    // The model's text goes in as it is, so it must be valid JSON by itself.
    if (const auto model = object.Object<IJsonModel>())
        model->ToString(json);
    else
        json += "null";
}
void WriteAsText(std::string& json, const Value& object) {
    engine::WriteJsonText(json, runtime::ToText(object), repository_codec);
}

std::string Shortened(std::string_view value, std::size_t longest) {
    if (value.empty()) return "<NULL>";
    // Keeps the limit above the length of the marker, so that the unsigned subtractions below
    // can't wrap. Lengths count UTF-16 units, not bytes.
    if (longest < 128) longest = 129;
    const std::u16string text = engine::ToUtf16(value);
    if (text.size() <= longest) return std::string(value);
    const std::string marker = "...[Cut length more " + engine::ToText(longest) + " symbols. Original len(" +
                               engine::ToText(text.size()) + ")]...";
    const std::u16string_view whole = text;
    return engine::ToUtf8(whole.substr(0, longest - marker.size())) + marker +
           engine::ToUtf8(whole.substr(whole.size() - marker.size()));
}

} // namespace

const engine::JsonRules general_codec{.read_number = ReadNumber,
                                      .write_number = WriteNumber<Digits::Rounded>,
                                      .write_object = WriteModel,
                                      .is_forgiving = true,
                                      .is_ascii_only = true};
const engine::JsonRules repository_codec{.read_number = ReadNumber,
                                         .write_number = WriteNumber<Digits::All>,
                                         .write_object = WriteAsText,
                                         .is_forgiving = true,
                                         .is_ascii_only = true};

// `std::nested_exception` captures the exception being handled at construction, so build this
// inside a catch block to keep the reason.
ConvertException::ConvertException(std::string_view tag, std::string_view source_type, std::string_view target_type,
                                   std::string_view value, std::size_t longest_value)
    : Error("[" + std::string(tag) + "]bad convert from ( " + std::string(source_type) + " ) to type( " +
            std::string(target_type) + " ) for objectType( \n" + std::string(source_type) + " ) Value(" +
            Shortened(value, longest_value) + ")") {}

void detail::TellLogger(const ConvertLogger& logger, std::string_view tag, const std::type_info& source,
                        const std::type_info& target, const Value& value) {
    if (!logger) return;
    try {
        // A tree is reported by the name of its kind alone, not by its contents.
        const bool is_tree = value.IsList() || value.IsDictionary();
        logger(ConvertException(tag, engine::NameOf(source), engine::NameOf(target),
                                is_tree ? std::string(NameOf(value.Kind())) : runtime::ToText(value)));
    } catch (...) {
        // Whatever the logger or the building of its message throws ends here, so that the
        // converter can still return its default.
        engine::LogCurrentException("serialize.ConvertLogger");
    }
}

} // namespace core::serialize
