// The board of a running level, as the puzzle screen and the tutorial use it. A cell is addressed by its index.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/waiting/task.h"

namespace sudoku::board {

// What a cell holds at one moment.
struct CellContent {
    int index = 0;
    // The notes while the cell shows notes, otherwise its one number, which is 0 when the cell is empty.
    std::vector<int> numbers;
    bool is_draft = false; // whether the cell shows notes
    bool is_prefilled = false;

    int Number() const { return numbers.empty() ? 0 : numbers.front(); }
    bool IsFilled() const { return Number() > 0; }
    bool ContainsNumber(int number) const { return std::ranges::count(numbers, number) > 0; }
};

class IBoardOnScreen {
public:
    virtual ~IBoardOnScreen() = default;

    // --- its cells ---
    virtual int CellsCount() const = 0;
    // How many columns the whole board has. Overlapping grids share some of them.
    virtual int ColumnsCount() const = 0;
    virtual CellContent Cell(int index) const = 0;
    virtual std::optional<CellContent> SelectedCell() const = 0;
    // The area in which the cell takes touches, in world units of the location camera.
    virtual engine::Rectangle CellBounds(int index) const = 0;
    // Has the same effect as a tap on the cell.
    virtual void ExternalClick(int index) = 0;

    // --- where it lies ---
    virtual void Show() = 0;
    virtual void Hide() = 0;
    // Centres the board in `room`, the part of the screen in which cells can be touched. An advertising banner covers
    // `banner_height` of it from below. Both are in pixels of the screen.
    virtual void SetRoom(const engine::Rectangle& room, float banner_height) = 0;
    // Whether the board is larger than its room, so that the player has to drag it.
    virtual bool IsDragged() const = 0;
    virtual void UpdateScrollRectForBanner(bool is_banner_visible) = 0;
    // Moves the board up if it reaches below its room.
    virtual void SetStartPosition() = 0;
    // Plays the intro of a wide board, which goes from its right end to its top left corner. The task ends when the
    // board lies still.
    virtual engine::Task<> StartAnimation() = 0;
};

} // namespace sudoku::board
