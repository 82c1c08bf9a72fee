// The folder of reports that wait to be sent: never too many, and none too large.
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

    // The name has no extension. None when there is nothing to pack, it can't be written, or it gets too large.
    std::optional<ArchiveInfo> CreateArchive(const std::string& name, const ReportInfos& items);
    // From time to time, for a folder whose files only ever grow: the next archive of them is made more quickly.
    void PackAhead(const Path& folder) { archiver_->PackAhead(folder, largest_archive); }
    void RemoveArchive(const Path& path_or_name);
    bool IsExistArchive(const Path& path_or_name) const;
    // In the order of their names.
    std::vector<ArchiveInfo> GetArchives() const;

    // The oldest go at once. Below 1 all are kept.
    void SetMaxCount(int count);
    int MaxCount() const { return max_count_; }

    // With the name of the file.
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
