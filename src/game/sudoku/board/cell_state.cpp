#include "game/sudoku/board/cell_state.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/numbers.h"
#include "game/sudoku/memento/memento_text.h"

namespace sudoku::board {

std::span<const int> CellState::Numbers() const {
    if (is_draft) return notes;
    return {is_colored ? &colored_number : &monochrome_number, 1};
}

void CellState::MatchLooks() { colored_number = monochrome_number = is_colored ? colored_number : monochrome_number; }

std::string CellState::Write() const {
    using engine::ToText;
    const auto flag = [](bool is_set) { return is_set ? ",1" : ",0"; };
    std::string text = "{[{[" + memento::FastJoin(notes) + "]},{[" + ToText(colored_number) + "]},{[" +
                       ToText(monochrome_number) + "]}]";
    text += flag(is_draft);
    text += flag(is_prefilled);
    text += flag(is_colored);
    text += flag(is_muted);
    text += ',' + ToText(target_number) + ',' + ToText(index);
    text += flag(is_hinted);
    text += flag(is_highlighted);
    text += '}';
    return text;
}

// Reads the numbers of one view of a cell: its notes, or its coloured or plain number.
static std::vector<int> ReadNumbers(std::string_view record) {
    std::vector<int> numbers;
    for (const std::string_view part : memento::GetInnerStringParts(record)) {
        if (part.empty()) continue;
        const int number = memento::ReadInteger(part);
        if (std::ranges::find(numbers, number) == numbers.end()) numbers.push_back(number);
    }
    return numbers;
}

CellState CellState::Read(std::string_view record) {
    const auto parts = memento::GetInnerStringParts(record);
    const auto views = parts.size() < 8 ? parts : memento::GetInnerStringParts(parts[0]);
    if (parts.size() < 8 || views.size() < 3)
        throw engine::FormatError("the record of a cell lacks parts: " + std::string(record));
    const auto single = [](std::string_view view) {
        const std::vector<int> numbers = ReadNumbers(view);
        return numbers.empty() ? 0 : numbers.back();
    };

    CellState cell;
    cell.notes = ReadNumbers(views[0]);
    cell.colored_number = single(views[1]);
    cell.monochrome_number = single(views[2]);
    cell.is_draft = parts[1] == "1";
    cell.is_prefilled = parts[2] == "1";
    cell.is_colored = parts[3] == "1";
    cell.is_muted = parts[4] == "1";
    cell.target_number = memento::ReadInteger(parts[5]);
    cell.index = memento::ReadInteger(parts[6]);
    cell.is_hinted = parts[7] == "1";
    // Records of the first versions have only eight parts.
    cell.is_highlighted = parts.size() > 8 ? parts[8] == "1" : !cell.is_muted;
    return cell;
}

bool CellState::Fits(int place, int highest_number) const {
    const auto is_known = [&](int number) { return number >= 0 && number <= highest_number; };
    return index == place && is_known(target_number) && is_known(colored_number) && is_known(monochrome_number) &&
           std::ranges::all_of(notes, is_known);
}

} // namespace sudoku::board
