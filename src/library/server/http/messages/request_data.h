// What a request sends, and what the transport must know besides.
#pragma once

#include <filesystem>

#include "library/core/logging/logging.h"

namespace server::http {

// Texts by name, in the order in which they were added: headers, form parameters, settings of the transport.
class Fields {
public:
    using Field = std::pair<std::string, std::string>;

    Fields() = default;
    Fields(std::initializer_list<Field> fields) : fields_(fields) {}
    explicit Fields(std::vector<Field> fields) : fields_(std::move(fields)) {}

    // A field that is there already keeps its place and gets the new value.
    void Set(std::string name, std::string value);
    const std::string* Find(std::string_view name) const;
    const std::string* FindIgnoringCase(std::string_view name) const;
    std::string Get(std::string_view name, std::string_view missing = "") const;

    std::size_t size() const { return fields_.size(); }
    bool empty() const { return fields_.empty(); }
    auto begin() const { return fields_.begin(); }
    auto end() const { return fields_.end(); }
    bool operator==(const Fields&) const = default;

private:
    std::vector<Field> fields_;
};

constexpr const char* json_content = "application/json";
constexpr const char* form_content = "application/x-www-form-urlencoded";

struct HttpBodyData {
    enum class Kind { Empty, Text, Bytes, FilePath };
    Kind kind = Kind::Empty;
    // The body itself, or the path of the file that holds it.
    std::string Data;

    bool IsEmpty() const { return kind == Kind::Empty; }
    // As logs name the kind: "http_body_string".
    std::string_view Type() const;
    // Empty for a file that can't be read.
    std::string AsString() const;
    // The SHA-256 of the bytes; empty when there are none.
    std::string Hash() const;
};

struct HttpRequestData final : core::logging::ILogNode {
    std::string Url;
    std::string Method = "GET";
    // The body of a GET request is sent as the query of its address.
    HttpBodyData Body;
    Fields Headers;

    // Without the values of secrets.
    void GetLog(core::logging::TypeLog level, std::string& text) const override;
    std::string ToString() const;
};

NAMED_ENUM(CacheLevel, std::int32_t, BypassCache, NoCacheNoStore, CacheOnly, CacheIfAvailable)

// Only the level has an effect: nothing in the cache expires.
struct CachePolicy {
    CacheLevel level = CacheLevel::BypassCache;
    int max_age = 0;
    std::string version;
};

// In seconds. A manual or native time-out of 0 is none, and a period of 0 switches that of the progress off.
struct RequestTimeoutInfo {
    float PeriodCheckTimeoutProgress = 1;
    float TimeoutProgress = 7, TimeoutManual = 30, TimeoutNative = 30;
};

// The kind of content that a download is turned into.
NAMED_ENUM(ContentType, std::int32_t, Default, Texture, File, AssetBundle, None)

// The keys of `AdditionalData`.
namespace transport_keys {
constexpr const char* content_type = "uwr_download_handler_type";
constexpr const char* file_path = "uwr_download_handler_file_path";
constexpr const char* texture_readable = "uwr_download_handler_texture_readable";
constexpr const char* is_local_file = "uwr_is_local_file";
constexpr const char* is_archived_file = "uwr_is_archived_file";
constexpr const char* bundle_url = "uwr_asset_bundle_url";
constexpr const char* bundle_crc = "uwr_asset_bundle_crc";
constexpr const char* bundle_hash = "uwr_asset_bundle_hash";
constexpr const char* bundle_version = "uwr_asset_bundle_version";
constexpr const char* bundle_cache_name = "uwr_asset_bundle_cache_name";
constexpr const char* bundle_preload_only = "uwr_asset_bundle_preload_only";
} // namespace transport_keys

struct HttpRequestParameters {
    using TimeoutSource = std::function<RequestTimeoutInfo(const HttpRequestParameters&)>;

    // The kind of request: it names log lines and chooses the time-outs.
    std::string Type;
    HttpRequestData Data;
    CachePolicy Cache;
    Fields AdditionalData;
    TimeoutSource timeout_source;

    // Not constant: time-outs follow the quality of the connection.
    RequestTimeoutInfo TimeoutInfo() const { return timeout_source ? timeout_source(*this) : RequestTimeoutInfo(); }
    ContentType GetContentType() const;
    std::string FilePath() const { return AdditionalData.Get(transport_keys::file_path); }
    bool IsReadableTexture() const { return Flag(transport_keys::texture_readable, "true"); }
    bool IsLocalFile() const { return Flag(transport_keys::is_local_file); }
    bool IsArchivedFile() const { return Flag(transport_keys::is_archived_file); }
    bool IsPreloadOnly() const { return Flag(transport_keys::bundle_preload_only); }
    // The key of the request in the cache: the hash of its body, or of its address when there is no body.
    std::string GetDataHash() const;

private:
    bool Flag(std::string_view key, std::string_view missing = "false") const;
};

} // namespace server::http
