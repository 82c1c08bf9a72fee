// Memory that is freed stays with the program, unless the allocator is told otherwise.
#pragma once

namespace engine::device {

// From now on large blocks come straight from the system: they cost only what is written to, and nothing once freed.
void KeepLargeBlocksApart();
// Takes a millisecond or two: for the end of a piece of work that has needed much.
void GiveBackFreeMemory();

} // namespace engine::device
