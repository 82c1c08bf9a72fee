// The tutorial can only point at UI elements, and the cells of the board are none. So it asks here for invisible
// buttons over cells. They are registered as elements of the window "Game", and pass taps on to their cells.
#pragma once

#include <string>

namespace screens {

struct CellsRange {
    int first = 0, end = 0; // `end` is the first index after the range
};

// These work only while a level is in progress. What can't be done is logged as an error.
class IGameWindowTutorialPanel {
public:
    virtual ~IGameWindowTutorialPanel() = default;

    // Registers the button as "Tutorial_Cell_View_7" for cell 7. Does nothing when the cell has a button already.
    virtual void RegisterTutorialCellView(int cell_index) = 0;
    // Adds a button for every cell in the range that shows a number, all under the same id.
    virtual void RegisterRandomFilledCellView(const std::string& tutorial_cell_id, CellsRange range) = 0;

    virtual void UnregisterTutorialCellView(int cell_index) = 0;
    // Removes only the first button with this id.
    virtual void UnregisterTutorialCellView(const std::string& tutorial_cell_id) = 0;
};

} // namespace screens
