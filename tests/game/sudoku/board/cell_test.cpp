/*
 * Checks a single cell without a board around it: its number and notes, its coloured and plain
 * views, and the text record it is saved as. The fixture listens to the cell's three events and
 * writes a short mark for each into one string. Tests act on the cell, then compare that string to
 * see both what was reported and in which order.
 */
#include "game/sudoku/board/cell.h"

#include <gmock/gmock.h>

#include "engine/scene/world.h"
#include "game/sudoku/board/cell_views.h"

namespace {

using namespace sudoku::board;
using testing::ElementsAre;

struct Cell : testing::Test {
    Cell() {
        // A plus stands for a number put in, a minus for one taken out and a tilde for a changed
        // state. For example, "~+3-3" is a state change, then a 3 entered and removed.
        listeners += cell.NumberSet.Subscribe([this](auto&, int number) { told += "+" + std::to_string(number); });
        listeners += cell.NumberReset.Subscribe([this](auto&, int number) { told += "-" + std::to_string(number); });
        listeners += cell.StateChanged.Subscribe([this](auto&) { told += "~"; });
    }
    // Reading also empties the string, so an expectation sees just the events since the previous
    // reading.
    std::string Told() { return std::exchange(told, ""); }
    void Restore(const std::string& record) { cell.SetMemento(CellState::Read(record), record); }

    engine::scene::World world;
    SudokuPuzzleCellView& cell = world.New("Cell").Add<SudokuPuzzleCellView>();
    std::string told;
    // Declared last and therefore destroyed first, while the string and the cell that the
    // callbacks use still exist.
    engine::Subscriptions listeners;
};

TEST_F(Cell, HoldsANumberAndNotesSideBySide) {
    cell.SetNumber(4);
    // The same number again raises no second event, but the hint mark is still taken over.
    cell.SetNumber(4, Hinted::Yes);
    EXPECT_EQ(Told(), "+4");
    EXPECT_TRUE(cell.IsHinted());

    cell.SetDraftState(true);
    EXPECT_FALSE(cell.IsFilled());
    // The second 3 is neither added nor toggled out, and it raises no event.
    for (const int note : {3, 5, 3}) cell.SetNumber(note);
    EXPECT_THAT(cell.Numbers(), ElementsAre(3, 5));
    EXPECT_EQ(cell.Number(), 3) << "a cell with notes counts as filled";
    cell.ResetNumber(3);
    EXPECT_EQ(Told(), "~+3+5-3");

    // Leaving the draft state brings back the 4, which the notes had only covered. The note 5
    // stays stored.
    cell.SetDraftState(false);
    EXPECT_EQ(cell.Number(), 4);
    EXPECT_TRUE(cell.HasDraftNumbers());
    // Outside the draft state this concerns the number and not the notes. The cell holds 4, so
    // nothing happens and no event is raised.
    cell.ResetNumber(5);
    cell.ResetNumbers();
    cell.ResetNumbers();
    EXPECT_EQ(Told(), "~-4-0") << "an empty cell tells of a 0 that is taken out";

    // Notes can be stored without an event and while the cell shows its number. They appear once
    // the draft state is on.
    cell.ForceSetDraftNumbers({2, 6});
    EXPECT_EQ(Told(), "");
    cell.SetDraftState(true);
    EXPECT_THAT(cell.Numbers(), ElementsAre(2, 6));
}

TEST_F(Cell, AGivenNumberCannotBeChanged) {
    cell.SetNumber(7);
    cell.SetPrefilled(true);
    // Drops the events of the preparation, so that the later expectation proves silence.
    Told();
    cell.SetNumber(1);
    cell.ResetNumber(7);
    cell.ResetNumbers();
    EXPECT_EQ(cell.Number(), 7);
    EXPECT_EQ(Told(), "");

    // Clear is not bound by the protection of a given number and also removes the given mark.
    cell.Clear();
    EXPECT_EQ(cell.Number(), 0);
    EXPECT_FALSE(cell.IsPrefilled());
}

TEST_F(Cell, ShowsTheSameNumberColouredAndPlain) {
    cell.SetNumber(4);
    cell.SetColoredState(true);
    EXPECT_EQ(cell.Number(), 4);
    // The number is taken out in the coloured view and must be gone in the plain one too.
    cell.ResetNumber(4);
    cell.SetColoredState(false);
    EXPECT_EQ(cell.Number(), 0);
    EXPECT_EQ(Told(), "+4~-4~");
}

TEST_F(Cell, CachesItsRecordUntilItsNumbersChange) {
    cell.SetColoredState(true);
    cell.SetTargetNumber(7);
    // The lists hold the notes and the two numbers, with 0 for none. The 7 is the target, the
    // value after it the index, and the last 1 says that the cell is highlighted.
    EXPECT_EQ(cell.GetMemento(), "{[{[]},{[0]},{[0]}],0,0,1,0,7,0,0,1}");
    cell.SetMutedState(true);
    cell.SetColoredState(false);
    // Muting and colours do not discard the cached text, so the third value still says coloured
    // although the cell is plain by now.
    EXPECT_EQ(cell.GetMemento(), "{[{[]},{[0]},{[0]}],0,0,1,0,7,0,0,1}");
    cell.SetNumber(4);
    // Entering a number rebuilds the text, and the third value has caught up with the plain state.
    EXPECT_EQ(cell.GetMemento(), "{[{[]},{[4]},{[4]}],0,0,0,1,7,0,0,1}");

    const std::string record = "{[{[1,3]},{[0]},{[0]}],1,0,0,0,6,2,0,1}";
    Told();
    Restore(record);
    EXPECT_EQ(Told(), "~") << "numbers that come back are no news";
    EXPECT_THAT(cell.Numbers(), ElementsAre(1, 3));
    EXPECT_EQ(cell.TargetNumber(), 6);
    EXPECT_EQ(cell.Index(), 2);
    EXPECT_TRUE(cell.IsHighlighted());
    EXPECT_EQ(cell.GetMemento(), record);
}

TEST_F(Cell, ANumberThatWasTakenOutStaysOutWhenTheColoursChange) {
    cell.SetColoredState(true);
    cell.SetNumber(4);
    cell.ResetNumber(4);
    const std::string record = cell.GetMemento();
    // A leftover 4 stays in the last list although the cell is empty. Neither a change of colours
    // nor a restore followed by one may bring it back.
    EXPECT_EQ(record, "{[{[]},{[0]},{[4]}],0,0,1,0,0,0,0,1}");
    cell.SetColoredState(false);
    Restore(record);
    cell.SetColoredState(false);
    EXPECT_EQ(cell.Number(), 0);
}

TEST(CellState, ReadsEarlyRecordsAndRefusesDamagedOnes) {
    // Early records end one value sooner. The absent highlight value is read as true.
    EXPECT_TRUE(CellState::Read("{[{[]},{[0]},{[0]}],0,0,0,0,6,2,0}").is_highlighted);
    // In turn: no text, two values too few, a list too few, a letter as a note, and an empty value
    // where the target belongs.
    for (const char* damaged : {"", "{[{[]},{[0]},{[0]}],0,0,0,0,6,2}", "{[{[]},{[0]}],0,0,0,0,6,2,0,1}",
                                "{[{[x]},{[0]},{[0]}],0,0,0,0,6,2,0,1}", "{[{[]},{[0]},{[0]}],0,0,0,0,,2,0,1}"})
        EXPECT_THROW(CellState::Read(damaged), engine::FormatError) << damaged;
}

} // namespace
