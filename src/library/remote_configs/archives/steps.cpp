#include "library/remote_configs/archives/steps.h"

#include <zip.h>

#include "engine/net/web_request.h"
#include "library/core/io/common_io.h"

namespace remote_configs {
namespace {

using core::io::CommonIO;
using core::logging::TypeLog;
using core::serialize::EngineJsonConverter;
using enum Archive::Version;

// In bytes. The limit holds for the ZIP file and, separately, for all that it unpacks to.
constexpr std::uint64_t largest_archive = 64 << 20;
constexpr float longest_silence_in_seconds = 60;

struct FileInfo {
    std::string name, hash, file;

    static void Describe(auto& type) {
        type.Field("name", &FileInfo::name);
        type.Field("hash", &FileInfo::hash);
        type.Field("file", &FileInfo::file);
    }
};
struct StaticFilesResponse {
    std::vector<FileInfo> files;

    static void Describe(auto& type) { type.Field("files", &StaticFilesResponse::files); }
};

std::string TextOf(std::string_view bytes) {
    if (bytes.starts_with("\xFF\xFE")) return core::io::Decoded(bytes.substr(2), core::io::Encoding::Utf16);
    if (bytes.starts_with("\xFE\xFF")) {
        std::string swapped(bytes);
        for (std::size_t i = 0; i + 1 < swapped.size(); i += 2) std::swap(swapped[i], swapped[i + 1]);
        return TextOf(swapped);
    }
    return core::io::Decoded(bytes.substr(bytes.starts_with("\xEF\xBB\xBF") ? 3 : 0), core::io::Encoding::Utf8);
}

// The name, without its folders, and the text of every file in the archive. Throws `FormatError` unless all of them can
// be read.
std::vector<std::pair<std::string, std::string>> ReadEntries(const std::filesystem::path& file) {
    const std::unique_ptr<zip_t, decltype(&zip_discard)> zip(zip_open(file.c_str(), ZIP_RDONLY, nullptr), &zip_discard);
    if (!zip) throw engine::FormatError("it is no archive");
    std::vector<std::pair<std::string, std::string>> entries;
    std::uint64_t room = largest_archive;
    for (zip_int64_t i = 0; i < zip_get_num_entries(zip.get(), 0); ++i) {
        zip_stat_t entry;
        if (zip_stat_index(zip.get(), i, 0, &entry) != 0) throw engine::FormatError(zip_strerror(zip.get()));
        if (entry.size > room) throw engine::FormatError("it is too large");
        room -= entry.size;
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> packed(zip_fopen_index(zip.get(), i, 0), &zip_fclose);
        std::string bytes(entry.size, 0);
        // libzip compares the checksum in the read that finds the end of the file.
        char beyond;
        if (!packed || zip_fread(packed.get(), bytes.data(), entry.size) != zip_int64_t(entry.size) ||
            zip_fread(packed.get(), &beyond, 1) != 0)
            throw engine::FormatError(std::string(entry.name) + " is damaged");
        entries.emplace_back(std::filesystem::path(entry.name).filename(), TextOf(bytes));
    }
    return entries;
}

} // namespace

void StaticFileVersionChecker::BeginCheck() {
    if (!std::exchange(is_checking_, true)) Check().Detach();
}

engine::Task<> StaticFileVersionChecker::Check() {
    const auto kept = shared_from_this();
    const std::string& name = archive_->name;
    // If the cache has no configs although a version is known, their list is damaged, and the archive is asked for
    // again. Only once a run, as an archive may really be empty.
    if (!requires_update_ && archive_->cache.ConfigNames().empty()) archive_->Remove(Current);
    const FileInfo current{name, archive_->Load(Current).value_or(ArchiveMetadata()).hash};
    const IConfigServer::Answer answer = co_await server_->GetStaticFiles({engine::ToValue(current)});
    is_checking_ = false;

    const auto files = EngineJsonConverter::FromJson<StaticFilesResponse>(answer.is_error ? "" : answer.text).files;
    const auto offered = std::ranges::find(files, name, &FileInfo::name);
    is_exists_ = offered == files.end() || !offered->file.empty();
    requires_update_ = offered != files.end() && *is_exists_;
    if (*requires_update_) {
        const ArchiveMetadata next{SecondsFromUnixEra(), archive_->parameters->GetAppVersion(), name, offered->file,
                                   offered->hash};
        LogAt(TypeLog::Info).LogFormat("update meta={0} saved", next);
        archive_->Save(Next, next);
    } else if (*is_exists_) {
        LogAt(TypeLog::Info).LogFormat("{0} don't requires update", name);
    } else {
        LogAt(TypeLog::Info).LogFormat("archive ({0}) not exists, removed ({0}) meta", name);
        archive_->Remove(Current);
        archive_->Remove(Next);
    }
    Defined.Raise(*requires_update_);
}

void DownloadNextArchiveController::Start() {
    if (in_progress_) return;
    const auto next = archive_->Load(Next);
    if (!next || CommonIO::IsFileExists(archive_->PathOf(*next))) return End(true);
    in_progress_ = true;
    download_ = Download(*next);
    download_.Start();
}

engine::Routine DownloadNextArchiveController::Download(ArchiveMetadata next) {
    const std::filesystem::path path = archive_->PathOf(next);
    engine::net::WebRequest request({.url = next.file,
                                     .save_to = path,
                                     .longest_silence_in_seconds = longest_silence_in_seconds,
                                     .largest_answer = largest_archive});
    const engine::net::Response response = co_await request;
    const bool is_loaded = response.result == engine::net::Result::Success && response.code / 100 == 2;
    if (is_loaded) {
        LogAt(TypeLog::Info).LogFormat("{0} loaded to {1}", next.name, path.string());
    } else {
        LogAt(TypeLog::Info).LogFormat("loading file=({0}) error=({1})", next.file, response.error);
        CommonIO::DeleteFile(path);
    }
    End(is_loaded);
}

void LoadConfigsFromLocalArchive::Start() {
    const auto next = archive_->Load(Next);
    const std::filesystem::path path = next ? archive_->PathOf(*next) : "";
    is_archive_exists_ = next && CommonIO::IsFileExists(path);
    if (!is_archive_exists_) {
        LogAt(TypeLog::Info).LogFormat("archive {0} not found at path {1}", next, path.string());
        return End(false);
    }
    bool is_unpacked = false;
    try {
        Unpack(path);
        archive_->Save(Current, *next);
        is_unpacked = true;
    } catch (const std::exception& error) {
        LogAt(TypeLog::Info).LogFormat("error on saving configs: {0}", error);
    }
    LogAt(TypeLog::Info)
        .LogFormat("ended saving configs from archive {0}, requires delete = {1}", path.string(),
                   CommonIO::IsFileExists(path));
    CommonIO::DeleteFile(path);
    End(is_unpacked);
}

void LoadConfigsFromLocalArchive::Unpack(const std::filesystem::path& file) {
    const auto entries = ReadEntries(file);
    archive_->cache.Clear();
    loaded_config_data.emplace();
    for (const auto& [name, text] : entries) {
        const auto metadata = FileMetadata::Create(name, text, archive_->parameters->GetAppVersion());
        archive_->cache.SaveConfig(metadata, EngineJsonConverter::ToJson(ConfigSerializableData{text}));
        loaded_config_data->push_back(CreateFromRawData(metadata, text, ConfigLoadType::FromServer));
    }
}

} // namespace remote_configs
