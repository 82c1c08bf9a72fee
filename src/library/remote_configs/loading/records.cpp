/*
 * Builds the metadata of a config copy from the server's data or from the text itself, and formats
 * it for the log.
 */
#include "library/remote_configs/loading/records.h"

#include <fmt/format.h>

#include "engine/base/text.h"
#include "library/core/io/hash_utils.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

FileMetadata FileMetadata::Create(const ConfigRequestData& config, const std::string& app_version) {
    const std::uint32_t now = SecondsFromUnixEra();
    // Both times and both versions start out equal, and `record_digest` stays empty until
    // `SaveConfig` fills it.
    return {config, now, now, app_version, app_version};
}

FileMetadata FileMetadata::Create(const std::string& name, const std::string& config, const std::string& app_version) {
    // The length counts UTF-16 units, not bytes: "é" counts as 1.
    return Create({name, core::io::ComputeMD5Hash(config), int(engine::Utf16Length(config))}, app_version);
}

std::string FileMetadata::ToString() const {
    return fmt::format(
        "name({}) hash({}) length({}) appVersion({}) lastAppVersionWhenHashCompared({}) savedTime({}) "
        "lastLoadedTime({})",
        name, hash, length, app_version, last_app_version_when_hash_compared, saved_time, last_loaded_time);
}

} // namespace remote_configs
