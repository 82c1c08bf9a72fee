#include "library/diagnostics/reports/archives/archiver.h"

#include <zip.h>

#include "engine/base/text.h"
#include "library/core/io/common_io.h"
#include "library/core/logging/logging.h"
#include "library/diagnostics/reports/archives/zip_writer.h"

namespace diagnostics::reports {
namespace {

using core::io::CommonIO;

template <class Work>
auto Guarded(const std::string& operation, Work work) -> decltype(work()) {
    try {
        return work();
    } catch (const std::exception&) {
        core::logging::StaticLogger::LogException("ZipArchive", operation, std::current_exception());
        return decltype(work())();
    }
}

std::string EntryName(const Path& path) {
    if (path.has_filename()) return path.filename();
    return "__UNKNOWN_" + std::to_string(engine::Clock::LocalNow().Ticks());
}

std::vector<Path> AllFilesIn(const Path& folder) {
    return CommonIO::GetFiles(folder, "*", CommonIO::Search::AllDirectories);
}

void AddFileOrFolder(ZipWriter& zip, const ContentData::Entry& entry, const GrowingFiles& growing) {
    const Path source = entry.value, name = entry.key.empty() ? source : Path(entry.key);
    if (CommonIO::IsFileExists(source)) return zip.AddFile(EntryName(name), source, growing.BeginningOf(source));
    const std::string prefix = EntryName(name.has_filename() ? name : name.parent_path()) + "/";
    Guarded("CreateEntryFromDirectory", [&] {
        for (const Path& file : AllFilesIn(source))
            zip.AddFile(prefix + EntryName(file), file, growing.BeginningOf(file));
    });
}

void AddBytes(ZipWriter& zip, const ContentData::Entry& entry) {
    if (!entry.key.empty()) zip.AddBytes(EntryName(entry.key), entry.value);
}

Path Append(const std::string& operation, const Path& folder, const std::string& name,
            const IArchiver::Entries& entries, const std::function<void(ZipWriter&, const ContentData::Entry&)>& add) {
    if (name.empty() || entries.empty()) return {};
    return Guarded(operation + "_2", [&] {
        std::filesystem::create_directories(folder);
        const Path archive = folder / (name.substr(0, name.find('.')) + ".zip");
        ZipWriter zip(archive);
        for (const ContentData::Entry& entry : entries) Guarded(operation + "_1", [&] { add(zip, entry); });
        zip.Close();
        return archive;
    });
}

std::string ReadEntry(zip_t* archive, zip_uint64_t index) {
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive, index, 0), &zip_fclose);
    if (!file) throw engine::FormatError(zip_strerror(archive));
    // Read piece by piece, because a damaged archive may claim any size.
    std::string bytes;
    char piece[4096];
    while (const zip_int64_t count = zip_fread(file.get(), piece, sizeof piece)) {
        if (count < 0) throw engine::FormatError(zip_file_strerror(file.get()));
        bytes.append(piece, std::size_t(count));
    }
    return bytes;
}

} // namespace

Path ZipArchiver::AppendFilesOrDirectories(const Path& folder, const std::string& name, const Entries& paths) {
    return Append("AppendFilesOrDirectories", folder, name, paths,
                  [this](ZipWriter& zip, const auto& entry) { AddFileOrFolder(zip, entry, growing_); });
}

Path ZipArchiver::AppendData(const Path& folder, const std::string& name, const Entries& bytes) {
    return Append("AppendData", folder, name, bytes, AddBytes);
}

std::optional<std::string> ZipArchiver::ExtractSearchFile(const Path& archive, std::string_view part_of_name) {
    if (part_of_name.empty() || !CommonIO::IsFileExists(archive)) return std::nullopt;
    return Guarded("ExtractSearchFile", [&]() -> std::optional<std::string> {
        const std::unique_ptr<zip_t, decltype(&zip_discard)> zip(zip_open(archive.c_str(), ZIP_RDONLY, nullptr),
                                                                 &zip_discard);
        if (!zip) throw engine::FormatError("Cannot open archive: " + archive.string());
        for (zip_int64_t index = 0; index < zip_get_num_entries(zip.get(), 0); ++index) {
            const char* const full_name = zip_get_name(zip.get(), index, 0);
            const std::string name = engine::Lowered(full_name ? full_name : "");
            // Compares the file name alone. That is empty for a folder, whose entry ends with a separator.
            if (name.find(engine::Lowered(part_of_name), name.find_last_of("/\\") + 1) != name.npos)
                return ReadEntry(zip.get(), index);
        }
        return std::nullopt;
    });
}

std::int64_t ZipArchiver::LeastSize(const Entries& paths) const {
    std::int64_t size = 0;
    for (const auto& [key, source] : paths)
        size += growing_.PackedSize(CommonIO::IsFileExists(source) ? std::vector<Path>{source} : AllFilesIn(source));
    return size;
}

void ZipArchiver::CompressDir(const Path& folder, const Path& archive) {
    Guarded("CompressDir", [&] {
        std::filesystem::remove(archive);
        const std::vector<Path> files = AllFilesIn(folder);
        ZipWriter zip(archive);
        for (const Path& file : files) zip.AddFile(file.lexically_relative(folder), file);
        zip.Close();
    });
}

} // namespace diagnostics::reports
