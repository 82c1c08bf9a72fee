// Settings of the memory allocator, which by default keeps freed memory for the program.
#pragma once

namespace engine::device {

// From now on large blocks that don't fit into the heap come straight from the system: they cost only what is written
// to, and nothing once freed.
void KeepLargeBlocksApart();
// Lets the heap grow by so much at once, a multiple of 2 MB, in large pages where the system has them. They hold memory
// only once they are written to, which takes a fraction of the time that it takes page by page.
void ReserveHeap(std::size_t bytes);
// Returns freed memory to the system. This takes a millisecond or two: call it after work that has needed much memory.
void GiveBackFreeMemory();

} // namespace engine::device
