#include "engine/device/memory.h"

#include <malloc.h>

namespace engine::device {

void KeepLargeBlocksApart() { mallopt(M_MMAP_THRESHOLD, 128 * 1024); }

void GiveBackFreeMemory() { malloc_trim(0); }

} // namespace engine::device
