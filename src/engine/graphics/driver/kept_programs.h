// Linked shaders, kept in files from one run to the next. A run that finds all of its own never wakes the driver's
// compiler, which costs much time and memory however little it is given.
#pragma once

#include <filesystem>
#include <string_view>

namespace engine::graphics::driver {

// Nothing is kept until there is a folder.
void KeepProgramsIn(std::filesystem::path folder);

// Makes the program what it was when it was kept under this code. False when it never was, or the driver no longer
// takes it.
bool RestoreProgram(unsigned program, std::string_view code);
// False when it could not be kept.
bool KeepProgram(unsigned program, std::string_view code);

bool IsLinked(unsigned program);

// Frees the compiler's memory, if it was woken. The next shader that is not kept wakes it again.
void ReleaseCompiler();

} // namespace engine::graphics::driver
