/*
 * Gives one named archive its own folder, the notes of its current and next version, and a place
 * for its ZIP file. The notes and the cache of unpacked configs share one storage in the content
 * folder, under keys that begin with the archive's name.
 */
#include "library/remote_configs/archives/archive.h"

#include <fmt/format.h>

#include "library/core/io/hash_utils.h"

namespace remote_configs {

using namespace core::io;

std::string ArchiveMetadata::ToString() const {
    return fmt::format("name({}) hash({}) file({}) appVersion({}) savedTime({})", name, hash, file, app_version,
                       saved_time);
}

static std::filesystem::path FolderOf(const std::filesystem::path& archive_name) {
    // Only the stem counts: "shop.zip" and "shop" get the same folder, though their keys differ.
    return ApplicationRoot::CreatePath(module_tag) / "ArchivedConfigsContent" /
           HashUtils::GenerateGuid(archive_name.stem().string());
}

// Members are built in the order of the header, and each needs earlier ones: name, folder, paths,
// storage_, then versions_ and cache. The cache's callback holds `this`, so it must not outlive
// the archive.
Archive::Archive(std::string archive_name, std::shared_ptr<const GeneralConfigParameters> library_parameters)
    : name(std::move(archive_name)),
      parameters(std::move(library_parameters)),
      folder(FolderOf(name)),
      paths(ContentUpdaterParameters::In(folder)),
      storage_(std::make_shared<FileDataStorage>(paths.content_path, CryptControl(true))),
      versions_(*storage_, folder.string()),
      cache(storage_, name + "::static_content", [this] { return parameters->GetAppVersion(); }) {}

std::string Archive::KeyOf(Version version) const {
    return name + (version == Version::Current ? "::current" : "::next");
}

std::optional<ArchiveMetadata> Archive::Load(Version version) {
    // The default metadata has an empty name, so a missing entry fails the test below.
    const ArchiveMetadata metadata = versions_.GetValue(KeyOf(version), {});
    return metadata.name == name ? std::optional(metadata) : std::nullopt;
}

void Archive::Save(Version version, const ArchiveMetadata& metadata) {
    versions_.Add(KeyOf(version), metadata);
    versions_.Save();
}

void Archive::Remove(Version version) { versions_.Remove(KeyOf(version)); }

std::filesystem::path Archive::PathOf(const ArchiveMetadata& metadata) const {
    // The hash comes from a server, and must not be able to name a file in another folder.
    const std::string& hash = metadata.hash;
    // "a1-b2" becomes "a1-b2.zip", while "../x" is replaced by a GUID because of its dots and
    // slash.
    const bool is_plain = hash.size() <= 128 && std::ranges::all_of(hash, [](unsigned char letter) {
                              return std::isalnum(letter) || letter == '-' || letter == '_';
                          });
    return paths.content_temp_path / ((is_plain ? hash : HashUtils::GenerateGuid(hash)) + ".zip");
}

} // namespace remote_configs
