// Who called whom. The names come from the program's own file, so functions that it does not export have one too.
#pragma once

#include <span>
#include <string>
#include <vector>

namespace engine {

// The places to return to, innermost first: from the caller on, without the first `skipped`.
std::vector<void*> CaptureStack(int skipped = 0, int most = 1000);
// A line for each: "  at sudoku.board.Cell.Show(int, bool)". The first look at a place takes a millisecond or two.
std::string StackText(std::span<void* const> frames);

// Where the program lies in memory, which differs from run to run.
std::uintptr_t ProgramAddress();

} // namespace engine
