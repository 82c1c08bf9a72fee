/*
 * Fills gaps in the backend client's settings and names those that remain. SetDefault has to run
 * before MissingFields, or fields that it could fill are reported too.
 */
#include "library/server/client/config.h"

namespace server {

void Config::SetDefault() {
    // A fresh Config carries the built-in values; texts already set are kept.
    const Config usual;
    for (const auto text : {&Config::physical_platform, &Config::app_version, &Config::platform})
        if ((this->*text).empty()) this->*text = usual.*text;
}

std::vector<std::string> Config::MissingFields() const {
    const std::pair<const char*, bool> fields[]{
        {"ServerUrl", server_url.empty()},   {"AppServerDomainName", app_server_domain_name.empty()},
        {"Platform", platform.empty()},      {"PhysicalPlatform", physical_platform.empty()},
        {"AppVersion", app_version.empty()}, {"AppVersionCode", app_version_code < 1}};
    // A version code of 0 or less counts as missing; the default of 1 passes.
    std::vector<std::string> missing;
    for (const auto& [name, is_missing] : fields)
        if (is_missing) missing.push_back(std::string("Korvu.RlvClient.Config.") + name);
    return missing;
}

} // namespace server
