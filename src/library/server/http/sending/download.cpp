/*
 * Turns the parameters of a request into an engine request, and what came back into content.
 * `CreateEngineRequest` sends files and bundles to disk through `save_to` and leaves other answers
 * in memory; `TakeContent` then makes a texture, a bundle, a file or plain bytes of them.
 * `TakeKeptBundle` answers with a bundle that is already on the device. All three rely on
 * `BundleFile` to give the same path for the same parameters, or a downloaded bundle would not be
 * found again.
 */
#include "library/server/http/sending/download.h"

#include <zlib.h>

#include "engine/base/text.h"
#include "engine/files/files.h"
#include "engine/graphics/resources/picture_files.h"
#include "library/core/io/hash_utils.h"

namespace server::http {

namespace net = engine::net;
using std::filesystem::path;

constexpr std::uint64_t largest_file = 512 << 20;
// In bytes after unpacking, for an answer that is kept in memory and read on the main thread. The longest real one is a
// profile, with 140 kB for a thousand levels.
constexpr std::uint64_t largest_text = 1 << 20;
constexpr int largest_picture_side = 8192;

// --- bundles stay on the device, under a name that is made of what tells them apart ---

static path BundleFile(const HttpRequestParameters& parameters) {
    const Fields& data = parameters.AdditionalData;
    const std::string hash = data.Get(transport_keys::bundle_hash);
    // Beside the cache name, the hash tells bundles apart where there is one; else the address in
    // `Data` and the version do, so version 4 does not overwrite version 3. Another `bundle_url`
    // does not change the name.
    const std::string identity =
        hash.empty() ? parameters.Data.Url + " " + data.Get(transport_keys::bundle_version, "0") : hash;
    return engine::files::DataFolder() / "DownloadedBundles" /
           core::io::HashUtils::GenerateGuid(data.Get(transport_keys::bundle_cache_name) + " " + identity);
}

static std::string FileUrl(const std::string& address) {
    std::string_view rest = address;
    if (rest.starts_with("file:"))
        rest.remove_prefix(5);
    else if (!rest.starts_with('/'))
        return address;
    while (rest.starts_with('/')) rest.remove_prefix(1);
    return "file:///" + std::string(rest);
}

static void AskForBundle(const HttpRequestParameters& parameters, net::Request& request) {
    request.url = parameters.AdditionalData.Get(transport_keys::bundle_url, request.url);
    if (parameters.IsLocalFile() && !parameters.IsArchivedFile()) request.url = FileUrl(request.url);
    request.save_to = BundleFile(parameters);
}

static bool HasCheckSum(const path& file, const std::string& wanted) {
    const unsigned long sum = std::strtoul(wanted.c_str(), nullptr, 10);
    // An empty text, or one that is no number, also gives 0, which stands for no check sum to
    // compare.
    if (sum == 0) return true;
    // A file that cannot be read counts as empty, whose sum is 0 and so differs from `sum`, which
    // is not 0 here.
    const std::string bytes = engine::files::ReadFile(file).value_or("");
    return crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), uInt(bytes.size())) == sum;
}

static std::optional<ResponseData> TakeBundle(const HttpRequestParameters& parameters, engine::assets::Assets* assets) {
    const path file = BundleFile(parameters);
    if (HasCheckSum(file, parameters.AdditionalData.Get(transport_keys::bundle_crc))) {
        // Only the file is wanted, so it is not opened; the empty content still counts as success,
        // unlike nullopt.
        if (parameters.IsPreloadOnly()) return ResponseData();
        if (const auto bundle = assets ? assets->Open(file) : nullptr) return ResponseData("", bundle);
    }
    // A file that failed is removed, or `TakeKeptBundle` would find the same one at the next
    // request.
    std::error_code ignored;
    std::filesystem::remove(file, ignored);
    return std::nullopt;
}

std::optional<ResponseData> TakeKeptBundle(const HttpRequestParameters& parameters, engine::assets::Assets* assets) {
    if (parameters.GetContentType() != ContentType::AssetBundle) return std::nullopt;
    const Fields& data = parameters.AdditionalData;
    // Without a hash or a version the name cannot tell a newer bundle from an older one, so the
    // file is not used again.
    const bool is_named = !data.Get(transport_keys::bundle_hash).empty() || data.Find(transport_keys::bundle_version);
    std::error_code ignored;
    if (!is_named || !std::filesystem::exists(BundleFile(parameters), ignored)) return std::nullopt;
    return TakeBundle(parameters, assets);
}

static std::optional<ResponseData> TakeTexture(std::string bytes) {
    auto image = engine::graphics::ReadPicture(bytes, largest_picture_side);
    if (!image) return std::nullopt;
    return ResponseData(std::move(bytes), std::make_shared<engine::graphics::Texture>(std::move(*image)));
}

// --- any request ---

static void AddBody(const HttpBodyData& body, net::Request& request) {
    std::string bytes = body.AsString();
    // This only logs: the request goes on without these bytes.
    if (bytes.empty() && body.kind == HttpBodyData::Kind::FilePath)
        core::logging::StaticLogger::Log(core::logging::TypeLog::Exception, "CreateEngineRequest", {},
                                         "Fail read file(" + body.Data + ")");
    if (request.method != "GET")
        request.body = std::move(bytes);
    else if (!bytes.empty())
        request.url += "?" + bytes;
}

net::Request CreateEngineRequest(const HttpRequestParameters& parameters) {
    net::Request request{.url = parameters.Data.Url,
                         .method = parameters.Data.Method,
                         .longest_seconds = std::floor(parameters.TimeoutInfo().TimeoutNative),
                         .largest_answer = largest_text,
                         .may_be_local_file = parameters.IsLocalFile()};
    const ContentType content = parameters.GetContentType();
    if (content == ContentType::File) request.save_to = parameters.FilePath();
    if (content == ContentType::AssetBundle) AskForBundle(parameters, request);
    if (!request.save_to.empty()) {
        request.largest_answer = largest_file;
        std::error_code told_by_the_download;
        std::filesystem::create_directories(request.save_to.parent_path(), told_by_the_download);
    }
    // Has to follow `AskForBundle`, which may replace the url that the fields of a GET are added
    // to.
    AddBody(parameters.Data.Body, request);
    for (const auto& [name, value] : parameters.Data.Headers)
        if (!value.empty()) request.headers.emplace_back(engine::Lowered(name), value);
    return request;
}

ResponseData TakeContent(const HttpRequestParameters& parameters, net::Response& response,
                         engine::assets::Assets* assets) {
    const ContentType content = parameters.GetContentType();
    // A File request without a path is not saved, and its body is returned from memory like a
    // text.
    const bool is_saved = content == ContentType::File && !parameters.FilePath().empty();
    if (content == ContentType::None) return {};
    // These bytes are returned whatever the result and the code are, so the words of a refusal can
    // still be read.
    if (content != ContentType::Texture && content != ContentType::AssetBundle && !is_saved)
        return ResponseData(std::move(response.body));

    if (response.result != net::Result::Success || response.code != 200) return {};
    if (is_saved) return ResponseData::OfFile(parameters.FilePath());
    const auto made =
        content == ContentType::Texture ? TakeTexture(std::move(response.body)) : TakeBundle(parameters, assets);
    if (made) return *made;
    // The failure is told by changing `response`, so its result has to be read after this call.
    response.result = net::Result::DataProcessingError;
    response.error = "What came is not the " + engine::ToText(content) + " that was asked for";
    return {};
}

} // namespace server::http
