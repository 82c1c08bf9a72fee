// The game's own content, as it was built.
#include <gmock/gmock.h>

#include <fstream>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "game/composition/composition.h"
#include "library/shader_effects/shared/shaders.h"

namespace {

using namespace engine;

// Loading alone is enough for most kinds of asset, but a template must also be copied into a world
// and survive one step there. Anything logged on the way counts as a failure.
TEST(GameContent, EveryAssetOpens) {
    composition::RegisterTypes();
    assets::Assets assets(CONTENT_FOLDER);
    const LogCapture log;
    const auto shaders = assets.Resource<shader_effects::ShaderCollection>("Configs/Effects/Shaders");
    std::vector<std::shared_ptr<assets::Bundle>> bundles;
    // Both folders are opened in full before the first asset is loaded, and the vector holds the
    // bundles until the test ends. Files ending in .json are passed over.
    for (const char* folder : {"BundleResources/bundles", "external"})
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / folder))
            if (file.path().extension() != ".json") bundles.push_back(assets.Open(file.path()));
    for (const auto& bundle : bundles) {
        ASSERT_TRUE(bundle);
        for (const auto& guid : bundle->AssetGuids()) {
            const auto asset = bundle->Load(guid);
            ASSERT_TRUE(asset) << guid << " of " << bundle->Name();
            if (const auto pattern = std::dynamic_pointer_cast<scene::Template>(asset)) {
                // A fresh world for each template keeps what one leaves behind from touching the
                // next; the shaders go in before the copy.
                scene::World world;
                world.Part<shader_effects::Shaders>().Add(*shaders);
                EXPECT_TRUE(world.Copy(*pattern)) << asset->name;
                world.Step(1.f / 64);
            }
            for (const auto& line : log.Lines())
                ADD_FAILURE() << asset->name << ": " << line.sender << ": " << line.text;
        }
    }
}

} // namespace
