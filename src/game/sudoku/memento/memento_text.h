// The text format of saved levels: records "{a,b}" and lists "[a,b]", which can be nested, without blanks or quotes.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace sudoku::memento {

// Splits a record or a list into views of its parts. An empty last part is dropped. If the only part is a list, that is
// split instead.
std::vector<std::string_view> GetInnerStringParts(std::string_view text);

// Throws `FormatError` when the part is no whole number.
int ReadInteger(std::string_view part);

// Joins the numbers with commas, such as "1,2,3".
std::string FastJoin(std::span<const int> numbers);

} // namespace sudoku::memento
