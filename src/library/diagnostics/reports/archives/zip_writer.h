// Adds entries to a ZIP archive at the fastest level. The library that reads our archives can't write them: it refuses
// two entries of one name.
#pragma once

#include <filesystem>
#include <fstream>

#include "engine/base/time.h"
#include "library/diagnostics/reports/archives/deflate.h"

namespace diagnostics::reports {

// Throws when a file can't be read or written.
class ZipWriter {
public:
    // Adds to the archive, which this class must have written, or makes a new one.
    explicit ZipWriter(std::filesystem::path archive);

    // `beginning` is the part of the file that is compressed already. It is copied, provided the file has not changed.
    void AddFile(const std::string& name, const std::filesystem::path& source,
                 const PackedBeginning* beginning = nullptr);
    void AddBytes(const std::string& name, const std::string& bytes);
    // Completes the archive, which can't be read before. One that could not be written completely is deleted.
    void Close();

private:
    void ReadDirectory();
    void Add(const std::string& name, engine::DateTime changed, std::istream& source, const PackedBeginning* beginning);

    const std::filesystem::path path_;
    std::fstream file_;
    // The offset at which the last complete entry ends.
    std::uint32_t end_ = 0;
    // The central directory, which follows the entries in the file.
    std::string directory_;
    std::uint16_t count_ = 0;
};

} // namespace diagnostics::reports
