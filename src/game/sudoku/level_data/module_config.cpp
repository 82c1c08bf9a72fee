/*
 * Looks up the shared settings by linear search through short lists, where the first fitting entry
 * wins. What happens without a fitting entry differs by method: null, an empty optional, a default
 * value or an exception.
 */
#include "game/sudoku/level_data/module_config.h"

#include "engine/base/numbers.h"

namespace sudoku::level_data {

// The first entry that fits; null when there is none.
template <class Entry, class Fits>
static const Entry* First(const std::vector<Entry>& entries, Fits fits) {
    const auto found = std::ranges::find_if(entries, fits);
    return found == entries.end() ? nullptr : &*found;
}

const SudokuGameLevelViewTemplateDataModel* SudokuGameModuleDataProvider::GetSudokuGameLevelViewTemplateData(
    SudokuLevelGridType grid_type, SudokuLevelGridOverlapType overlap_type) const {
    return First(level_templates, [&](const auto& entry) {
        return entry.grid_type == grid_type && entry.grid_overlap_type == overlap_type;
    });
}

// Gives the cost for the number of purchases made so far, and the last one once the list is used
// up. With entries for 0, 1 and 2, one purchase gets the entry for 1, and five get the entry for
// 2. The entries should count up from 0 without gaps: with 0, 2 and 3, one purchase finds null.
const SudokuGameAdditionalTimeCostDataModel* SudokuGameModuleDataProvider::GetAdditionalTimeCostData(
    int purchases_count) const {
    if (purchases_count < int(additional_time_costs.size()))
        return First(additional_time_costs, [&](const auto& cost) { return cost.purchases_count == purchases_count; });
    // Picks the highest count, not the last position, so the list needn't be sorted. It is null
    // only when the list is empty.
    const auto last =
        std::ranges::max_element(additional_time_costs, {}, &SudokuGameAdditionalTimeCostDataModel::purchases_count);
    return last == additional_time_costs.end() ? nullptr : &*last;
}

// The number of positions must match exactly; a layout with more places doesn't stand in for a
// smaller one.
const CellNumbersAlignmentDataModel& SudokuGameModuleDataProvider::GetCellNumbersAlignmentData(int count) const {
    const auto* const layout =
        First(cell_numbers_alignment_data, [&](const auto& entry) { return int(entry.positions.size()) == count; });
    if (!layout) throw engine::KeyError("there are no places for " + engine::ToText(count) + " notes in a cell");
    return *layout;
}

// A number without a symbol is shown as its digits, so only the exceptions need an entry.
std::string SudokuGameModuleDataProvider::ToCellNumberString(int number) const {
    const auto* const entry = First(cell_number_symbols, [&](const auto& one) { return one.number == number; });
    return entry ? entry->symbol : engine::ToText(number);
}

Color SudokuGameModuleDataProvider::BackgroundColor(SudokuPuzzleCellBackgroundColorType type) const {
    const auto* const entry = First(cell_background_colors, [&](const auto& one) { return one.color_type == type; });
    return entry ? entry->color : Color();
}

// Unlike BackgroundColor, this tells a missing entry apart from a default colour.
std::optional<Color> SudokuGameModuleDataProvider::NumberColor(int number) const {
    const auto* const entry = First(cell_number_colors, [&](const auto& one) { return one.number == number; });
    return entry ? std::optional(entry->color) : std::nullopt;
}

// Mode and type must both fit. A colour given for one mode isn't used in the other, which gets the
// default Color instead.
Color SudokuGameModuleDataProvider::SymbolColor(ColorMode mode, SudokuGameCellSymbolColorType type) const {
    const auto* const entry = First(cell_symbol_colors, [&](const auto& one) {
        return one.color_type == type && one.is_colored_mode == (mode == ColorMode::Colored);
    });
    return entry ? entry->color : Color();
}

} // namespace sudoku::level_data
