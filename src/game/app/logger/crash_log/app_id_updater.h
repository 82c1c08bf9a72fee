#pragma once

#include <filesystem>

namespace app::logger {

// For whoever packs the game for a phone: copies the package's app id from the other company's file of services into
// the resources, both of which lie beside the folder of packaged files. What is missing is a warning.
void UpdateGoogleServicesXml(const std::filesystem::path& packaged_files, const std::string& package_name);

} // namespace app::logger
