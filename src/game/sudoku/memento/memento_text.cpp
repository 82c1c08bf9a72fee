/*
 * Splits the bracketed text of saved levels into views, reads the pieces as numbers, and joins
 * numbers back into text. Nesting is peeled off level by level: a nested part keeps its own
 * brackets, ready for another call. The views point into the caller's text, which has to outlive
 * them.
 */
#include "game/sudoku/memento/memento_text.h"

#include "engine/base/errors.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace sudoku::memento {

static bool IsEnclosed(std::string_view text, char open, char close) {
    return text.size() > 1 && text.front() == open && text.back() == close;
}

std::vector<std::string_view> GetInnerStringParts(std::string_view text) {
    if (engine::Trimmed(text).empty()) return {};
    if (IsEnclosed(text, '{', '}') || IsEnclosed(text, '[', ']')) text = text.substr(1, text.size() - 2);

    std::vector<std::string_view> parts;
    int depth = 0;
    std::size_t start = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char letter = text[i];
        if (letter == '{' || letter == '[') ++depth;
        if (letter == '}' || letter == ']') --depth;
        // Only a comma outside nested brackets ends a part: "{1,[2,3],4}" gives "1", "[2,3]" and
        // "4".
        if (letter != ',' || depth != 0) continue;
        parts.push_back(text.substr(start, i - start));
        start = i + 1;
    }
    if (start < text.size()) parts.push_back(text.substr(start));

    // "[[1,2]]" gives "1" and "2", while a lone record stays whole: "[{1,2}]" gives "{1,2}".
    if (parts.size() == 1 && IsEnclosed(parts[0], '[', ']')) return GetInnerStringParts(parts[0]);
    return parts;
}

int ReadInteger(std::string_view part) {
    if (const auto number = engine::ParseNumber<int>(part)) return *number;
    throw engine::FormatError("\"" + std::string(part) + "\" is no whole number");
}

std::string FastJoin(std::span<const int> numbers) {
    std::string text;
    for (const int number : numbers) {
        if (!text.empty()) text += ',';
        text += engine::ToText(number);
    }
    return text;
}

} // namespace sudoku::memento
