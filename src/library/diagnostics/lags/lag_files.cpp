/*
 * Turns lags into lines of JSON and appends each one twice, to the common file and to that of its
 * detector. Records are joined into chunks, and after a successful write the size of the file
 * decides whether it takes more. Listeners hear of the detector files that grew after all files
 * have been handled.
 */
#include "library/diagnostics/lags/lag_files.h"

#include "library/core/io/common_io.h"

namespace diagnostics::lags {

void LagsSaveToFile::SaveOnDevice(const std::vector<LagReportData>& lags) {
    if (lags.empty()) return;
    std::vector<std::string> all;
    std::map<std::string, std::vector<std::string>> by_detector;
    for (const LagReportData& lag : lags) {
        all.push_back(Converter::ToJson(lag) + '\n');
        by_detector[lag.LagDetectorName].push_back(all.back());
    }
    Write(all_lags, all);
    std::vector<SaveLagInfo> grown;
    for (const auto& [name, records] : by_detector)
        if (Write(name, records)) grown.push_back({name, PathOf(name)});
    for (const SaveLagInfo& file : grown) SaveEvent.RaiseSafely(file);
}

Path LagsSaveToFile::PathOf(const std::string& key) const {
    return Paths::Join(session_.Directory(lags_directory), Paths::InfoFile(key));
}

bool LagsSaveToFile::Write(const std::string& key, const std::vector<std::string>& records) {
    // The object is kept for each key, so that its limit lasts from one save to the next.
    FileControlWithCrypt& file =
        files_.try_emplace(key, session_.IsCrypt(), FileControlWithCrypt::Mode::Append, Encoding::Utf8).first->second;
    const Path path = PathOf(key);
    bool has_written = false;
    std::string chunk;
    const auto write_chunk = [&] {
        if (chunk.empty() || !file.Write(path, std::exchange(chunk, {}))) return;
        has_written = true;
        file.SetLimit(core::io::CommonIO::FileSize(path) > largest_file);
    };
    for (const std::string& record : records) {
        // A record longer than largest_write is not split; it gets a chunk of its own.
        if (chunk.size() + record.size() > largest_write) write_chunk();
        chunk += record;
    }
    write_chunk();
    return has_written;
}

} // namespace diagnostics::lags
