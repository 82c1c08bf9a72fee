// The game's own content, from its packaged bundles to the first screen.
#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "game/game_foundation/commands/async_processor.h"
#include "game/game_foundation/commands/commands_executor.h"
#include "game/packs/api/commands.h"
#include "game/packs/api/controller.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "tests/game/played_game.h"

namespace packs {
namespace {

using bundles::references::ObjectReference;

// Each test plays a game of its own, so packs and templates loaded in one are not there in the
// next.
class StartTest : public testing::Test {
protected:
    template <class T>
    T& Get() {
        return play.Get<T>();
    }
    // Runs the command, and answers with "completed" or "failed".
    std::string Execute(game_foundation::commands::ICommand&& command) {
        std::string end;
        // Both subscriptions are made before Execute, because a command may end within that call.
        // They live until the return, so the handlers never outlast the text they write to.
        const auto completed = command.Completed.Subscribe([&] { end = "completed"; });
        const auto failed = command.Failed.Subscribe([&] { end = "failed"; });
        command.Execute();
        // If the wait ends without either event, the answer stays empty and matches neither word,
        // so the test fails.
        play.RunUntil([&] { return !end.empty(); });
        return end;
    }
    PlayedGame play;
};

TEST_F(StartTest, AllContentArrivesThroughReferences) {
    auto& library = *Get<loading::BundleResourcesController>().GetModule();
    auto& assets = Get<engine::assets::Assets>();
    // The ids come from the packaged files themselves, so a new bundle is tested without a change
    // here. The library only helps to name the bundle in the message.
    for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources" / "bundles"))
        for (const std::string& guid : assets.Open(file.path())->AssetGuids())
            EXPECT_TRUE(bundles::references::LoadResource(ObjectReference(guid))->IsSuccess())
                << guid << " of " << library.GetMainBundleByAssetGuid(guid);
}

TEST_F(StartTest, PacksAreLoadedAndTemplatesWaitInThePool) {
    for (const auto& pack : Get<configs::BundleReferencesProvider>().GetPackBundleReferences())
        EXPECT_EQ(Execute(commands::LoadBundleOperationCommand(
                      Get<loading::IBundlesLoadingFacade>(),
                      {.pack_name = pack.pack_name, .bundle_references = pack.references, .queue_id = "Common"})),
                  "completed");

    auto& pool = Get<ui_framework::pool::PoolManager>();
    const auto canvas = play.RunUntil([] { return true; });
    const engine::Task<std::shared_ptr<engine::scene::Template>> loading =
        Get<configs::WindowsBundlesBundlesConfig>().GetWindowReferenceByType("QuitGame");
    // The reference must be there without a wait, as its result is read in the next line.
    ASSERT_TRUE(loading.IsDone() && canvas);
    const bundles::references::SceneObjectReference pattern(loading.Result()->guid);
    // A template goes together with the bundle that holds it.
    const configs::BundleResourceModel known{pattern, CreateBundleReference(pattern)};
    const ui_framework::pool::PoolIdentifier common("default");
    // Taken before precaching, since the pool may already hold templates of its own. The same
    // template is then given twice and must add one id, not two.
    const std::size_t before = pool.GetPoolTemplateIds(common).size();
    EXPECT_EQ(Execute(commands::LoadPrecacheInternalResourcesCommand({known, known})), "completed");
    EXPECT_EQ(pool.GetPoolTemplateIds(common).size(), before + 1);
    EXPECT_EQ(pool.Warm(*loading.Result()->Root(), 1), 0);
    // The external command accepts a template that the internal one has already precached.
    EXPECT_EQ(Execute(commands::LoadPrecacheExternalResourcesCommand({known})), "completed");
    engine::LogCapture log;
    // The bundle is a real one, so only the resource can be at fault. One lost entry fails the
    // whole command, although a good one follows it.
    const configs::BundleResourceModel lost{bundles::references::SceneObjectReference("lost"), known.bundle};
    EXPECT_EQ(Execute(commands::LoadPrecacheInternalResourcesCommand({lost, known})), "failed");
}

} // namespace
} // namespace packs
