/*
 * Gives each server address a folder of its own under "RlvClient", with a name made by hashing the
 * address.
 */
#include "library/server/client/storage.h"

#include "library/core/io/hash_utils.h"

namespace server {

std::filesystem::path Paths::GetDirectoryPath(const std::filesystem::path& path) {
    return core::io::ApplicationRoot::CreatePath("RlvClient") / path;
}

DataStorageManager::DataStorageManager(bool crypt, const std::string& server_url)
    : root_(crypt, Paths::GetDirectoryPath(core::io::HashUtils::GenerateGuid(server_url))) {}

} // namespace server
