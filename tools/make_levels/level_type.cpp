/*
 * Turns a name such as "9 easy" into a stock of puzzles and derives time limits from them.
 * MakeLevelType splits the name into shape and difficulty, digs holes into random full boards on
 * all cores and keeps the quicker puzzles, sorted by estimated seconds. MaxTime, GivenCells and
 * PuzzlesOfLevel read that sorted list, so they need a type that MakeLevelType has filled.
 */
#include "tools/make_levels/level_type.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <numbers>
#include <optional>
#include <random>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>
#include <tuple>

#include "game/sudoku/shapes/layout_text.h"
#include "tools/make_levels/campaign.h"

namespace make_levels {

namespace {

using namespace sudoku::shapes;

// The daily puzzle borrows short levels, so they are played again and again.
constexpr size_t puzzles_per_level = 30, puzzles_per_short_level = 100;

// Each LevelType refers to one of these entries, so they must outlive it. The share of given cells
// is cut to whole cells: 0.34 of 81 leaves at least 27.
constexpr std::array difficulties = {
    Difficulty{"starter", Technique::LastCell, Technique::LastCell, 0.6, 0.05, 10},
    Difficulty{"gentle", Technique::PlaceInBox, Technique::PlaceInBox, 0.5, 0.05, 10},
    Difficulty{"easy", Technique::PlaceInBox, Technique::PlaceInBox, 0.4, 0.05, 15},
    Difficulty{"medium", Technique::PlaceInLine, Technique::OnlyNumber, 0.34, 0.08, 20},
    Difficulty{"hard", Technique::LockedPlaces, Technique::Pair, 0, 0.11, 30},
    Difficulty{"expert", Technique::Triple, Technique::TwoLinks, 0, 0.11, 40},
};

const Difficulty& DifficultyOf(std::string_view name) {
    // By reference, since the function returns a reference to the entry and a copy would be gone
    // by then.
    for (const Difficulty& difficulty : difficulties)
        if (difficulty.name == name) return difficulty;
    throw std::invalid_argument("There is no difficulty " + std::string(name));
}

// "6+6+6" are three overlapping grids of six.
const BoardShape& NamedShape(std::string_view name) {
    // One plus sign means two grids, and std::stoi stops at it: "9+9" gives size 9 and overlap 2.
    // A single grid has overlap 0.
    const auto grids = std::ranges::count(name, '+') + 1;
    return ShapeOf(static_cast<SudokuLevelGridType>(std::stoi(std::string(name))),
                   static_cast<SudokuLevelGridOverlapType>(grids == 1 ? 0 : grids));
}

// Takes cells out of a full board, always together with the one on the opposite side. None when the puzzle is too easy.
std::optional<Puzzle> Dig(const BoardShape& shape, const Difficulty& difficulty, std::mt19937 random) {
    const Numbers solution = FillAtRandom(shape, random());
    const int count = static_cast<int>(solution.size());
    std::vector<int> in_reading_order(count);
    for (int cell = 0; cell < count; ++cell) in_reading_order[shape.cells[cell].reading_position] = cell;

    std::vector<int> positions;
    for (int position = 0; position < (count + 1) / 2; ++position)
        positions.insert(positions.begin() + random() % (positions.size() + 1), position);

    Numbers givens = solution;
    int given = count;
    for (int position : positions) {
        const int cell = in_reading_order[position], opposite = in_reading_order[count - 1 - position];
        const int taken = cell == opposite ? 1 : 2;
        // Goes on instead of stopping, since the middle cell takes one given where a pair takes
        // two. For easy with 81 cells the floor is 32: from 33 a pair no longer fits, but the
        // middle cell does.
        if (given - taken < static_cast<int>(difficulty.given * count)) continue;
        givens[cell] = givens[opposite] = 0;
        if (CanSolve(shape, givens, difficulty.allowed)) {
            given -= taken;
        } else {
            givens[cell] = solution[cell];
            givens[opposite] = solution[opposite];
        }
    }
    // Drops a puzzle that yields to the technique just below the needed one. LastCell has none
    // below it to test.
    if (difficulty.needed > Technique::LastCell &&
        CanSolve(shape, givens, static_cast<Technique>(static_cast<int>(difficulty.needed) - 1)))
        return {};
    return Puzzle{givens, solution, SecondsToSolve(shape, givens)};
}

// The shared counter hands each job number to one worker. The threads join when the vector is
// destroyed, before the counter goes, so all jobs are done on return.
void OnAllCores(size_t jobs, const auto& work) {
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.emplace_back([&] {
            for (size_t job; (job = next++) < jobs;) work(job);
        });
}

} // namespace

// Both halves are in reading order, not in cell order. A row with mask 1101 and numbers 1234 hides
// the 3.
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

// Treats the logarithm of the playing time as normally distributed. At puzzle.seconds half of the
// games take longer, at twice that about 6 percent.
double ShareAbove(double seconds, const std::vector<Puzzle>& puzzles) {
    constexpr double spread = 0.45; // between people, and between the days of one person
    double sum = 0;
    for (const Puzzle& puzzle : puzzles)
        sum += std::erfc(std::log(seconds / puzzle.seconds) / spread / std::numbers::sqrt2) / 2;
    return sum / static_cast<double>(puzzles.size());
}

int LevelType::MaxTime() const {
    int seconds = 120;
    // Under an hour, so that the clock shows minutes and seconds.
    while (seconds < 59 * 60 && ShareAbove(seconds, puzzles) > difficulty.lost) seconds += seconds < 300 ? 30 : 60;
    return seconds;
}

std::vector<Puzzle> LevelType::PuzzlesOfLevel(size_t level) const {
    // Dealt out like cards, so that each level gets quick and slow ones.
    std::vector<Puzzle> share;
    // With three levels and 90 puzzles, level 1 gets the puzzles 1, 4, 7 and so on up to 88.
    for (size_t i = level; i < puzzles.size(); i += levels) share.push_back(puzzles[i]);
    return share;
}

int TimeLimit(int limit_of_type, size_t level_number) {
    constexpr int unit = 30;
    const double extra_share = std::exp2(static_cast<double>(level_number) / -10);
    // Rounds down to half minutes: with a limit of 300, level 1 comes to 579 and gets 570, level
    // 10 gets 450.
    return static_cast<int>(limit_of_type * (1 + extra_share)) / unit * unit;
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
    const size_t levels = std::max<size_t>(1, std::ranges::count(CampaignTypes(), name));
    LevelType type{name, NamedShape(name.substr(0, blank)), DifficultyOf(name.substr(blank + 1)), levels, {}};
    std::vector<std::uint32_t> seed(name.begin(), name.end());
    seed.push_back(0);
    std::set<Numbers> known;
    const auto make = [&](size_t count) {
        while (type.puzzles.size() < count * 3 / 2) {
            std::array<std::optional<Puzzle>, 256> made;
            // Each job has its own slot and its own seed, and the slots are read in order
            // afterwards, so the timing of the threads can't change the result. Slot 3 of the
            // second batch has 256 + 3 as its counter.
            OnAllCores(made.size(), [&](size_t i) {
                std::vector<std::uint32_t> own_seed = seed;
                own_seed.back() += static_cast<std::uint32_t>(i);
                std::seed_seq numbers(own_seed.begin(), own_seed.end());
                made[i] = Dig(type.shape, type.difficulty, std::mt19937(numbers));
            });
            seed.back() += made.size();
            for (auto& puzzle : made)
                if (puzzle && known.insert(puzzle->givens).second) type.puzzles.push_back(*std::move(puzzle));
        }
        // The givens break ties between equal seconds. As known lets no givens in twice, the order
        // is fully determined.
        std::ranges::sort(type.puzzles, {}, [](const Puzzle& p) { return std::tie(p.seconds, p.givens); });
        type.puzzles.resize(count); // without the slowest: one time limit must be fair to all
    };
    make(levels * puzzles_per_level);
    if (type.MaxTime() <= longest_short_level) make(levels * puzzles_per_short_level);
    return type;
}

} // namespace make_levels
