// Adds entries to a ZIP archive at the fastest level. The library that reads our archives can't write them: it refuses
// two entries of one name.
#pragma once

#include <filesystem>
#include <fstream>

#include "engine/base/time.h"
#include "library/diagnostics/reports/archives/deflate.h"

namespace diagnostics::reports {

// What can't be read or written is thrown.
class ZipWriter {
public:
    // Goes on behind the entries of an archive that was written in this way, or begins one.
    explicit ZipWriter(std::filesystem::path archive);

    // With the time of its last change. What is packed already is only copied, if the file still begins so.
    void AddFile(const std::string& name, const std::filesystem::path& source,
                 const PackedBeginning* beginning = nullptr);
    void AddBytes(const std::string& name, const std::string& bytes);
    // Only now it is an archive. One that could not be written whole is deleted.
    void Close();

private:
    void ReadDirectory();
    void Add(const std::string& name, engine::DateTime changed, std::istream& source, const PackedBeginning* beginning);

    const std::filesystem::path path_;
    std::fstream file_;
    // Where the last whole entry ends.
    std::uint32_t end_ = 0;
    // The list of entries, which follows them in the file.
    std::string directory_;
    std::uint16_t count_ = 0;
};

} // namespace diagnostics::reports
