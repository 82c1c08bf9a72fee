// Settings of the memory allocator, which by default keeps freed memory for the program.
#pragma once

namespace engine::device {

// From now on large blocks come straight from the system: they cost only what is written to, and nothing once freed.
void KeepLargeBlocksApart();
// Returns freed memory to the system. This takes a millisecond or two: call it after work that has needed much memory.
void GiveBackFreeMemory();

} // namespace engine::device
