#include "library/server/http/messages/request_data.h"

#include "engine/base/text.h"
#include "engine/files/files.h"
#include "library/core/io/hash_utils.h"
#include "library/server/http/messages/secrets.h"

namespace server::http {

using core::io::HashUtils;
using core::logging::TypeLog;

void Fields::Set(std::string name, std::string value) {
    const auto present = std::ranges::find(fields_, name, &Field::first);
    if (present == fields_.end())
        fields_.emplace_back(std::move(name), std::move(value));
    else
        present->second = std::move(value);
}

const std::string* Fields::Find(std::string_view name) const {
    const auto found = std::ranges::find(fields_, name, &Field::first);
    return found == fields_.end() ? nullptr : &found->second;
}

const std::string* Fields::FindIgnoringCase(std::string_view name) const {
    for (const auto& [own_name, value] : fields_)
        if (engine::EqualIgnoringCase(own_name, name)) return &value;
    return nullptr;
}

std::string Fields::Get(std::string_view name, std::string_view missing) const {
    const std::string* value = Find(name);
    return value ? *value : std::string(missing);
}

std::string_view HttpBodyData::Type() const {
    constexpr std::string_view names[] = {"http_body_empty", "http_body_string", "http_body_byte_array",
                                          "http_body_file_path"};
    return names[int(kind)];
}

std::string HttpBodyData::AsString() const {
    return kind == Kind::FilePath ? engine::files::ReadFile(Data).value_or("") : Data;
}

std::string HttpBodyData::Hash() const { return HashUtils::GenerateGuid(AsString()); }

void HttpRequestData::GetLog(TypeLog level, std::string& text) const {
    if (level == TypeLog::None) return;
    core::logging::LogBuilder log(text);
    log.AddNewLine().AppendConcreteWithBrackets("HttpRequestData").AddNewLine();
    log.AddNode("Url", Masked(Url)).AddNewLine().AddNode("Method", Method).AddNewLine();
    if (level == TypeLog::Info) return;
    text += "Headers:\n";
    for (const auto& [name, value] : Headers) log.AddNode(name, MaskedField(name, value)).AddNewLine();
    text += "Body:\n";
    log.AddNode("Type", Body.Type()).AddNewLine();
    text += Masked(Body.Data);
}

std::string HttpRequestData::ToString() const {
    return core::logging::LogStringFactory::CreateString(TypeLog::All, *this);
}

ContentType HttpRequestParameters::GetContentType() const {
    const std::string* name = AdditionalData.Find(transport_keys::content_type);
    return name ? engine::ParseEnum<ContentType>(*name).value_or(ContentType::Default) : ContentType::Default;
}

std::string HttpRequestParameters::GetDataHash() const {
    const std::string hash = Data.Body.Hash();
    return hash.empty() ? HashUtils::GenerateGuid(Data.Url) : hash;
}

bool HttpRequestParameters::Flag(std::string_view key, std::string_view missing) const {
    return engine::EqualIgnoringCase(AdditionalData.Get(key, missing), "true");
}

} // namespace server::http
