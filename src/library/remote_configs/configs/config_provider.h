// One config as its readers hold it.
#pragma once

#include "library/remote_configs/configs/config_data.h"

namespace remote_configs {

NAMED_FLAGS(ConfigLoadType, std::int32_t, None = 0, FromServer = 1, FromServerCache = 2, FromLocal = 4,
            FromServerAndLocal = 5, FromServerCacheAndLocal = 6)

// Where a copy of a config comes from, and what the server said about it.
struct ConfigInfo {
    static constexpr const char *last_load_time_key = "last_load_time", *label_key = "label", *ab_tests_key = "abTests";

    ConfigLoadType type = ConfigLoadType::None;
    std::string name;
    Dictionary all_info;

    // The value of `all_info` under this key; null when it has none.
    Value GetInfo(std::string_view key) const;
    bool IsFromServerSide() const {
        return int(type) & (int(ConfigLoadType::FromServer) | int(ConfigLoadType::FromServerCache));
    }
    std::string ToString() const;
};
// The info of two copies that are merged. Where both have a value, the external copy's is taken.
ConfigInfo HybridConfigInfo(const ConfigInfo& local, const ConfigInfo& external);

struct ConfigCopy {
    ConfigInfo info;
    // Null when the copy does not exist.
    std::shared_ptr<const IConfig> data;

    explicit operator bool() const { return data != nullptr; }
};

// Readers can hold on to this object, its info and its data: all three are updated in place when the config changes.
class ConfigProvider {
public:
    ConfigProvider() = default;
    explicit ConfigProvider(ConfigCopy copy) { Set(std::move(copy)); }

    // Empty until the config is ready.
    const std::string& Name() const { return info_.name; }
    const ConfigInfo& Info() const { return info_; }
    const IConfig& Data() const { return data_; }
    bool IsReady() const { return data_.config != nullptr; }

    void Set(ConfigCopy copy);
    // Raised after every `Set`, even when the content is the same as before.
    mutable engine::Event<const ConfigProvider&> Changed;

private:
    struct ConfigDataProxy final : IConfig {
        std::string AsString() const override { return config ? config->AsString() : ""; }
        Value Content() const override { return config ? config->Content() : Value(); }
        const Value* Find(std::string_view key) const override;

        std::shared_ptr<const IConfig> config;
    };

    ConfigInfo info_;
    ConfigDataProxy data_;
};
using IConfigProvider = const ConfigProvider;

} // namespace remote_configs
