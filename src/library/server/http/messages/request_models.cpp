#include "library/server/http/messages/request_models.h"

namespace server::http {

void EmptyRequestModel::ApplyTo(RequestHttpDataBuilder& builder) {
    builder.SetProtocol(protocol_).SetMethod(method_).AddRequestHeader("content-type", content_type_);
}

void LegacyRequestModel::ApplyTo(RequestHttpDataBuilder& builder) {
    EmptyRequestModel::ApplyTo(builder);
    for (const auto& [name, value] : parameters_.GetDictionary(core::modules::CacheParametersTemplate::Which::All))
        builder.AddRequestParameter(name, core::logging::PlainText(value));
}

// The transport treats all addresses of a model alike.
static void Mark(Fields& parameters, const char* key, const std::vector<UrlInfo>& urls, bool UrlInfo::* flag,
                 const std::string& flag_name) {
    if (std::ranges::none_of(urls, flag)) return;
    parameters.Set(key, "true");
    if (!std::ranges::all_of(urls, flag))
        engine::LogWarning("http.FileRequestModel", "ContentModel have urls with diff 'UrlInfo'.'" + flag_name +
                                                        "' states, now not work yet. Set all 'false' or 'true'");
}

FileRequestModel::FileRequestModel(const std::vector<UrlInfo>& urls, std::string save_path,
                                   Fields additional_parameters, Fields headers, std::string method)
    : HttpContentModel{.ContentType = http::ContentType::File,
                       .FileSavePath = std::move(save_path),
                       .RequestMethod = method.empty() ? "GET" : std::move(method),
                       .AdditionalParameters = std::move(additional_parameters),
                       .Headers = std::move(headers)} {
    for (const UrlInfo& info : urls) Urls.push_back(info.url);
    Mark(AdditionalParameters, transport_keys::is_local_file, urls, &UrlInfo::is_local_file, "is_local_file");
    Mark(AdditionalParameters, transport_keys::is_archived_file, urls, &UrlInfo::is_archived_file, "is_archived_file");
}

std::vector<UrlInfo> FileRequestModel::ConvertUrls(const std::vector<std::string>& urls) {
    std::vector<UrlInfo> converted;
    for (const std::string& url : urls) converted.push_back({url});
    return converted;
}

AssetBundleRequestModel::AssetBundleRequestModel(const std::vector<UrlInfo>& urls, std::uint32_t crc, std::string hash,
                                                 Purpose purpose, Fields additional_parameters, Fields headers)
    : FileRequestModel(urls, {}, std::move(additional_parameters), std::move(headers)) {
    ContentType = http::ContentType::AssetBundle;
    const Fields own{{transport_keys::bundle_crc, std::to_string(crc)},
                     {transport_keys::bundle_hash, std::move(hash)},
                     {"Content-Type", "application/octet-stream"},
                     {transport_keys::bundle_preload_only, purpose == Purpose::Preload ? "True" : "False"}};
    for (const auto& [key, value] : own) {
        if (AdditionalParameters.Find(key)) throw engine::KeyError("the parameter " + key + " is there already");
        AdditionalParameters.Set(key, value);
    }
}

} // namespace server::http
