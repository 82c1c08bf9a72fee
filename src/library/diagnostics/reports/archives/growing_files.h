// Compresses log files in the background while they grow. To compress a long log at once would take as long as several
// frames; this way an archive only has to add its last few lines. What is kept here can be lost: the files have it all.
#pragma once

#include <map>

#include "library/diagnostics/frame/paths.h"
#include "library/diagnostics/reports/archives/deflate.h"

namespace diagnostics::reports {

// To be used on the main thread.
class GrowingFiles {
public:
    // A file must have grown by this many bytes before it is compressed further. The log of a usual run stays below
    // that, and so takes no memory here.
    static constexpr std::int64_t smallest_piece = 64 << 10;

    // Starts to compress what was added to the files of the folder, unless their compressed size is above `largest`.
    void CatchUp(const Path& folder, std::int64_t largest);
    // Null when nothing of the file was compressed, or when it has become shorter. Before using the bytes, check with
    // `IsBeginningOf` that the file has not changed.
    const PackedBeginning* BeginningOf(const Path& file) const;
    // The size of the compressed beginnings of these files together.
    std::int64_t PackedSize(const std::vector<Path>& files) const;

private:
    struct File {
        PackedBeginning beginning;
        bool is_being_packed = false;
    };
    static void PackNextPiece(const Path& path, const std::shared_ptr<File>& file);

    std::map<Path, std::shared_ptr<File>> files_;
};

} // namespace diagnostics::reports
