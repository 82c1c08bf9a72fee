/*
 * Turns the results of the engine's file functions into exceptions, as `IUMDClientIO` promises. A
 * full disk gets its own message, and other write failures share one.
 */
#include "library/analytics_clients/ulvo/basics/client_io.h"

#include "engine/base/errors.h"
#include "engine/files/files.h"

namespace ulvo {

void UlvoClientIO::WriteAllBytes(const Path& file, std::string_view bytes) {
    using engine::files::Result;
    const Result result = engine::files::WriteFlushedFile(file, bytes);
    if (result != Result::Done)
        throw engine::Error(result == Result::DiskFull ? "the disk is full" : "the file can't be written");
}

std::string UlvoClientIO::ReadAllBytes(const Path& file) {
    auto bytes = engine::files::ReadFile(file);
    if (!bytes) throw engine::Error("the file can't be read");
    // Moved, because returning `*bytes` would copy the whole content.
    return std::move(*bytes);
}

} // namespace ulvo
