#include "library/diagnostics/reports/archives/growing_files.h"

#include <fstream>
#include <sstream>

#include "engine/waiting/waits.h"
#include "library/core/io/common_io.h"

namespace diagnostics::reports {

using core::io::CommonIO;

void GrowingFiles::CatchUp(const Path& folder, std::int64_t largest) {
    std::erase_if(files_, [this](const auto& known) { return !BeginningOf(known.first); });
    const std::vector<Path> paths = CommonIO::GetFiles(folder, "*");
    if (PackedSize(paths) > largest) return;
    for (const Path& path : paths) {
        std::shared_ptr<File>& file = files_[path];
        if (!file) file = std::make_shared<File>();
        const std::int64_t gained = CommonIO::FileSize(path) - file->beginning.deflated.size;
        if (gained >= smallest_piece && !file->is_being_packed) PackNextPiece(path, file);
    }
}

void GrowingFiles::PackNextPiece(const Path& path, const std::shared_ptr<File>& file) {
    const auto piece = std::make_shared<std::optional<PackedBeginning>>();
    const auto pack = [piece, path, before = file->beginning.deflated] {
        std::ifstream source(path, std::ios::binary);
        if (!source || !before.IsBeginningOf(source)) return;
        std::ostringstream packed;
        const Deflated after = Deflate(source, packed, before, Piece::MoreFollows);
        if (!source.bad() && packed) *piece = {after, std::move(packed).str()};
    };
    const auto keep = [piece, file] {
        file->is_being_packed = false;
        if (!*piece) {
            // The beginning of the file has changed: the next round compresses it anew.
            file->beginning = {};
            return;
        }
        file->beginning.bytes += (*piece)->bytes;
        file->beginning.deflated = (*piece)->deflated;
    };
    file->is_being_packed = true;
    engine::Waits::RunJob(pack, keep);
}

const PackedBeginning* GrowingFiles::BeginningOf(const Path& file) const {
    const auto found = files_.find(file);
    if (found == files_.end()) return nullptr;
    const PackedBeginning& beginning = found->second->beginning;
    return CommonIO::FileSize(file) >= beginning.deflated.size ? &beginning : nullptr;
}

std::int64_t GrowingFiles::PackedSize(const std::vector<Path>& files) const {
    std::int64_t size = 0;
    for (const Path& file : files)
        if (const PackedBeginning* const beginning = BeginningOf(file)) size += std::ssize(beginning->bytes);
    return size;
}

} // namespace diagnostics::reports
