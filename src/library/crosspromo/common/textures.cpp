/*
 * Turns the address of a picture into a texture, from a PNG file in the folder when one can be
 * read, else by a download. GetOrLoadTexture looks for the file named after the digest of the
 * address, and on a miss joins the running download or starts one. Download decodes on another
 * thread, writes the file, and hands the texture or null to everybody who waits. Pruning deletes
 * files whose addresses are not in the given list.
 */
#include "library/crosspromo/common/textures.h"

#include <fmt/format.h>

#include <set>

#include "engine/base/digest.h"
#include "engine/files/files.h"
#include "engine/graphics/resources/picture_files.h"
#include "engine/net/web_request.h"

namespace cross_promo {

using namespace core::logging;
using engine::graphics::Texture;
namespace fs = std::filesystem;

namespace {

// The MD5 digest written as a GUID, whose first three groups are little-endian.
std::string KeyOf(const std::string& url) {
    const std::string digest = engine::Md5(url);
    std::string key;
    // A digest that begins 00 11 22 33 44 55 66 77 gives "33221100-5544-7766-": a dash precedes
    // bytes 5, 7, 8 and 10, which open the later groups.
    for (const int byte : {3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15}) {
        if (byte == 5 || byte == 7 || byte == 8 || byte == 10) key += '-';
        key += fmt::format("{:02x}", std::uint8_t(digest[byte]));
    }
    return key;
}

struct DecodedPicture {
    std::optional<engine::graphics::Image> image;
    std::string png;
};

DecodedPicture Decode(std::string_view file) {
    DecodedPicture picture{.image = engine::graphics::ReadPicture(file, TexturesProvider::largest_side)};
    if (picture.image) {
        // The picture is encoded anew, so the cache holds the decoder's result and not the
        // server's bytes.
        const auto png = engine::graphics::WritePng(*picture.image);
        picture.png.assign(png.begin(), png.end());
    }
    return picture;
}

} // namespace

TexturesProvider::TexturesProvider(std::string_view folder, Logger logger)
    : folder_(engine::files::DataFolder() / folder), logger_(std::move(logger)) {}

fs::path TexturesProvider::FileOf(const std::string& url) const { return folder_ / (KeyOf(url) + ".png"); }

TextureTask TexturesProvider::GetOrLoadTexture(const std::string& url) {
    if (url.empty()) return nullptr;
    if (auto cached = FromCache(url)) return cached;
    // Download takes the address by value, because it goes on running after this reference may be
    // gone.
    return downloads_[url].JoinOr([&] { Download(url).Detach(); });
}

std::shared_ptr<Texture> TexturesProvider::FromCache(const std::string& url) const {
    const fs::path path = FileOf(url);
    // With an error code `exists` doesn't throw, and a path that can't be examined counts as a
    // miss.
    if (std::error_code ignored; !fs::exists(path, ignored)) return nullptr;
    const auto file = engine::files::ReadFile(path);
    if (!file) {
        IsWarn(logger_.get(), this).LogFormat("Error loading {0} from cache, error=unreadable", path.string());
        return nullptr;
    }
    auto image = engine::graphics::ReadPicture(*file, largest_side);
    return image ? std::make_shared<Texture>(std::move(*image)) : nullptr;
}

engine::Task<> TexturesProvider::Download(std::string url) {
    // A web request refuses whatever is not http or https.
    engine::net::WebRequest request({.url = url, .longest_seconds = longest_seconds, .largest_answer = largest_file});
    engine::net::Response response = co_await request;

    std::shared_ptr<Texture> texture;
    if (response.result == engine::net::Result::Success) {
        DecodedPicture picture = co_await engine::OnThread([file = std::move(response.body)] { return Decode(file); });
        if (picture.image) {
            Save(url, picture.png);
            texture = std::make_shared<Texture>(std::move(*picture.image));
        }
    }
    // Each path leads here, so that waiters get null after a failure. The entry exists because
    // GetOrLoadTexture made it before the download began; it leaves the map first, so a new call
    // for this address gets an entry of its own.
    downloads_.extract(url).mapped().Complete(texture);
    IsDebug(logger_.get(), this).LogFormat("({0}) loaded={1}", url, texture != nullptr);
}

void TexturesProvider::Save(const std::string& url, std::string_view png) const {
    const fs::path path = FileOf(url);
    std::error_code error;
    fs::create_directories(folder_, error);
    if (!error && engine::files::WriteFile(path, png) == engine::files::Result::Done)
        IsInfo(logger_.get(), this).LogFormat("Texture ({0}) success saved to {1}", url, path.string());
    else
        IsWarn(logger_.get(), this)
            .LogFormat("Texture {0} not saved, error: {1}", url, error ? error.message() : "unwritable");
}

void TexturesProvider::PruneOnce(const std::vector<std::string>& urls) {
    // The flag is set before the deletion, so a pass that fails is not repeated by later calls.
    if (!std::exchange(is_pruned_, true)) DeleteTexturesExcludingSpecified(urls);
}

void TexturesProvider::DeleteTexturesExcludingSpecified(const std::vector<std::string>& urls) try {
    if (!fs::is_directory(folder_)) return;
    std::set<std::string> keys;
    for (const std::string& url : urls)
        if (!url.empty()) keys.insert(KeyOf(url));

    // A list with no usable address removes the folder itself; Save creates it again.
    if (keys.empty()) {
        IsInfo(logger_.get(), this).Log(folder_.string() + " folder deleted with all textures");
        fs::remove_all(folder_);
        return;
    }
    for (const fs::directory_entry& file : fs::directory_iterator(folder_)) {
        // Only the name without its extension is compared, and subfolders are left alone.
        if (!file.is_regular_file() || keys.contains(file.path().stem())) continue;
        IsInfo(logger_.get(), this).Log("Old texture deleted " + file.path().string());
        fs::remove(file);
    }
} catch (const fs::filesystem_error& error) {
    IsException(logger_.get(), this).Log(error);
}

} // namespace cross_promo
