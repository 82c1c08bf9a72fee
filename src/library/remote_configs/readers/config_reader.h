// Reads the values of a config as the types that their user has for them.
//
//     const ConfigReader config(configs.GetConfig("shop"));
//     const int columns = config.Get("columns", 3);
//     const auto products = config.GetAsList<Product>("products");
//
// Converters are given a stored text as it is and everything else as JSON; without one, T is a described record. A
// missing config and a converter that throws are logged, and give what a missing key gives.
#pragma once

#include "library/remote_configs/configs/config_provider.h"
#include "library/remote_configs/loading/records.h"
#include "library/remote_configs/readers/loose_text.h"

namespace remote_configs {

// A type that fills itself from a string. An exception of its `Deserialize` reaches the caller.
template <class T>
concept IDeserializable = requires(T& item, const std::string& text) { item.Deserialize(text); };

struct RemoteConfigInfo {
    std::string label;
    std::vector<AbTestModel> affected_tests;
};

class ConfigReader {
public:
    template <class T>
    using Converter = DeserializeHelper::Converter<T>;

    explicit ConfigReader(std::shared_ptr<IConfigProvider> config) : config_(std::move(config)) {}

    // The value as a boolean, a number or a string, or unconverted as a `Value`. Throws `CastError` when it can't be
    // converted.
    template <class T>
    T Get(std::string_view key, T missing) const;
    // Throws `ArgumentError` without a converter.
    template <class T>
    T GetConvertible(std::string_view key, const Converter<T>& converter) const;
    template <class T>
    T GetFromJson(std::string_view key) const {
        return Has("GetFromJson", key) ? GetConvertible<T>(key, FromText<T>) : T();
    }
    template <IDeserializable T>
    T GetDeserializable(std::string_view key) const {
        return Has("GetDeserializable", key) ? FromText<T>(SerializedFormOf(config_->Data().Get(key))) : T();
    }

    // Both also read a string that holds a list or a dictionary, such as `[a, b]`. `nullopt` when the key is missing or
    // holds anything else.
    template <class T = std::string>
    std::optional<std::vector<T>> GetAsList(std::string_view key, const Converter<T>& converter = {}) const;
    template <class T = std::string>
    std::optional<std::map<std::string, T>> GetAsDictionary(std::string_view key,
                                                            const Converter<T>& converter = {}) const;

    // Converts the whole config.
    template <class T>
    T Cast() const {
        return core::serialize::ConverterProvider::Create<std::string, T>().Convert(config_ ? config_->Data().AsString()
                                                                                            : "");
    }
    // The config's label or, when it has none, its A/B tests. `nullopt` for a config that no server has sent.
    std::optional<RemoteConfigInfo> GetRemoteInfo() const;

private:
    template <class T>
    static T FromText(const std::string& text);
    static std::string SerializedFormOf(const Value& value);

    // Whether there is a config. If not, an error is logged with the reader's name and the key.
    bool Has(const char* reader, std::string_view key, const Value& missing = {}) const;
    std::optional<std::vector<std::string>> ItemsOf(std::string_view key) const;
    std::optional<std::map<std::string, std::string>> EntriesOf(std::string_view key) const;
    // Logs the exception that is being handled: to be called inside a catch block.
    static void LogCastError(const char* reader, std::string_view key, const Value& shown,
                             const std::type_info& wanted);

    std::shared_ptr<IConfigProvider> config_;
};

template <class T>
T ConfigReader::FromText(const std::string& text) {
    if constexpr (std::is_same_v<T, std::string>) {
        return text;
    } else if constexpr (IDeserializable<T>) {
        T item;
        item.Deserialize(text);
        return item;
    } else {
        return text.empty() ? T() : engine::FromValue<T>(engine::ReadJson(text));
    }
}

template <class T>
T ConfigReader::Get(std::string_view key, T missing) const {
    if (!Has("Get", key, missing)) return missing;
    const Value* const stored = config_->Data().Find(key);
    if (!stored) return missing;
    if constexpr (std::is_same_v<T, Value>) {
        return *stored;
    } else {
        if (const auto value = config_->Data().TryGet<T>(key)) return *value;
        if constexpr (std::is_same_v<T, std::string>) return SerializedFormOf(*stored);
        throw engine::CastError(std::string(key) + " can't be read as " + engine::NameOf(typeid(T)));
    }
}

template <class T>
T ConfigReader::GetConvertible(std::string_view key, const Converter<T>& converter) const {
    if (!Has("GetConvertible", key)) return T();
    if (!converter) throw engine::ArgumentError("converter cant be null");
    const Value* const stored = config_->Data().Find(key);
    try {
        return stored ? converter(SerializedFormOf(*stored)) : T();
    } catch (const std::exception&) {
        LogCastError("GetConvertible", key, key, typeid(T));
        return T();
    }
}

template <class T>
std::optional<std::vector<T>> ConfigReader::GetAsList(std::string_view key, const Converter<T>& converter) const {
    const auto texts = ItemsOf(key);
    if (!texts) return std::nullopt;
    try {
        std::vector<T> items;
        for (const std::string& text : *texts) items.push_back(converter ? converter(text) : FromText<T>(text));
        return items;
    } catch (const std::exception&) {
        if (IDeserializable<T> && !converter) throw;
        LogCastError("GetAsList", key, config_->Data().Get(key), typeid(T));
        return std::nullopt;
    }
}

template <class T>
std::optional<std::map<std::string, T>> ConfigReader::GetAsDictionary(std::string_view key,
                                                                      const Converter<T>& converter) const {
    try {
        const auto texts = EntriesOf(key);
        if (!texts) return std::nullopt;
        std::map<std::string, T> entries;
        for (const auto& [name, text] : *texts) entries.emplace(name, converter ? converter(text) : FromText<T>(text));
        return entries;
    } catch (const std::exception&) {
        LogCastError("GetAsDictionary", key, key, typeid(T));
        return std::nullopt;
    }
}

} // namespace remote_configs
