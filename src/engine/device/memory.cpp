#include "engine/device/memory.h"

#include <malloc.h>

namespace engine::device {

void KeepLargeBlocksApart() {
    mallopt(M_MMAP_THRESHOLD, 128 << 10);
    // Setting one threshold keeps the other from adapting: left low, the heap would shrink and grow all through the
    // start.
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
}

void GiveBackFreeMemory() { malloc_trim(0); }

} // namespace engine::device
