// Packs files and bytes into archives and reads them. Nothing here throws: failures are logged.
#pragma once

#include "library/diagnostics/reports/archives/growing_files.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics::reports {

class IArchiver {
public:
    using Entries = std::vector<ContentData::Entry>;

    virtual ~IArchiver() = default;
    // These two add entries to the archive, which is made when it is missing. They answer with its path, or with an
    // empty one when nothing was written.
    virtual Path AppendFilesOrDirectories(const Path& folder, const std::string& name, const Entries& paths) = 0;
    virtual Path AppendData(const Path& folder, const std::string& name, const Entries& bytes) = 0;
    // The content of the first entry whose file name contains the text. Upper and lower case are the same.
    virtual std::optional<std::string> ExtractSearchFile(const Path& archive, std::string_view part_of_name) = 0;

    // Prepares for packing the folder, whose files only ever grow. `largest` is the size that the archive may have.
    virtual void PackAhead(const Path& folder, std::int64_t largest) {}
    // A size that an archive of these files will reach at least, as far as that is known without packing them.
    virtual std::int64_t LeastSize(const Entries& paths) const { return 0; }
};

// Makes ZIP archives, named after `name` up to its first dot. Missing files are left out. Of a folder all files are
// packed, also those of its subfolders, and all become entries directly below the name of the folder.
class ZipArchiver final : public IArchiver {
public:
    Path AppendFilesOrDirectories(const Path& folder, const std::string& name, const Entries& paths) override;
    Path AppendData(const Path& folder, const std::string& name, const Entries& bytes) override;
    std::optional<std::string> ExtractSearchFile(const Path& archive, std::string_view part_of_name) override;
    void PackAhead(const Path& folder, std::int64_t largest) override { growing_.CatchUp(folder, largest); }
    std::int64_t LeastSize(const Entries& paths) const override;

    // Makes a new archive of the folder, which keeps its subfolders.
    void CompressDir(const Path& folder, const Path& archive);

private:
    GrowingFiles growing_;
};

} // namespace diagnostics::reports
