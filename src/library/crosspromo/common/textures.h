// Pictures whose addresses come from the backend: downloaded once, and then kept as PNG files in a folder.
#pragma once

#include <filesystem>
#include <map>

#include "library/crosspromo/common/state.h"

namespace engine::graphics {
class Texture;
}

namespace cross_promo {

// Null for a picture that is not to be had.
using TextureTask = engine::Task<std::shared_ptr<engine::graphics::Texture>>;

// Lives as long as the application.
class TexturesProvider {
public:
    // What a server can make the game take in.
    static constexpr int longest_seconds = 10, largest_file = 8 << 20, largest_side = 2048;

    // The folder lies in the data folder.
    TexturesProvider(std::string_view folder, Logger logger);

    // A cached picture is there at once. A damaged one is downloaded anew, and so is one that failed the last time.
    TextureTask GetOrLoadTexture(const std::string& url);
    void DeleteTexturesExcludingSpecified(const std::vector<std::string>& urls);
    // The same, but only the first time: after a feature's first good load.
    void PruneOnce(const std::vector<std::string>& urls);

    // Nothing of the address but its digest reaches the path.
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
