/*
 * Merges the infos of two copies of a config and swaps a new copy into a provider that readers
 * already hold. `Set` replaces both the info and the data before it raises `Changed`, so a
 * listener finds the two in step. Until a copy with data is set, lookups log a warning and return
 * null.
 */
#include "library/remote_configs/configs/config_provider.h"

#include "library/remote_configs/parameters.h"

namespace remote_configs {

Value ConfigInfo::GetInfo(std::string_view key) const {
    const Value* const value = all_info.Find(key);
    return value ? *value : Value();
}

std::string ConfigInfo::ToString() const { return "[ConfigInfo] name=(" + name + "), type=" + engine::ToText(type); }

ConfigInfo HybridConfigInfo(const ConfigInfo& local, const ConfigInfo& external) {
    // The flags are joined bit by bit: `FromServer` (1) and `FromLocal` (4) give 5, which is
    // `FromServerAndLocal`.
    ConfigInfo both{ConfigLoadType(int(local.type) | int(external.type)),
                    external.name.empty() ? local.name : external.name, external.all_info};
    for (const auto& [key, value] : local.all_info)
        if (!both.all_info.Has(key)) both.all_info.Append(key, value);
    return both;
}

void ConfigProvider::Set(ConfigCopy copy) {
    info_ = std::move(copy.info);
    data_.config = std::move(copy.data);
    Changed.Raise(*this);
}

const Value* ConfigProvider::ConfigDataProxy::Find(std::string_view key) const {
    if (config) return config->Find(key);
    LogAt(core::logging::TypeLog::Warning, "TryGet").Log("Parameters is null");
    return nullptr;
}

} // namespace remote_configs
