// The call stack. Names come from the program's own file, so functions that it does not export have one, too.
#pragma once

#include <span>
#include <string>
#include <vector>

namespace engine {

// The return addresses on the stack, beginning with the caller's and without the first `skipped`.
std::vector<void*> CaptureStack(int skipped = 0, int most = 1000);
// A line for each return address: "  at sudoku.board.Cell.Show(int, bool)". An address that is looked up for the first
// time takes a millisecond or two. A development build adds " in src/game/sudoku/board/cell.cpp:line 12", for which it
// once reads all debug information, in about half a second.
std::string StackText(std::span<void* const> frames);

// The address at which the system has loaded the program. It differs from run to run.
std::uintptr_t ProgramAddress();

} // namespace engine
