// The content as it was built, for tests and benchmarks that open its templates.
#pragma once

#include "engine/assets/assets.h"
#include "engine/scene/world.h"
#include "game/composition/composition.h"

namespace window_layer {

// Opens every file of the bundle folder once and keeps the bundles open, so each Find only
// searches what is already in memory.
struct BuiltContent {
    explicit BuiltContent(const std::filesystem::path& folder) : assets(folder) {
        composition::RegisterTypes();
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            bundles.push_back(assets.Open(file.path()));
    }
    // The first bundle that knows the path wins. A path that no bundle knows throws, but an asset
    // of another type gives a null pointer, because the cast fails quietly.
    std::shared_ptr<engine::scene::Template> Find(const std::string& path) {
        for (const auto& bundle : bundles)
            if (const std::string guid = bundle->GuidByPath(path); !guid.empty())
                return std::dynamic_pointer_cast<engine::scene::Template>(bundle->Load(guid));
        throw engine::KeyError("there is no template " + path);
    }

    // Declared before the bundles, so it is destroyed after them.
    engine::assets::Assets assets;
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
};

} // namespace window_layer
