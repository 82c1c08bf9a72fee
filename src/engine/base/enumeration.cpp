#include "engine/base/enumeration.h"

#include <ranges>

#include "engine/base/errors.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace engine {

Enumeration::Enumeration(std::string name, std::string_view values, Kind kind) : name_(std::move(name)), kind_(kind) {
    std::int64_t next = 0;
    for (std::string_view value : Split(values, ',')) {
        value = Trimmed(value);
        if (value.empty()) continue;
        const std::size_t equals = value.find('=');
        if (equals != std::string_view::npos) {
            const std::string_view text = Trimmed(value.substr(equals + 1));
            const auto number = ParseNumber<std::int64_t>(text);
            // A value may be given by an earlier name.
            const auto named = number ? number : Parse(text);
            if (!named) throw ArgumentError("enumeration " + name_ + ": what number is " + std::string(text) + "?");
            next = *named;
        }
        values_.emplace_back(Trimmed(value.substr(0, equals)), next++);
    }
}

std::string_view Enumeration::NameOf(std::int64_t number) const {
    for (const auto& [name, value] : values_)
        if (value == number) return name;
    return {};
}

std::string Enumeration::TextOf(std::int64_t number) const {
    if (const std::string_view name = NameOf(number); !name.empty()) return std::string(name);
    std::string text;
    std::int64_t rest = kind_ == Kind::Flags ? number : 0;
    // The larger ones first, as one may stand for several smaller ones.
    for (const auto& [name, value] : std::views::reverse(values_)) {
        if (value == 0 || (rest & value) != value) continue;
        rest -= value;
        text = text.empty() ? name : name + ", " + text;
    }
    return rest == 0 && !text.empty() ? text : ToText(number);
}

std::optional<std::int64_t> Enumeration::Parse(std::string_view text, Letters letters) const {
    std::int64_t sum = 0;
    bool is_one_of_the_parts = false;
    for (const std::string_view part : Split(text, ',')) {
        const auto named = std::ranges::find_if(values_, [&, name = Trimmed(part)](const auto& value) {
            return letters == Letters::Exact ? value.first == name : EqualIgnoringCase(value.first, name);
        });
        const auto number = named != values_.end() ? std::optional(named->second) : ParseNumber<std::int64_t>(part);
        if (!number) return std::nullopt;
        is_one_of_the_parts = (sum | *number) == *number || (is_one_of_the_parts && (sum | *number) == sum);
        sum |= *number;
    }
    // Only flags add up to something new. Other names may come together where one holds the rest, as levels of logging
    // do, but two of them never name a third.
    if (kind_ != Kind::Flags && !is_one_of_the_parts) return std::nullopt;
    return sum;
}

} // namespace engine
