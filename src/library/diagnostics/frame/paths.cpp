/*
 * Names the root folder of the diagnostics and makes folders on request.
 */
#include "library/diagnostics/frame/paths.h"

#include "library/core/io/system_io.h"

namespace diagnostics {

Path Paths::ModulePath() { return core::io::ApplicationRoot::CreatePath("DiagnosticCenter"); }

Path Paths::Made(const Path& folder) {
    std::error_code failure;
    std::filesystem::create_directories(folder, failure);
    // The returned bool would not do: it is also false when the folder already exists.
    return failure ? Path() : folder;
}

} // namespace diagnostics
