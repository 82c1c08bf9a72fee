#include "engine/base/enumeration.h"

#include "engine/base/errors.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace engine {

Enumeration::Enumeration(std::string name, std::string_view values) : name_(std::move(name)) {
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

std::optional<std::int64_t> Enumeration::Parse(std::string_view text, Letters letters) const {
    text = Trimmed(text);
    for (const auto& [name, value] : values_)
        if (letters == Letters::Exact ? name == text : EqualIgnoringCase(name, text)) return value;
    return ParseNumber<std::int64_t>(text);
}

} // namespace engine
