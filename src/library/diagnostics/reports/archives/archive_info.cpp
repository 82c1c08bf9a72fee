#include "library/diagnostics/reports/archives/archive_info.h"

#include "engine/files/files.h"
#include "library/core/io/common_io.h"
#include "library/core/io/crypt_control.h"
#include "library/core/logging/logging.h"

namespace diagnostics::reports {

std::int64_t ArchiveInfo::SizeInBytes() const { return core::io::CommonIO::FileSize(path_); }

std::string ArchiveInfo::Content() const { return engine::files::ReadFile(path_).value_or(""); }

std::optional<std::string> ArchiveInfo::ExtractFile(std::string_view name) const {
    core::io::CryptControl scrambler(IsScrambled());
    auto bytes = archiver_->ExtractSearchFile(path_, name);
    if (bytes) scrambler.Crypt(*bytes);
    return bytes;
}

bool ArchiveInfo::IsScrambled() const {
    if (is_scrambled_) return *is_scrambled_;
    std::string flag = archiver_->ExtractSearchFile(path_, crypt_item_name).value_or("");
    if (flag.empty())
        core::logging::StaticLogger::Log(core::logging::TypeLog::Warning, this, "GetCrypt",
                                         std::string(crypt_item_name) + " file not exist");
    // The entry is a single digit in UTF-16, whose second byte is 0.
    while (flag.ends_with('\0')) flag.pop_back();
    return is_scrambled_.emplace(engine::ParseNumber<int>(flag).value_or(0) != 0);
}

} // namespace diagnostics::reports
