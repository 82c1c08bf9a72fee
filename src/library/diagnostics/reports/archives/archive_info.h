// One archive on the disk.
#pragma once

#include "library/diagnostics/reports/archives/archiver.h"

namespace diagnostics::reports {

class ArchiveInfo {
public:
    // The entry that says whether all the others are scrambled.
    static constexpr const char* crypt_item_name = "Crypt";

    ArchiveInfo(Path path, std::shared_ptr<IArchiver> archiver)
        : path_(std::move(path)), archiver_(std::move(archiver)) {}

    std::string Name() const { return path_.filename(); }
    const Path& FilePath() const { return path_; }
    // 0 and empty when it is gone.
    std::int64_t SizeInBytes() const;
    std::string Content() const;
    // The first entry whose name holds the text, unscrambled.
    std::optional<std::string> ExtractFile(std::string_view name) const;

private:
    bool IsScrambled() const;

    Path path_;
    std::shared_ptr<IArchiver> archiver_;
    mutable std::optional<bool> is_scrambled_;
};

} // namespace diagnostics::reports
