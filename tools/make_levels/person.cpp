/*
 * Plays a puzzle as a person would, to tell whether given techniques solve it and how long that
 * takes. Person keeps for each empty cell the numbers that still fit; Find lists the moves that
 * one technique offers, and Do applies a move, which opens the way to others. CanSolve and
 * SecondsToSolve both try the techniques from the easiest up and begin again after progress. They
 * differ in pace: the first applies all moves found at once, the second a single one, since its
 * estimate depends on what is in sight.
 */
#include "tools/make_levels/person.h"

#include <algorithm>
#include <array>
#include <bit>
#include <bitset>
#include <stdexcept>

namespace make_levels {

namespace {

using sudoku::shapes::BoardShape;
using sudoku::shapes::Numbers;

// Bit n - 1 stands for the number n; turned round, bit i stands for the cell i of a group.
using Options = std::uint16_t;
using OptionTable = std::array<Options, 10>;
using CellSet = std::bitset<153>;

// The number that a cell gets, or the numbers that some cells can't have.
struct Move {
    CellSet cells;
    // For a technique that Writes, the single bit of the number to fill in; for the others, all
    // bits to strike from the cells.
    Options numbers;

    bool operator==(const Move&) const = default;
};

bool Writes(Technique technique) { return technique <= Technique::OnlyNumber; }

// Swaps rows and columns, so that a table of numbers by cell becomes one of cells by number. If
// row 2 is 0b101, bit 2 is set in the turned rows 0 and 2.
OptionTable TurnedRound(const OptionTable& table) {
    OptionTable turned{};
    for (size_t row = 0; row < table.size(); ++row)
        for (size_t column = 0; column < table.size(); ++column)
            if (table[row] >> column & 1) turned[column] |= 1 << row;
    return turned;
}

// Finds every `count` rows that hold no more than `count` options together. These are lost to the other rows.
void ForEachSubset(const OptionTable& table, int count, const auto& found) {
    unsigned short_rows = 0;
    for (size_t row = 0; row < table.size(); ++row)
        if (table[row] && std::popcount(table[row]) <= count) short_rows |= 1 << row;
    // Steps through all non-empty subsets of short_rows, from the largest value down. From 0b1011
    // the pairs come out as 1010, 1001 and 0011. Rows with more than count options can't belong to
    // a match and were left out before, as were empty ones.
    for (unsigned chosen = short_rows; chosen; chosen = (chosen - 1) & short_rows) {
        if (std::popcount(chosen) != count) continue;
        Options together = 0;
        for (unsigned left = chosen; left; left &= left - 1) together |= table[std::countr_zero(left)];
        if (std::popcount(together) == count) found(static_cast<Options>(chosen), together);
    }
}

class Person {
public:
    Person(const BoardShape& shape, const Numbers& givens)
        : shape_(shape),
          empty_cells_(static_cast<int>(shape.cells.size())),
          options_(shape.cells.size(), static_cast<Options>((1 << shape.group_size) - 1)) {
        // Goes through Write, so that each given also leaves the options of the cells that share a
        // group with it.
        for (size_t cell = 0; cell < givens.size(); ++cell)
            if (givens[cell]) Write(static_cast<int>(cell), static_cast<Options>(1 << (givens[cell] - 1)));
    }

    bool IsDone() const { return empty_cells_ == 0; }

    // All moves in sight that need this technique.
    std::vector<Move> Find(Technique technique) {
        moves_.clear();
        switch (technique) {
            case Technique::LastCell:
                FindLastCells();
                break;
            case Technique::PlaceInBox:
                FindOnlyPlaces(shape_.boxes);
                break;
            case Technique::PlaceInLine:
                FindOnlyPlaces(shape_.groups);
                break;
            case Technique::OnlyNumber:
                for (size_t cell = 0; cell < options_.size(); ++cell)
                    if (std::has_single_bit(options_[cell])) Add(Set(cell), options_[cell]);
                break;
            case Technique::LockedPlaces:
                FindLockedPlaces();
                break;
            case Technique::Pair:
                FindSubsets(2);
                break;
            case Technique::Triple:
                FindSubsets(3);
                break;
            case Technique::TwoLinks:
                FindTwoLinks();
                break;
        }
        return std::move(moves_);
    }

    void Do(Technique technique, const Move& move) {
        for (size_t cell = 0; cell < options_.size(); ++cell) {
            if (!move.cells[cell]) continue;
            // When several moves are applied in a row, a cell may have been filled since they were
            // found. Writing it again would lower empty_cells_ twice.
            if (!Writes(technique))
                options_[cell] &= ~move.numbers;
            else if (options_[cell])
                Write(static_cast<int>(cell), move.numbers);
        }
    }

private:
    static CellSet Set(size_t cell) { return CellSet().set(cell); }

    // Expects a single bit and an empty cell. Having no options is what marks a cell as filled, so
    // the searches pass over it from now on.
    void Write(int cell, Options number) {
        options_[cell] = 0;
        --empty_cells_;
        for (int group : shape_.cells[cell].groups)
            for (int other : shape_.groups[group]) options_[other] &= ~number;
    }

    // The same move often turns up through several groups, such as a row and a box. It must count
    // once, because SecondsToSolve divides by the number of moves.
    void Add(const CellSet& cells, Options numbers) {
        const Move move{cells, numbers};
        if (std::ranges::find(moves_, move) == moves_.end()) moves_.push_back(move);
    }

    // Keeps the cells that still have one of these numbers, and adds nothing when none is left. So
    // each such move strikes at least one option, without which CanSolve would go round forever.
    void AddLoss(CellSet cells, Options numbers) {
        for (size_t cell = 0; cell < options_.size(); ++cell)
            if (!(options_[cell] & numbers)) cells.reset(cell);
        if (cells.any()) Add(cells, numbers);
    }

    void FindLastCells() {
        for (const auto& group : shape_.groups) {
            int last = -1, empty = 0;
            for (int cell : group)
                if (options_[cell]) last = cell, ++empty;
            if (empty == 1) Add(Set(last), options_[last]);
        }
    }

    void FindOnlyPlaces(const std::vector<std::vector<int>>& groups) {
        for (const auto& group : groups) {
            // A number seen in a second cell goes into twice. With the options 011, 010 and 110,
            // twice ends as 010, so the first cell is the only place for bit 0 and the third for
            // bit 2.
            Options once = 0, twice = 0;
            for (int cell : group) {
                twice |= once & options_[cell];
                once |= options_[cell];
            }
            for (int cell : group)
                if (const Options number = options_[cell] & ~twice) Add(Set(cell), number);
        }
    }

    std::vector<int> PlacesIn(const std::vector<int>& group, Options number) const {
        std::vector<int> places;
        for (int cell : group)
            if (options_[cell] & number) places.push_back(cell);
        return places;
    }

    void FindLockedPlaces() {
        for (const auto& group : shape_.groups) {
            for (int n = 0; n < shape_.group_size; ++n) {
                const Options number = 1 << n;
                const std::vector<int> places = PlacesIn(group, number);
                if (places.empty()) continue;
                // A group that holds all the places must hold the first, so its groups are enough
                // to check.
                for (int other : shape_.cells[places[0]].groups) {
                    const std::vector<int> all = PlacesIn(shape_.groups[other], number);
                    // Equal sizes mean that there is nothing to strike, as when other is the group
                    // itself. std::ranges::includes needs sorted lists, so each group must list
                    // its cells in ascending order.
                    if (all.size() == places.size() || !std::ranges::includes(all, places)) continue;
                    CellSet lost;
                    for (int cell : all) lost.set(cell);
                    for (int cell : places) lost.reset(cell);
                    AddLoss(lost, number);
                }
            }
        }
    }

    // Looks for cells with few numbers, and for numbers with few cells.
    void FindSubsets(int count) {
        const Options all = static_cast<Options>((1 << shape_.group_size) - 1);
        for (const auto& group : shape_.groups) {
            const auto cells_of = [&](Options positions) {
                CellSet cells;
                for (int i = 0; i < shape_.group_size; ++i)
                    if (positions >> i & 1) cells.set(group[i]);
                return cells;
            };
            OptionTable table{};
            for (int i = 0; i < shape_.group_size; ++i) table[i] = options_[group[i]];
            // If two cells have just 2 and 7 between them, the rest of the group loses 2 and 7.
            // The turned table below finds the reverse: if 2 and 7 fit just two cells, these lose
            // all other numbers.
            ForEachSubset(table, count,
                          [&](Options cells, Options numbers) { AddLoss(cells_of(all & ~cells), numbers); });
            ForEachSubset(TurnedRound(table), count,
                          [&](Options numbers, Options cells) { AddLoss(cells_of(cells), all & ~numbers); });
        }
    }

    // When the near ends of two links exclude each other, one of the far ends holds the number.
    void FindTwoLinks() {
        // Built at the first need and then kept, since the neighbours depend on the shape alone.
        if (neighbours_.empty()) {
            for (const auto& cell : shape_.cells) {
                CellSet& neighbours = neighbours_.emplace_back();
                for (int group : cell.groups)
                    for (int other : shape_.groups[group]) neighbours.set(other);
                // A cell is not its own neighbour. This also keeps two links with the same near
                // end from being paired below.
                neighbours.reset(neighbours_.size() - 1);
            }
        }
        for (int n = 0; n < shape_.group_size; ++n) {
            const Options number = 1 << n;
            std::vector<std::pair<int, int>> links;
            for (const auto& group : shape_.groups) {
                const std::vector<int> places = PlacesIn(group, number);
                if (places.size() != 2) continue;
                links.emplace_back(places[0], places[1]);
                links.emplace_back(places[1], places[0]);
            }
            // A link is a group with two places left for the number, so if one end lacks it, the
            // other has it. Two near ends that see each other can't both hold it, so a cell that
            // sees both far ends loses it. Each pair comes up in both orders, and Add drops the
            // repeat.
            for (const auto& [near, far] : links)
                for (const auto& [other_near, other_far] : links)
                    if (neighbours_[near][other_near] && other_near != far && other_far != far)
                        AddLoss(neighbours_[far] & neighbours_[other_far], number);
        }
    }

    const BoardShape& shape_;
    int empty_cells_;
    std::vector<Options> options_;    // none for a filled cell
    std::vector<CellSet> neighbours_; // the cells that share a group with a cell
    std::vector<Move> moves_;
};

// Seconds to look over a whole grid of nine for one kind of move. The more of them there are, the sooner one is found.
constexpr std::array seconds_to_look = {40.0, 70.0, 130.0, 150.0, 120.0, 160.0, 240.0, 300.0};
constexpr double seconds_to_write = 2;

} // namespace

bool CanSolve(const BoardShape& shape, const Numbers& givens, Technique allowed) {
    Person person(shape, givens);
    for (int step = 0; !person.IsDone();) {
        if (step > static_cast<int>(allowed)) return false;
        const auto technique = static_cast<Technique>(step);
        const std::vector<Move> moves = person.Find(technique);
        for (const Move& move : moves) person.Do(technique, move);
        // Any progress leads back to the easiest technique. The step passes allowed when a whole
        // round finds nothing.
        step = moves.empty() ? step + 1 : 0;
    }
    return true;
}

double SecondsToSolve(const BoardShape& shape, const Numbers& givens) {
    Person person(shape, givens);
    const double size = static_cast<double>(shape.cells.size()) / 81;
    double seconds = 0;
    while (!person.IsDone()) {
        size_t step = 0;
        std::vector<Move> moves;
        // The table must have one entry for each technique, as its size ends the search.
        while ((moves = person.Find(static_cast<Technique>(step))).empty())
            if (++step == seconds_to_look.size()) throw std::invalid_argument("somebody would have to guess");
        const auto technique = static_cast<Technique>(step);
        size_t in_sight = moves.size();
        if (Writes(technique)) {
            // Who looks for one kind of number comes across the others, too.
            CellSet cells;
            // Collects cells instead of moves, so that a cell found by several techniques counts
            // once.
            for (size_t other = 0; Writes(static_cast<Technique>(other)); ++other)
                for (const Move& move : person.Find(static_cast<Technique>(other))) cells |= move.cells;
            in_sight = cells.count();
            seconds += seconds_to_write;
        }
        // On 81 cells, a technique that takes 40 seconds to look for costs 10 when three moves are
        // in sight, plus 2 for writing. A smaller board takes proportionally less looking, but the
        // same time to write.
        seconds += seconds_to_look[step] * size / static_cast<double>(in_sight + 1);
        person.Do(technique, moves.front());
    }
    return seconds;
}

} // namespace make_levels
