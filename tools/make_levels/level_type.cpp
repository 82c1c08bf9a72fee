#include "tools/make_levels/level_type.h"

#include <algorithm>
#include <array>
#include <random>
#include <set>
#include <sstream>
#include <stdexcept>
#include <tuple>

#include "game/sudoku/shapes/layout_text.h"
#include "tools/make_levels/campaign.h"

namespace make_levels {

namespace {

using namespace sudoku::shapes;

constexpr size_t puzzles_per_level = 10;
constexpr size_t tried_per_level = 15; // the slowest are dropped: one time limit must be fair to all

constexpr std::array difficulties = {
    Difficulty{"starter", Technique::LastCell, Technique::LastCell, 0.6, 10},
    Difficulty{"gentle", Technique::PlaceInBox, Technique::PlaceInBox, 0.5, 10},
    Difficulty{"easy", Technique::PlaceInBox, Technique::PlaceInBox, 0.4, 15},
    Difficulty{"medium", Technique::PlaceInLine, Technique::OnlyNumber, 0.34, 20},
    Difficulty{"hard", Technique::LockedPlaces, Technique::Pair, 0, 30},
    Difficulty{"expert", Technique::Triple, Technique::TwoLinks, 0, 40},
};

const Difficulty& DifficultyOf(std::string_view name) {
    for (const Difficulty& difficulty : difficulties)
        if (difficulty.name == name) return difficulty;
    throw std::invalid_argument("There is no difficulty " + std::string(name));
}

// "6+6+6" are three overlapping grids of six.
const BoardShape& NamedShape(std::string_view name) {
    const auto grids = std::ranges::count(name, '+') + 1;
    return ShapeOf(static_cast<SudokuLevelGridType>(std::stoi(std::string(name))),
                   static_cast<SudokuLevelGridOverlapType>(grids == 1 ? 0 : grids));
}

// Takes cells out of a full board, always together with the one on the opposite side.
Puzzle Dig(const BoardShape& shape, const Difficulty& difficulty, std::mt19937& random) {
    const Numbers solution = FillAtRandom(shape, random());
    const int count = static_cast<int>(solution.size());
    std::vector<int> in_reading_order(count);
    for (int cell = 0; cell < count; ++cell) in_reading_order[shape.cells[cell].reading_position] = cell;

    std::vector<int> positions;
    for (int position = 0; position < (count + 1) / 2; ++position)
        positions.insert(positions.begin() + random() % (positions.size() + 1), position);

    Puzzle puzzle{solution, solution, {}};
    int given = count;
    for (int position : positions) {
        const int cell = in_reading_order[position], opposite = in_reading_order[count - 1 - position];
        const int taken = cell == opposite ? 1 : 2;
        if (given - taken < static_cast<int>(difficulty.given * count)) continue;
        puzzle.givens[cell] = puzzle.givens[opposite] = 0;
        if (const auto grade = SolveLikeAPerson(shape, puzzle.givens, difficulty.allowed)) {
            puzzle.grade = *grade;
            given -= taken;
        } else {
            puzzle.givens[cell] = solution[cell];
            puzzle.givens[opposite] = solution[opposite];
        }
    }
    return puzzle;
}

} // namespace

std::string Puzzle::LayoutText(const BoardShape& shape) const {
    std::string mask(givens.size(), '0'), numbers(givens.size(), '0');
    for (size_t cell = 0; cell < givens.size(); ++cell) {
        const int position = shape.cells[cell].reading_position;
        if (givens[cell]) mask[position] = '1';
        numbers[position] = SudokuPuzzleHelper::CharsToNumbers[solution[cell]];
    }
    return mask + ':' + numbers;
}

int LevelType::GivenCells() const {
    const Numbers& givens = puzzles[puzzles.size() / 2].givens;
    return static_cast<int>(givens.size() - std::ranges::count(givens, 0));
}

int LevelType::MaxTime() const {
    double needed = puzzles.back().grade.seconds;
    const double empty_cells = static_cast<double>(shape.cells.size() - GivenCells());
    // Nobody sees a pair or a link before the notes are written.
    if (difficulty.needed > Technique::OnlyNumber) needed += empty_cells * shape.group_size / 3;
    // Where grids overlap, the eye has to find out for every cell which of them it belongs to.
    if (shape.side > shape.group_size) needed += empty_cells * 1.5;
    // A phone shows nine columns; a wider board is dragged to and fro.
    if (shape.side > 9) needed *= 1 + 0.05 * (shape.side - 8);
    // Under an hour, so that the clock shows minutes and seconds.
    const int seconds = std::clamp(static_cast<int>(2 * needed), 120, 59 * 60);
    const int unit = seconds < 300 ? 30 : 60;
    return (seconds + unit - 1) / unit * unit;
}

std::vector<Puzzle> LevelType::PuzzlesOfLevel(size_t level) const {
    // Dealt out like cards, so that each level gets quick and slow ones.
    std::vector<Puzzle> share;
    for (size_t i = level; i < puzzles.size(); i += puzzles.size() / puzzles_per_level) share.push_back(puzzles[i]);
    return share;
}

int TimeLimit(int limit_of_type, size_t level_number) {
    constexpr int last_doubled = 30, first_plain = 60, unit = 30;
    const int levels_left = first_plain - std::clamp(static_cast<int>(level_number), last_doubled, first_plain);
    const int seconds = limit_of_type + limit_of_type * levels_left / (first_plain - last_doubled);
    return (seconds + unit - 1) / unit * unit;
}

std::vector<std::string> CampaignTypes() {
    std::vector<std::string> types;
    for (std::string_view walk : campaign) {
        std::istringstream names{std::string(walk)};
        for (std::string name; std::getline(names >> std::ws, name, ',');) types.push_back(name);
    }
    return types;
}

LevelType MakeLevelType(const std::string& name) {
    const size_t blank = name.find(' ');
    LevelType type{name, NamedShape(name.substr(0, blank)), DifficultyOf(name.substr(blank + 1)), {}};
    std::seed_seq seed(name.begin(), name.end());
    std::mt19937 random(seed);
    std::set<Numbers> known;
    const size_t levels = std::max<size_t>(1, std::ranges::count(CampaignTypes(), name));
    while (type.puzzles.size() < levels * tried_per_level) {
        Puzzle puzzle = Dig(type.shape, type.difficulty, random);
        if (puzzle.grade.hardest < type.difficulty.needed || !known.insert(puzzle.givens).second) continue;
        type.puzzles.push_back(std::move(puzzle));
    }
    std::ranges::sort(type.puzzles, {}, [](const Puzzle& p) { return std::tie(p.grade.seconds, p.givens); });
    type.puzzles.resize(levels * puzzles_per_level);
    return type;
}

} // namespace make_levels
