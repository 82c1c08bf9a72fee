#include "tools/make_levels/person.h"

#include <algorithm>
#include <array>
#include <bit>
#include <bitset>

namespace make_levels {

namespace {

using sudoku::shapes::BoardShape;
using sudoku::shapes::Numbers;

// Bit n - 1 stands for the number n; turned round, bit i stands for the cell i of a group.
using Options = std::uint16_t;
using OptionTable = std::array<Options, 10>;
using CellSet = std::bitset<153>;

OptionTable TurnedRound(const OptionTable& table) {
    OptionTable turned{};
    for (size_t row = 0; row < table.size(); ++row)
        for (size_t column = 0; column < table.size(); ++column)
            if (table[row] >> column & 1) turned[column] |= 1 << row;
    return turned;
}

// Finds `count` rows that hold no more than `count` options together, and takes these from the other rows.
bool ClearAround(OptionTable& table, int count) {
    unsigned short_rows = 0;
    for (size_t row = 0; row < table.size(); ++row)
        if (table[row] && std::popcount(table[row]) <= count) short_rows |= 1 << row;
    for (unsigned chosen = short_rows; chosen; chosen = (chosen - 1) & short_rows) {
        if (std::popcount(chosen) != count) continue;
        Options together = 0;
        for (unsigned left = chosen; left; left &= left - 1) together |= table[std::countr_zero(left)];
        if (std::popcount(together) != count) continue;
        bool changed = false;
        for (size_t row = 0; row < table.size(); ++row) {
            if (chosen >> row & 1 || !(table[row] & together)) continue;
            table[row] &= ~together;
            changed = true;
        }
        if (changed) return true;
    }
    return false;
}

class Person {
public:
    Person(const BoardShape& shape, const Numbers& givens)
        : shape_(shape),
          empty_cells_(static_cast<int>(shape.cells.size())),
          options_(shape.cells.size(), static_cast<Options>((1 << shape.group_size) - 1)) {
        for (const auto& cell : shape.cells) {
            CellSet& neighbours = neighbours_.emplace_back();
            for (int group : cell.groups)
                for (int other : shape.groups[group]) neighbours.set(other);
            neighbours.reset(neighbours_.size() - 1);
        }
        for (size_t cell = 0; cell < givens.size(); ++cell)
            if (givens[cell]) Write(static_cast<int>(cell), static_cast<Options>(1 << (givens[cell] - 1)));
    }

    bool IsDone() const { return empty_cells_ == 0; }

    bool Try(Technique technique) {
        switch (technique) {
            case Technique::LastCell:
                return FillLastCell();
            case Technique::PlaceInBox:
                return FillOnlyPlace(shape_.boxes);
            case Technique::PlaceInLine:
                return FillOnlyPlace(shape_.groups);
            case Technique::OnlyNumber:
                return FillOnlyNumber();
            case Technique::LockedPlaces:
                return UseLockedPlaces();
            case Technique::Pair:
                return UseSubset(2);
            case Technique::Triple:
                return UseSubset(3);
            case Technique::TwoLinks:
                return UseTwoLinks();
        }
        return false;
    }

private:
    void Write(int cell, Options number) {
        options_[cell] = 0;
        --empty_cells_;
        for (int group : shape_.cells[cell].groups)
            for (int other : shape_.groups[group]) options_[other] &= ~number;
    }

    bool FillLastCell() {
        for (const auto& group : shape_.groups) {
            int last = -1, empty = 0;
            for (int cell : group)
                if (options_[cell]) last = cell, ++empty;
            if (empty != 1) continue;
            Write(last, options_[last]);
            return true;
        }
        return false;
    }

    bool FillOnlyPlace(const std::vector<std::vector<int>>& groups) {
        for (const auto& group : groups) {
            Options once = 0, twice = 0;
            for (int cell : group) {
                twice |= once & options_[cell];
                once |= options_[cell];
            }
            for (int cell : group) {
                const Options number = options_[cell] & ~twice;
                if (!number) continue;
                Write(cell, number);
                return true;
            }
        }
        return false;
    }

    bool FillOnlyNumber() {
        for (size_t cell = 0; cell < options_.size(); ++cell) {
            if (!std::has_single_bit(options_[cell])) continue;
            Write(static_cast<int>(cell), options_[cell]);
            return true;
        }
        return false;
    }

    std::vector<int> PlacesIn(const std::vector<int>& group, Options number) const {
        std::vector<int> places;
        for (int cell : group)
            if (options_[cell] & number) places.push_back(cell);
        return places;
    }

    bool UseLockedPlaces() {
        for (const auto& group : shape_.groups) {
            for (int n = 0; n < shape_.group_size; ++n) {
                const Options number = 1 << n;
                const std::vector<int> places = PlacesIn(group, number);
                if (places.empty()) continue;
                for (int other : shape_.cells[places[0]].groups) {
                    const std::vector<int> all = PlacesIn(shape_.groups[other], number);
                    if (all.size() == places.size() || !std::ranges::includes(all, places)) continue;
                    for (int cell : all)
                        if (!std::ranges::binary_search(places, cell)) options_[cell] &= ~number;
                    return true;
                }
            }
        }
        return false;
    }

    // Looks for cells with few numbers, then for numbers with few cells.
    bool UseSubset(int count) {
        for (const auto& group : shape_.groups) {
            OptionTable table{};
            for (int i = 0; i < shape_.group_size; ++i) table[i] = options_[group[i]];
            bool found = ClearAround(table, count);
            if (!found) {
                table = TurnedRound(table);
                found = ClearAround(table, count);
                table = TurnedRound(table);
            }
            if (!found) continue;
            for (int i = 0; i < shape_.group_size; ++i) options_[group[i]] = table[i];
            return true;
        }
        return false;
    }

    // When the near ends of two links exclude each other, one of the far ends holds the number.
    bool UseTwoLinks() {
        for (int n = 0; n < shape_.group_size; ++n) {
            const Options number = 1 << n;
            std::vector<std::pair<int, int>> links;
            for (const auto& group : shape_.groups) {
                const std::vector<int> places = PlacesIn(group, number);
                if (places.size() != 2) continue;
                links.emplace_back(places[0], places[1]);
                links.emplace_back(places[1], places[0]);
            }
            for (const auto& [near, far] : links) {
                for (const auto& [other_near, other_far] : links) {
                    if (!neighbours_[near][other_near] || other_near == far || other_far == far) continue;
                    const CellSet cleared = neighbours_[far] & neighbours_[other_far];
                    bool changed = false;
                    for (size_t cell = 0; cell < options_.size(); ++cell) {
                        if (!cleared[cell] || !(options_[cell] & number)) continue;
                        options_[cell] &= ~number;
                        changed = true;
                    }
                    if (changed) return true;
                }
            }
        }
        return false;
    }

    const BoardShape& shape_;
    int empty_cells_;
    std::vector<Options> options_;    // none for a filled cell
    std::vector<CellSet> neighbours_; // the cells that share a group with a cell
};

// Seconds to find a step on a grid of nine; smaller ones are read faster.
constexpr std::array seconds_to_find = {2.0, 5.5, 8.0, 11.0, 25.0, 35.0, 55.0, 70.0};
constexpr double seconds_to_write = 2;

} // namespace

std::optional<Grade> SolveLikeAPerson(const BoardShape& shape, const Numbers& givens, Technique allowed) {
    Person person(shape, givens);
    Grade grade;
    while (!person.IsDone()) {
        int step = 0;
        while (!person.Try(static_cast<Technique>(step)))
            if (++step > static_cast<int>(allowed)) return std::nullopt;
        grade.hardest = std::max(grade.hardest, static_cast<Technique>(step));
        grade.seconds += seconds_to_find[step] * shape.group_size / 9;
        if (step <= static_cast<int>(Technique::OnlyNumber)) grade.seconds += seconds_to_write;
    }
    return grade;
}

} // namespace make_levels
