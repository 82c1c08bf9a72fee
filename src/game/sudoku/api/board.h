// The board of a running level, as the screen around it knows it. Cells are known by their index.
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
    // Its notes while they are shown, else its one number, which is 0 when the cell is empty.
    std::vector<int> numbers;
    bool is_draft = false; // shows its notes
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
    // Grids that overlap share some of theirs.
    virtual int ColumnsCount() const = 0;
    virtual CellContent Cell(int index) const = 0;
    virtual std::optional<CellContent> SelectedCell() const = 0;
    // Where it takes touches, in the world of the location camera.
    virtual engine::Rectangle CellBounds(int index) const = 0;
    // As if it had been tapped.
    virtual void ExternalClick(int index) = 0;

    // --- where it lies ---
    virtual void Show() = 0;
    virtual void Hide() = 0;
    // Lays it in the middle of the part of the screen in which its cells can be touched. A banner takes so much of that
    // from below. Both are in pixels.
    virtual void SetRoom(const engine::Rectangle& room, float banner_height) = 0;
    // It is larger than its room, and the player drags it.
    virtual bool IsDragged() const = 0;
    virtual void UpdateScrollRectForBanner(bool is_banner_visible) = 0;
    // Moves it up when it would reach below its room.
    virtual void SetStartPosition() = 0;
    // Shows a wide one from its right end to its top left corner. Ends when it lies still.
    virtual engine::Task<> StartAnimation() = 0;
};

} // namespace sudoku::board
