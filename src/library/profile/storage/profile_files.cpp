/*
 * Turns names such as those in `save_keys` into paths below one storage directory and keeps the
 * texts there as encrypted UTF-16. Both ways of writing must yield what the single `Read` expects,
 * so encoding and cipher can only change in all three together. What is damaged, or a folder in
 * the place of a file, is set aside under a neighbouring name.
 */
#include "library/profile/storage/profile_files.h"

#include "engine/files/lasting.h"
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
    const std::filesystem::path path = PathOf(name);
    // A folder in the place of the file would make every write fail.
    if (core::io::CommonIO::IsDirectoryExists(path)) KeepAside(name);
    return io_.ReadAllTextWithCrypt(path, Encoding::Utf16, crypto_);
}
bool ProfileFolder::Write(const std::string& name, std::string_view text) {
    return io_.OverWriteAllTextWithCrypt(PathOf(name), text, Encoding::Utf16, crypto_);
}
bool ProfileFolder::WriteFlushed(const std::string& name, std::string_view text) {
    // The profile may rely on files that were written before it, such as the one with the device's id.
    engine::files::FinishLastingWrites();
    std::string bytes = core::io::Encoded(text, Encoding::Utf16);
    // Works on the encoded bytes in place, so the encoding has to come first.
    crypto_.CreateCryptoInstance().Crypt(bytes);
    const std::filesystem::path path = PathOf(name);
    // When the directory cannot be made, no write is tried.
    return core::io::CommonIO::CreateDirectory(path.parent_path()) &&
           engine::files::WriteFlushedFile(path, bytes) == engine::files::Result::Done;
}
bool ProfileFolder::Remove(const std::string& name) { return core::io::CommonIO::DeleteFile(PathOf(name)); }

void ProfileFolder::KeepAside(const std::string& name) {
    std::error_code none_to_keep;
    // The suffix extends the file name, so the result stays in the same directory. Errors end in
    // `none_to_keep` and go no further.
    const std::filesystem::path path = PathOf(name), aside = PathOf(name) += ".damaged";
    // A folder is moved, which frees the path for a file, while a damaged file is copied and also
    // stays where it is.
    if (core::io::CommonIO::IsDirectoryExists(path))
        std::filesystem::rename(path, aside, none_to_keep);
    else
        std::filesystem::copy_file(path, aside, std::filesystem::copy_options::overwrite_existing, none_to_keep);
}

std::filesystem::path ProfileFolder::PathOf(std::string_view name) const {
    // "Misc/UserId" becomes the folder `Misc` and a file named by the hash of "UserId". Without a
    // slash the whole name would serve as both, since `npos + 1` is 0.
    const std::size_t slash = name.find('/');
    return directory_ / name.substr(0, slash) / core::io::HashUtils::FastGuid(name.substr(slash + 1));
}

} // namespace profile
