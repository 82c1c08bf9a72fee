// A request model knows what one kind of request looks like. A content model says what to download, and from where.
#pragma once

#include "library/core/modules/parameters.h"
#include "library/server/http/messages/data_builder.h"

namespace server::http {

class IHttpRequestModel {
public:
    virtual ~IHttpRequestModel() = default;
    virtual std::string Type() const = 0;
    virtual void ApplyTo(RequestHttpDataBuilder& builder) = 0;
    // Whether the request must be built anew before it is repeated.
    virtual bool IsChanged() { return false; }
};

// A path without parameters.
class EmptyRequestModel : public IHttpRequestModel {
public:
    EmptyRequestModel(std::string protocol, std::string content_type, std::string method)
        : protocol_(std::move(protocol)), content_type_(std::move(content_type)), method_(std::move(method)) {}

    std::string Type() const override { return protocol_; }
    void ApplyTo(RequestHttpDataBuilder& builder) override;

private:
    std::string protocol_, content_type_, method_;
};

// A path with parameters, which are sent as texts and read whenever the request is built.
class LegacyRequestModel : public EmptyRequestModel {
public:
    LegacyRequestModel(std::string protocol, core::modules::CacheParametersTemplate parameters,
                       std::string content_type, std::string method)
        : EmptyRequestModel(std::move(protocol), std::move(content_type), std::move(method)),
          parameters_(std::move(parameters)) {}

    void ApplyTo(RequestHttpDataBuilder& builder) override;
    bool IsChanged() override { return parameters_.IsDirty(); }

private:
    core::modules::CacheParametersTemplate parameters_;
};

// --- downloads ---

struct HttpContentModel {
    // Addresses of the same file on several servers.
    std::vector<std::string> Urls;
    http::ContentType ContentType = http::ContentType::Default;
    std::string FileSavePath;
    std::string RequestMethod = "GET";
    Fields AdditionalParameters, Headers;
};

struct UrlInfo {
    std::string url;
    bool is_local_file = false, is_archived_file = false;

    static void Describe(auto& type) {
        type.Field("url", &UrlInfo::url);
        type.Field("is_local_file", &UrlInfo::is_local_file);
        type.Field("is_archived_file", &UrlInfo::is_archived_file);
    }
};

// Without a path to save it to, the file stays in memory. One local or archived address marks them all.
struct FileRequestModel : HttpContentModel {
    explicit FileRequestModel(const std::vector<UrlInfo>& urls, std::string save_path = {},
                              Fields additional_parameters = {}, Fields headers = {}, std::string method = {});
    explicit FileRequestModel(std::string url, std::string save_path = {})
        : FileRequestModel(std::vector<UrlInfo>{{std::move(url)}}, std::move(save_path)) {}

    static std::vector<UrlInfo> ConvertUrls(const std::vector<std::string>& urls);
};

struct AssetBundleRequestModel : FileRequestModel {
    enum class Purpose { Load, Preload };
    // A check sum of 0 is not checked. Throws `KeyError` when the additional parameters hold one of the model's own.
    AssetBundleRequestModel(const std::vector<UrlInfo>& urls, std::uint32_t crc, std::string hash, Purpose purpose,
                            Fields additional_parameters = {}, Fields headers = {});
};

} // namespace server::http
