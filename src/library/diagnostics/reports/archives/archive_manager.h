// The folder with the archives of reports that are still to be sent. It limits their number and their size.
#pragma once

#include "engine/base/event.h"
#include "library/core/logging/logging.h"
#include "library/diagnostics/reports/archives/archive_info.h"

namespace diagnostics::reports {

class ArchiveManager {
public:
    static constexpr std::int64_t largest_archive = 10 << 20;

    ArchiveManager(Path folder, std::shared_ptr<IArchiver> archiver, core::logging::ILogging* logger)
        : folder_(std::move(folder)), archiver_(std::move(archiver)), logger_(logger) {}

    // `name` has no extension. No value when there is nothing to pack, and when the archive can't be written or would
    // be too large.
    std::optional<ArchiveInfo> CreateArchive(const std::string& name, const ReportInfos& items);
    // Packs what the files of the folder have gained, so that the next archive of them is made more quickly. To be
    // called from time to time, for a folder whose files only ever grow.
    void PackAhead(const Path& folder) { archiver_->PackAhead(folder, largest_archive); }
    void RemoveArchive(const Path& path_or_name);
    bool IsExistArchive(const Path& path_or_name) const;
    // Sorted by name.
    std::vector<ArchiveInfo> GetArchives() const;

    // Deletes the oldest archives when there are more. With a count below 1 all are kept.
    void SetMaxCount(int count);
    int MaxCount() const { return max_count_; }

    // An archive was deleted. The argument is the name of its file.
    engine::Event<const std::string&> OnRemove;

private:
    Path Pack(const std::string& name, const ReportInfos& items);
    void RemoveOldest(const Path& newest = {});

    const Path folder_;
    const std::shared_ptr<IArchiver> archiver_;
    core::logging::ILogging* const logger_;
    int max_count_ = 10;
};

} // namespace diagnostics::reports
