// Pictures whose addresses come from the backend: downloaded once, and then kept as PNG files in a folder.
#pragma once

#include <filesystem>
#include <map>

#include "library/crosspromo/common/state.h"

namespace engine::graphics {
class Texture;
}

namespace cross_promo {

// The result is null when the picture can't be loaded.
using TextureTask = engine::Task<std::shared_ptr<engine::graphics::Texture>>;

// Must live as long as the application, because a download can't be stopped.
class TexturesProvider {
public:
    // The limits for a picture: the seconds of its download, the bytes of its file, and the pixels of a side.
    static constexpr int longest_seconds = 10, largest_file = 8 << 20, largest_side = 2048;

    // `folder` is the name of a folder in the game's data folder.
    TexturesProvider(std::string_view folder, Logger logger);

    // A picture from the cache is there at once. It is downloaded again when its file is damaged or its last download
    // failed.
    TextureTask GetOrLoadTexture(const std::string& url);
    void DeleteTexturesExcludingSpecified(const std::vector<std::string>& urls);
    // Calls `DeleteTexturesExcludingSpecified`, but only the first time. To be called after each successful load of a
    // feature.
    void PruneOnce(const std::vector<std::string>& urls);

    // The file of a picture in the cache. Its name is the digest of the address, so that a server can't choose a path.
    std::filesystem::path FileOf(const std::string& url) const;

private:
    std::shared_ptr<engine::graphics::Texture> FromCache(const std::string& url) const;
    engine::Task<> Download(std::string url);
    void Save(const std::string& url, std::string_view png) const;

    const std::filesystem::path folder_;
    Logger logger_;
    std::map<std::string, Pending<std::shared_ptr<engine::graphics::Texture>>> downloads_;
    bool is_pruned_ = false;
};

} // namespace cross_promo
