#include "engine/device/memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdlib>

namespace engine::device {

void KeepLargeBlocksApart() { mallopt(M_MMAP_THRESHOLD, 128 << 10); }

void ReserveHeap(std::size_t bytes) {
    constexpr std::size_t large_page = 2 << 20;
    constexpr int usual_count_of_blocks_apart = 65536;
    // Left low, the heap would shrink at once, and then grow and shrink all through the start.
    mallopt(M_TRIM_THRESHOLD, int(bytes + (16 << 20)));
    // Else a block of this size would lie apart, and leave nothing to the heap.
    mallopt(M_MMAP_MAX, 0);
    void* const piece = std::aligned_alloc(large_page, bytes);
    mallopt(M_MMAP_MAX, usual_count_of_blocks_apart);
    if (piece) madvise(piece, bytes, MADV_HUGEPAGE);
    std::free(piece);
}

void GiveBackFreeMemory() { malloc_trim(0); }

} // namespace engine::device
