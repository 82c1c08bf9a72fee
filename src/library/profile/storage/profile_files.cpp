#include "library/profile/storage/profile_files.h"

#include "library/core/io/common_io.h"
#include "library/core/io/hash_utils.h"
#include "library/profile/storage/save_keys.h"

namespace profile {

using core::io::Encoding;

ProfileFolder::ProfileFolder(core::io::DataStorage& storage, core::io::CryptControl crypto,
                             std::shared_ptr<core::logging::ILogging> logger)
    : directory_(storage.DirectoryPath()), crypto_(std::move(crypto)), io_([logger](const engine::Error& failure) {
          core::logging::IsException(logger.get(), "ProfileFolder").Log(failure);
      }) {
    for (const char* child : save_keys::children) storage.GetOrCreateChild(child);
}

std::optional<std::string> ProfileFolder::Read(const std::string& name) {
    return io_.ReadAllTextWithCrypt(PathOf(name), Encoding::Utf16, crypto_);
}
bool ProfileFolder::Write(const std::string& name, std::string_view text) {
    return io_.OverWriteAllTextWithCrypt(PathOf(name), text, Encoding::Utf16, crypto_);
}
bool ProfileFolder::Remove(const std::string& name) { return core::io::CommonIO::DeleteFile(PathOf(name)); }

void ProfileFolder::KeepAside(const std::string& name) {
    std::error_code none_to_keep;
    std::filesystem::copy_file(PathOf(name), PathOf(name) += ".damaged",
                               std::filesystem::copy_options::overwrite_existing, none_to_keep);
}

std::filesystem::path ProfileFolder::PathOf(std::string_view name) const {
    const std::size_t slash = name.find('/');
    return directory_ / name.substr(0, slash) / core::io::HashUtils::FastGuid(name.substr(slash + 1));
}

} // namespace profile
