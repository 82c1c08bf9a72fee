/*
 * Solves and fills boards by keeping, for each cell, the set of numbers that are still possible.
 * Placing a number strikes it from all cells that share a group, which may decide further cells in
 * turn, and a scan of the groups places numbers with one cell left. Only when both are exhausted
 * is a number guessed: counting tries each option on a copy of the search, while random filling
 * picks one and starts over after a contradiction.
 */
#include "game/sudoku/shapes/solver.h"

#include <array>
#include <bit>
#include <random>

namespace sudoku::shapes {

namespace {

// Bit n - 1 stands for the number n.
using NumberSet = std::uint16_t;

// 81 + 81 - 9 shared cells. A shape with more cells needs a higher value here.
constexpr int largest_board = 153; // two grids of nine

// Holds only a reference and a fixed array, so a copy for each guess is cheap. After a method has
// reported a contradiction the options are half changed, and the search has to be cleared or
// dropped.
class Search {
public:
    explicit Search(const BoardShape& shape) : shape_(shape) { Clear(); }

    // A group size of 9 gives 512 - 1 = 511, which is nine set bits.
    void Clear() { options_.fill(static_cast<NumberSet>((1 << shape_.group_size) - 1)); }

    // False when the number contradicts the rest of the board.
    bool Place(int cell, NumberSet number) {
        // A decided cell has already been struck from its neighbours, so there is nothing left to
        // do.
        if (options_[cell] == number) return true;
        if (!(options_[cell] & number)) return false;
        options_[cell] = number;
        return ClearNeighbours(cell);
    }

    int Count(int limit) {
        if (!PlaceLastChances()) return 0;
        const int cell = TightestCell();
        if (cell < 0) return 1;
        int count = 0;
        // `left & -left` is the lowest option and `left & (left - 1)` removes it: binary 1010
        // tries 2, then 4.
        for (NumberSet left = options_[cell]; left && count < limit; left &= left - 1) {
            Search attempt = *this;
            // Passing on what remains of the limit ends the search as soon as enough solutions are
            // found.
            if (attempt.Place(cell, left & -left)) count += attempt.Count(limit - count);
        }
        return count;
    }

    // Tries to fill the board without backtracking. This usually succeeds, and starting again is faster than
    // backtracking.
    bool Fill(std::mt19937& random) {
        while (PlaceLastChances()) {
            const int cell = TightestCell();
            if (cell < 0) return true;
            NumberSet left = options_[cell];
            // Drops the lowest options, so that the next line takes a random one: with three
            // options and a remainder of 2, the third.
            for (auto skipped = random() % std::popcount(left); skipped > 0; --skipped) left &= left - 1;
            if (!Place(cell, left & -left)) return false;
        }
        return false;
    }

    int NumberIn(int cell) const { return std::countr_zero(options_[cell]) + 1; }

private:
    bool ClearNeighbours(int cell) {
        const NumberSet number = options_[cell];
        for (int group : shape_.cells[cell].groups) {
            for (int other : shape_.groups[group]) {
                if (other == cell || !(options_[other] & number)) continue;
                options_[other] &= ~number;
                if (!options_[other]) return false;
                // A neighbour that is down to one option counts as placed, so its own neighbours
                // are cleared at once.
                if (std::has_single_bit(options_[other]) && !ClearNeighbours(other)) return false;
            }
        }
        return true;
    }

    // Places every number that has only one possible cell left in a group, and repeats this until there is none.
    bool PlaceLastChances() {
        for (bool changed = true; changed;) {
            changed = false;
            for (const auto& group : shape_.groups) {
                NumberSet once = 0, twice = 0;
                for (int cell : group) {
                    // This has to come before `once` is updated, or every number would count as
                    // seen twice.
                    twice |= once & options_[cell];
                    once |= options_[cell];
                }
                // Some number has no cell left in this group.
                if (std::popcount(once) < shape_.group_size) return false;
                for (int cell : group) {
                    const NumberSet number = options_[cell] & ~twice;
                    if (!number || std::has_single_bit(options_[cell])) continue;
                    // Two numbers that both need this cell contradict each other.
                    if (!std::has_single_bit(number) || !Place(cell, number)) return false;
                    changed = true;
                }
            }
        }
        return true;
    }

    // The undecided cell with the fewest options; -1 when the board is full.
    int TightestCell() const {
        // No undecided cell has fewer than two options, so the loop can stop at the first with
        // two.
        int tightest = -1, fewest = shape_.group_size + 1;
        for (int cell = 0; cell < static_cast<int>(shape_.cells.size()) && fewest > 2; ++cell) {
            const int count = std::popcount(options_[cell]);
            if (count > 1 && count < fewest) tightest = cell, fewest = count;
        }
        return tightest;
    }

    const BoardShape& shape_;
    std::array<NumberSet, largest_board> options_;
};

} // namespace

int CountSolutions(const BoardShape& shape, const Numbers& numbers, int limit) {
    Search search(shape);
    for (int cell = 0; cell < static_cast<int>(numbers.size()); ++cell)
        if (numbers[cell] > 0 && !search.Place(cell, static_cast<NumberSet>(1 << (numbers[cell] - 1)))) return 0;
    return search.Count(limit);
}

Numbers FillAtRandom(const BoardShape& shape, std::uint32_t seed) {
    // The generator is not seeded again between attempts. Otherwise each attempt would repeat the
    // choices that just failed.
    std::mt19937 random(seed);
    Search search(shape);
    while (!search.Fill(random)) search.Clear();
    Numbers numbers;
    for (int cell = 0; cell < static_cast<int>(shape.cells.size()); ++cell) numbers.push_back(search.NumberIn(cell));
    return numbers;
}

} // namespace sudoku::shapes
