#pragma once

#include <string>

namespace window_layer::labels {

struct StringFormatter {
    static constexpr std::string_view SmallSpace = "<space=0.1em>";

    // Groups digits: puts a small space before every `step` characters, counted from the right.
    static std::string GetWithSpaces(std::string text, std::size_t step = 3) {
        for (std::size_t left = text.size(); step > 0 && left > step;) text.insert(left -= step, SmallSpace);
        return text;
    }
};

} // namespace window_layer::labels
