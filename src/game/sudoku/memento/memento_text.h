// The text in which a level in progress is kept: records "{a,b}" and lists "[a,b]", one inside the other, without
// blanks or quotes.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace sudoku::memento {

// The parts of a record or list, as views of the text. An empty last part is dropped, and a list that is the only part
// is taken apart itself.
std::vector<std::string_view> GetInnerStringParts(std::string_view text);

// Throws `FormatError` when the part is no whole number.
int ReadInteger(std::string_view part);

// "1,2,3"
std::string FastJoin(std::span<const int> numbers);

} // namespace sudoku::memento
