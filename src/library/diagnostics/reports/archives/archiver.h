// Packs files and bytes into an archive, and finds them again. Nothing here throws: failures are logged.
#pragma once

#include "library/diagnostics/reports/archives/growing_files.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics::reports {

class IArchiver {
public:
    using Entries = std::vector<ContentData::Entry>;

    virtual ~IArchiver() = default;
    // Both add to an archive that is there already. The answer is its path, empty when nothing was written.
    virtual Path AppendFilesOrDirectories(const Path& folder, const std::string& name, const Entries& paths) = 0;
    virtual Path AppendData(const Path& folder, const std::string& name, const Entries& bytes) = 0;
    // The first file whose own name holds the text, in whichever case.
    virtual std::optional<std::string> ExtractSearchFile(const Path& archive, std::string_view part_of_name) = 0;

    // The files of this folder only ever grow, and may have to be packed at any moment, into no more than that size.
    virtual void PackAhead(const Path& folder, std::int64_t largest) {}
    // What is known without packing: an archive of these is no smaller.
    virtual std::int64_t LeastSize(const Entries& paths) const { return 0; }
};

// The archive is called like the name up to its first dot, with ".zip". Sources that are missing are passed over. Of a
// folder every file is taken, however deep, and put directly below the folder's name.
class ZipArchiver final : public IArchiver {
public:
    Path AppendFilesOrDirectories(const Path& folder, const std::string& name, const Entries& paths) override;
    Path AppendData(const Path& folder, const std::string& name, const Entries& bytes) override;
    std::optional<std::string> ExtractSearchFile(const Path& archive, std::string_view part_of_name) override;
    void PackAhead(const Path& folder, std::int64_t largest) override { growing_.CatchUp(folder, largest); }
    std::int64_t LeastSize(const Entries& paths) const override;

    // A new archive of all that is in the folder, each file in its place.
    void CompressDir(const Path& folder, const Path& archive);

private:
    GrowingFiles growing_;
};

} // namespace diagnostics::reports
