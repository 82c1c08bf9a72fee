/*
 * Holds the parts of the reader that don't depend on the wanted type: they bring stored values
 * into text form, which the templates in the header then convert. ItemsOf and EntriesOf accept
 * real containers as well as texts that spell one, so a converter gets strings in either case. Has
 * guards both against a missing config.
 */
#include "library/remote_configs/readers/config_reader.h"

#include "library/remote_configs/parameters.h"

namespace remote_configs {

using core::logging::TypeLog;

static constexpr const char* log_tag = "ConfigExtensions";

static void LogWrongKind(const char* reader, const char* wanted, std::string_view key, const ConfigProvider& config) {
    // A key without a value is passed over silently; only a stored value of another kind is
    // logged.
    if (const Value stored = config.Data().Get(key); !stored.IsNull())
        LogAt(TypeLog::Debug, reader, log_tag)
            .LogFormat("Can't get {0} as {1}, stored in config {2}, value is {3}", key, wanted, config.Name(),
                       NameOf(stored.Kind()));
}

std::string ConfigReader::SerializedFormOf(const Value& value) {
    // Text goes out without JSON quotes: the text abc stays abc, while a number or a list is
    // written as JSON.
    return value.IsText() ? value.As<std::string>() : core::serialize::JsonConverter::ToJson(value);
}

bool ConfigReader::Has(const char* reader, std::string_view key, const Value& missing) const {
    if (!config_)
        LogAt(TypeLog::Error, reader, log_tag)
            .LogFormat("Config is null, return default value=({0}) for key=({1})", missing, key);
    return config_ != nullptr;
}

void ConfigReader::LogCastError(const char* reader, std::string_view key, const Value& shown,
                                const std::type_info& wanted) {
    LogAt(TypeLog::Exception, reader, log_tag)
        .LogFormat("Cast error from {0}:({1}) to ({2}): {3}", key, SerializedFormOf(shown), engine::NameOf(wanted),
                   std::current_exception());
}

std::optional<std::vector<std::string>> ConfigReader::ItemsOf(std::string_view key) const {
    if (!Has("GetAsList", key)) return std::nullopt;
    const Value stored = config_->Data().Get(key);
    // Text never leads to nullopt here: abc becomes a list of one item, and an empty text an empty
    // list.
    if (stored.IsText()) return DeserializeHelper::ParseAsList<std::string>(stored.As<std::string>(), std::identity());
    if (!stored.IsList()) {
        LogWrongKind("GetAsList", "list", key, *config_);
        return std::nullopt;
    }
    std::vector<std::string> items;
    for (const Value& item : stored.As<List>()) items.push_back(SerializedFormOf(item));
    return items;
}

std::optional<std::map<std::string, std::string>> ConfigReader::EntriesOf(std::string_view key) const {
    if (!Has("GetAsDictionary", key)) return std::nullopt;
    const Value stored = config_->Data().Get(key);
    // The parser throws FormatError for an empty key; GetAsDictionary calls this method inside its
    // try block.
    if (stored.IsText())
        return DeserializeHelper::ParseAsDictionary<std::string>(stored.As<std::string>(), std::identity());
    if (!stored.IsDictionary()) {
        LogWrongKind("GetAsDictionary", "dictionary", key, *config_);
        return std::nullopt;
    }
    std::map<std::string, std::string> entries;
    for (const auto& [name, value] : stored.As<Dictionary>()) entries[name] = SerializedFormOf(value);
    return entries;
}

std::optional<RemoteConfigInfo> ConfigReader::GetRemoteInfo() const {
    if (!config_) {
        LogAt(TypeLog::Debug, log_tag).Log("(GetRemoteInfo): Config is null");
        return std::nullopt;
    }
    // A label wins: when there is one, the tests are not looked at. A label that is not text still
    // counts, as an empty string.
    if (const Value label = config_->Info().GetInfo(ConfigInfo::label_key); !label.IsNull())
        return RemoteConfigInfo{label.IsText() ? label.As<std::string>() : ""};
    const Value tests = config_->Info().GetInfo(ConfigInfo::ab_tests_key);
    if (tests.IsNull()) return std::nullopt;
    return RemoteConfigInfo{.affected_tests = engine::FromValue<std::vector<AbTestModel>>(tests)};
}

} // namespace remote_configs
