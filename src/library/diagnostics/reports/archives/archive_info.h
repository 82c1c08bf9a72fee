// The archive file of one report.
#pragma once

#include "library/diagnostics/reports/archives/archiver.h"

namespace diagnostics::reports {

class ArchiveInfo {
public:
    // Names the entry that tells whether all other entries are scrambled.
    static constexpr const char* crypt_item_name = "Crypt";

    ArchiveInfo(Path path, std::shared_ptr<IArchiver> archiver)
        : path_(std::move(path)), archiver_(std::move(archiver)) {}

    std::string Name() const { return path_.filename(); }
    const Path& FilePath() const { return path_; }
    // When the file is missing, its size is 0 and its content empty.
    std::int64_t SizeInBytes() const;
    std::string Content() const;
    // The content, no longer scrambled, of the first entry whose name contains the text.
    std::optional<std::string> ExtractFile(std::string_view name) const;

private:
    bool IsScrambled() const;

    Path path_;
    std::shared_ptr<IArchiver> archiver_;
    mutable std::optional<bool> is_scrambled_;
};

} // namespace diagnostics::reports
