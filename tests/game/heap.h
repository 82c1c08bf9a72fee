// How much memory the program holds, for tests that look for what is never freed.
#pragma once

#include <malloc.h>

#include <cstdint>

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

// What was allocated and not freed. The size of the process would also count what the allocator keeps for later.
inline std::int64_t HeapBytes() {
#if __has_feature(address_sanitizer)
    return std::int64_t(__sanitizer_get_current_allocated_bytes());
#else
    const auto heap = mallinfo2();
    return std::int64_t(heap.uordblks + heap.hblkhd);
#endif
}
