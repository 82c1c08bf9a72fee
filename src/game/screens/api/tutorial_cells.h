// The tutorial points at elements of windows. These are buttons over cells of the board, which the window "Game" lists
// among its elements; a tap on one goes to its cell.
#pragma once

#include <string>

namespace screens {

struct CellsRange {
    int first = 0, end = 0; // the end is not in it
};

// Only while a level is in progress. What can't be done is an error in the log.
class IGameWindowTutorialPanel {
public:
    virtual ~IGameWindowTutorialPanel() = default;

    // As "Tutorial_Cell_View_7", unless the cell has a button already.
    virtual void RegisterTutorialCellView(int cell_index) = 0;
    // One for each cell that shows a number, all under the same id.
    virtual void RegisterRandomFilledCellView(const std::string& tutorial_cell_id, CellsRange range) = 0;

    virtual void UnregisterTutorialCellView(int cell_index) = 0;
    // The first with this id.
    virtual void UnregisterTutorialCellView(const std::string& tutorial_cell_id) = 0;
};

} // namespace screens
