#include "library/diagnostics/reports/archives/archive_manager.h"

#include "engine/files/files.h"
#include "library/core/io/common_io.h"
#include "library/core/io/system_io.h"

namespace diagnostics::reports {

using core::io::CommonIO;

static constexpr const char* archive_pattern = "*[Report]*";

std::optional<ArchiveInfo> ArchiveManager::CreateArchive(const std::string& name, const ReportInfos& items) try {
    const Path archive = Pack(name, items);
    if (!CommonIO::IsFileExists(archive)) return std::nullopt;
    if (CommonIO::FileSize(archive) > largest_archive) {
        CommonIO::DeleteFile(archive);
        return std::nullopt;
    }
    RemoveOldest(archive);
    return ArchiveInfo(archive, archiver_);
} catch (...) {
    core::logging::IsException(logger_, this, "CreateArchive").Log(std::current_exception());
    return std::nullopt;
}

Path ArchiveManager::Pack(const std::string& name, const ReportInfos& items) {
    IArchiver::Entries paths, bytes;
    for (const auto& item : items) {
        if (!item->content) continue;
        const auto& [type, entries] = *item->content;
        switch (type) {
            case TypeContent::File:
            case TypeContent::Files:
                paths.insert(paths.end(), entries.begin(), entries.end());
                break;
            case TypeContent::Bytes:
                bytes.insert(bytes.end(), entries.begin(), entries.end());
                break;
            case TypeContent::String:
            case TypeContent::Strings:
                for (const auto& [key, text] : entries)
                    bytes.push_back({key, core::io::Encoded(text, core::io::Encoding::Utf16)});
                break;
            default:
                core::logging::IsError(logger_, this, "CreateArchive").LogFormat("Not exist handle ({0})", type);
        }
    }
    if (archiver_->LeastSize(paths) > largest_archive) return {};
    Path archive;
    if (!paths.empty()) {
        archive = archiver_->AppendFilesOrDirectories(folder_, name, paths);
        // Without these files there would be no reason in the archive, and adding the bytes would make no sense.
        if (archive.empty()) return {};
    }
    return bytes.empty() ? archive : archiver_->AppendData(folder_, name, bytes);
}

void ArchiveManager::RemoveArchive(const Path& path_or_name) {
    // A relative path is taken as a name in the folder of archives, and never looked for in the working directory.
    const bool is_path = path_or_name.is_absolute() && CommonIO::IsFileExists(path_or_name);
    const Path archive = is_path ? path_or_name : folder_ / path_or_name.filename();
    if (CommonIO::DeleteFile(archive)) OnRemove.Raise(archive.filename());
}

bool ArchiveManager::IsExistArchive(const Path& path_or_name) const {
    return CommonIO::IsFileExists(folder_ / path_or_name);
}

std::vector<ArchiveInfo> ArchiveManager::GetArchives() const {
    std::vector<ArchiveInfo> archives;
    for (const Path& file : CommonIO::GetFiles(folder_, archive_pattern)) archives.emplace_back(file, archiver_);
    return archives;
}

void ArchiveManager::SetMaxCount(int count) {
    max_count_ = count;
    RemoveOldest();
}

void ArchiveManager::RemoveOldest(const Path& newest) {
    std::vector<Path> files = CommonIO::GetFiles(folder_, archive_pattern);
    if (max_count_ < 1 || std::ssize(files) <= max_count_) return;
    // The new archive always counts as the newest, because the times of files are coarse, and a clock can be set back.
    std::ranges::sort(files, {}, [&](const Path& file) {
        return std::tuple(file == newest, engine::files::CreationTime(file).value_or(engine::DateTime()), file);
    });
    files.resize(files.size() - std::size_t(max_count_));
    for (const Path& file : files) RemoveArchive(file);
}

} // namespace diagnostics::reports
