#include "library/remote_configs/configs/config_data.h"

#include "engine/assets/assets.h"
#include "library/core/io/common_io.h"
#include "library/core/io/system_io.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

using core::logging::TypeLog;
using core::serialize::JsonConverter;

std::shared_ptr<Dictionary> IConfig::ContentAsCollections() const {
    const Value content = Content();
    return content.IsDictionary() ? content.SharedEntries() : std::make_shared<Dictionary>();
}

List IConfig::ContentAsCollection() const {
    const Value content = Content();
    return content.IsList() ? content.As<List>() : List();
}

std::vector<std::string> IConfig::Keys() const {
    std::vector<std::string> keys;
    for (const auto entries = ContentAsCollections(); const auto& [key, value] : *entries) keys.push_back(key);
    return keys;
}

List IConfig::Values() const {
    List values = ContentAsCollection();
    for (const auto entries = ContentAsCollections(); const auto& [key, value] : *entries) values.push_back(value);
    return values;
}

// --- one copy ---

ConfigDataProvider::Pointer ConfigDataProvider::FromText(std::string json) {
    const auto data = std::make_shared<ConfigDataProvider>();
    data->text_ = std::move(json);
    return data;
}

ConfigDataProvider::Pointer ConfigDataProvider::FromObject(Value content) {
    const auto data = std::make_shared<ConfigDataProvider>();
    data->content_ = std::move(content);
    return data;
}

ConfigDataProvider::Pointer ConfigDataProvider::FromText(std::function<std::string()> json) {
    const auto data = std::make_shared<ConfigDataProvider>();
    data->make_text_ = std::move(json);
    return data;
}

ConfigDataProvider::Pointer ConfigDataProvider::FromObject(std::function<Value()> content) {
    const auto data = std::make_shared<ConfigDataProvider>();
    data->make_content_ = std::move(content);
    return data;
}

ConfigDataProvider::Pointer ConfigDataProvider::FromJsonFile(std::filesystem::path path) {
    const auto data =
        FromText([path] { return core::io::SystemIO().ReadAllText(path, core::io::Encoding::Utf8).value_or(""); });
    data->file_ = std::move(path);
    return data;
}

ConfigDataProvider::Pointer ConfigDataProvider::FromJsonResources(engine::assets::Assets& assets, std::string path) {
    return FromText([&assets, path = std::move(path)]() -> std::string {
        try {
            const auto resource = path.empty() ? nullptr : assets.Resource<engine::assets::TextAsset>(path);
            return resource ? resource->text : "";
        } catch (...) {
            LogAt(TypeLog::Exception, "InnerGetData").Log(std::current_exception());
            return "";
        }
    });
}

void ConfigDataProvider::CallSource() const {
    if (make_text_) text_ = std::exchange(make_text_, nullptr)();
    if (make_content_) content_ = std::exchange(make_content_, nullptr)();
}

bool ConfigDataProvider::IsExist() const {
    if (!file_.empty()) return core::io::CommonIO::IsFileExists(file_);
    CallSource();
    return !text_.empty() || !content_.IsNull();
}

std::string ConfigDataProvider::AsString() const {
    CallSource();
    if (text_.empty()) text_ = core::serialize::ConverterProvider::Create<Value, std::string>().Convert(content_);
    return text_;
}

Value ConfigDataProvider::Content() const {
    CallSource();
    if (content_.IsNull()) content_ = JsonConverter::FromJson(text_);
    return content_;
}

const Value* ConfigDataProvider::Find(std::string_view key) const {
    return Content().IsDictionary() ? content_.As<Dictionary>().Find(key) : nullptr;
}

// --- two copies ---

// Merges two contents, neither of which is null.
static Value Merged(const Value& local, const Value& external, MergeType rule) {
    const bool is_union = rule == MergeType::Union;
    if (local.IsList() && external.IsList()) return external;
    if (!local.IsDictionary() || !external.IsDictionary()) {
        LogAt(TypeLog::Warning)
            .LogFormat(local.Kind() != external.Kind()
                           ? "Local({0}) External({1}) have different types, used {2}"
                           : "Local({0}) and/or External({1}) have Undefined type, used {2}",
                       NameOf(local.Kind()), NameOf(external.Kind()), is_union ? "External" : "Local");
        return is_union ? external : local;
    }
    Dictionary merged = is_union ? external.As<Dictionary>() : Dictionary();
    for (const auto& [key, value] : local.As<Dictionary>()) {
        const Value* const newer = external.As<Dictionary>().Find(key);
        merged[key] = newer ? *newer : value;
    }
    return merged;
}

Value HybridConfigData::Content() const {
    const auto content_of = [](const auto& copy) { return copy ? copy->Content() : Value(); };
    if (rule_ == MergeType::OnlyLocal) return content_of(local_).IsDictionary() ? local_->Content() : Value();
    const Value external = content_of(external_);
    if (rule_ == MergeType::Default && !external.IsNull()) return external;
    const Value local = content_of(local_);
    if (local.IsNull()) return rule_ == MergeType::Override ? Value(Dictionary()) : external;
    return external.IsNull() ? local : Merged(local, external, rule_);
}

std::string HybridConfigData::MergedText() const {
    const auto text_of = [](const auto& copy) { return copy ? copy->AsString() : ""; };
    if (rule_ == MergeType::OnlyLocal) return text_of(local_);
    if (rule_ == MergeType::Override && !local_) return "";
    if (rule_ == MergeType::Default || (rule_ == MergeType::Union && !(local_ && external_))) {
        const std::string external = text_of(external_);
        return external.empty() ? text_of(local_) : external;
    }
    const Value content = Content();
    return JsonConverter::ToJson(content, "", [&](const core::serialize::ConvertException& failure) {
        LogAt(TypeLog::Exception, "GetData").LogFormat("({0}) json serialization error: {1}", content, failure);
    });
}

std::string HybridConfigData::AsString() const {
    if (text_.empty()) text_ = MergedText();
    return text_;
}

const Value* HybridConfigData::Find(std::string_view key) const {
    const auto find_in = [key](const auto& copy) { return copy ? copy->Find(key) : nullptr; };
    if (rule_ == MergeType::Default) return find_in(external_ ? external_ : local_);
    const Value* const local = find_in(local_);
    if (rule_ == MergeType::OnlyLocal || (rule_ == MergeType::Override && !local)) return local;
    const Value* const external = find_in(external_);
    return external ? external : local;
}

} // namespace remote_configs
