// A cache of linked shaders in files. A run that finds all its shaders there never loads the driver's compiler, which
// costs much time and memory even for a single shader.
#pragma once

#include <filesystem>
#include <string_view>

namespace engine::graphics::driver {

// Sets the folder of the cache. Nothing is cached before.
void KeepProgramsIn(std::filesystem::path folder);

// Loads the linked shader with this source code into `program`. False when it is not in the cache, or the driver
// refuses it.
bool RestoreProgram(unsigned program, std::string_view code);
// Saves the linked `program` under its source code. False when that fails.
bool KeepProgram(unsigned program, std::string_view code);

bool IsLinked(unsigned program);

// Frees the memory of the driver's compiler, which the next shader that is not in the cache loads again.
void ReleaseCompiler();

} // namespace engine::graphics::driver
