// Packing a long log takes several frames' time. So files that only ever grow are packed beside the game as they do,
// and an archive is left with their last few lines. Nothing is lost with what is kept here: the files have it all.
#pragma once

#include <map>

#include "library/diagnostics/frame/paths.h"
#include "library/diagnostics/reports/archives/deflate.h"

namespace diagnostics::reports {

// On the main thread.
class GrowingFiles {
public:
    // Less is not worth a job, so the log of a usual run costs no memory.
    static constexpr std::int64_t smallest_piece = 64 << 10;

    // Begins to pack what the files of the folder have gained, unless they have passed that size together, packed.
    void CatchUp(const Path& folder, std::int64_t largest);
    // Null when none is known, or the file has become shorter. Who uses its bytes must look whether they still hold.
    const PackedBeginning* BeginningOf(const Path& file) const;
    // Of the beginnings of these.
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
