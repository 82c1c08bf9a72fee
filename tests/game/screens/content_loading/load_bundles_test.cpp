/*
 * Checks how a pack that has to be downloaded is asked for, loaded and reported. Two doubles stand
 * between the game and its bundles: Library describes the pack "winter", and Loading plays its
 * operations in game time; both pass other bundles on to the real ones. Ask opens the scenario and
 * collects its results in ends. The tests set the doubles' flags, act as the player, and compare
 * the results and the order of operations.
 */
#include "game/screens/api/load_bundles.h"

#include <gmock/gmock.h>

#include "game/packs/loading/loading_facade.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/screens/troublemakers.h"

namespace screens::content_loading {
namespace {

using namespace bundles::references;
using namespace packs::loading;
using testing::ElementsAre;

// The game's bundles, and "winter", which has to be downloaded.
struct Library final : IBundleResourcesManager {
    OperationPointer LoadBundle(const BundleOptions& options) override { return real->LoadBundle(options); }
    OperationPointer UnloadBundle(const BundleOptions& options) override { return real->UnloadBundle(options); }
    OperationPointer LoadResource(const ResourceOptions& options) override { return real->LoadResource(options); }
    OperationPointer UnloadResource(const ResourceOptions& options) override { return real->UnloadResource(options); }
    std::string GetMainBundleByAssetGuid(const std::string& guid) const override {
        return real->GetMainBundleByAssetGuid(guid);
    }
    const BundleBuildDetails* GetBundleDetails(const std::string& guid) const override {
        // The pointer leads into this object, so the library must outlive its users.
        return guid == "winter" ? &winter : real->GetBundleDetails(guid);
    }
    // Answers for every bundle, not only for "winter".
    bool IsCached(const BundleBuildDetails&) const override { return is_cached; }
    bool IsBundleLoaded(const std::string& guid) const override { return real->IsBundleLoaded(guid); }

    // Taken when the library is made, before Ask puts the library in the manager's place;
    // otherwise it would not have the real one to pass calls to.
    std::shared_ptr<IBundleResourcesManager> real = BundleResourcesManagerProvider::Manager();
    BundleBuildDetails winter{.bundle_guid = "winter", .download_type = int(DownloadFilterType::External)};
    bool is_cached = false;
};

// Takes a second for that bundle, and fails as it is told to.
struct Loading final : IBundlesLoadingFacade {
    explicit Loading(BundlesLoadingFacade& real) : real(real) {}
    engine::Task<std::string> RunOperationBundles(BundleParameters parameters) override {
        // The game loads its own packs through this facade too, and they must go on working.
        if (parameters.pack_name != "winter") co_return co_await real.RunOperationBundles(parameters);
        // Noted before the outcome is known, so failed operations are listed as well.
        operations.push_back(parameters.op_type);
        parameters.progress_parameters.total_size_for_download->SetValue(2048);
        parameters.progress_parameters.downloaded_size->SetValue(819.2f);
        parameters.progress_parameters.progress->SetValue(0.4f);
        co_await engine::Seconds(1);
        // An empty text means success. While failing is unset it equals no operation, so all
        // succeed.
        co_return parameters.op_type == failing ? "FetchError" : "";
    }
    bool IsBundlesFetched() const override { return is_fetched; }
    bool IsBundlesFetchedInternal() const override { return real.IsBundlesFetchedInternal(); }
    OperationPointer FetchBundles() override { return real.FetchBundles(); }
    OperationPointer InternalFetchBundles() override { return real.InternalFetchBundles(); }
    void SetLogger(std::shared_ptr<core::logging::ILogging>, core::logging::FilterState) override {}

    BundlesLoadingFacade& real;
    bool is_fetched = false;
    std::optional<BundleOperationType> failing;
    std::vector<BundleOperationType> operations;
};

struct PackDownload : testing::Test {
    using enum BundleOperationType;
    enum class Skipping { Allowed, Refused };

    void Ask(Skipping skipping = Skipping::Allowed) {
        // Done only now, so the game has started with its own manager. A second Ask puts the same
        // library in place again.
        BundleResourcesManagerProvider::Init(library);
        game.Open(window_layer::ScenarioType::LoadBundles,
                  LoadBundlesScenarioModel{{"winter", {BundleReference("winter")}},
                                           skipping == Skipping::Allowed,
                                           [this](auto end) { ends.push_back(end.value().result); }});
    }

    // The order of these members matters: loading is taken from the started game, and library
    // takes over the manager it finds then.
    PlayedGame game{[](engine::application::Application& application) {
        application.services.Add<Loading>().As<IBundlesLoadingFacade>();
    }};
    Loading& loading = game.Get<Loading>();
    std::shared_ptr<Library> library = std::make_shared<Library>();
    std::vector<bool> ends;
};

TEST_F(PackDownload, LoadsAPackThatIsOnTheDeviceWithoutAnyWindow) {
    // Both are needed to go without a window; the next test sets only the first and the player is
    // asked.
    library->is_cached = loading.is_fetched = true;
    Ask();
    EXPECT_EQ(game.TopWindow(), "");
    game.Run(2);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_THAT(loading.operations, ElementsAre(Load));
}

TEST_F(PackDownload, AsksThePlayerAndShowsTheProgress) {
    library->is_cached = true; // which nobody can know without the server's list
    Ask();
    game.TapOn("BundlesDownloadNeeded/Close");
    game.Run(1);
    EXPECT_THAT(ends, ElementsAre(false));

    Ask();
    game.SavePicture("notices/download_needed");
    game.TapOn("BundlesDownloadNeeded/Download");
    // Going back must not end a running download, so its text is still expected below.
    game.PressBack();
    EXPECT_EQ(game.TextOf("LoadBundles/Text"), "819.20 of 2048.00 KB");
    game.SavePicture("notices/download");
    // Preload and Load take a second each, so three are enough for both.
    game.Run(3);
    EXPECT_THAT(ends, ElementsAre(false, true));
    EXPECT_THAT(loading.operations, ElementsAre(Preload, Load));
}

TEST_F(PackDownload, EndsAlsoWhenAnotherWindowCoversIt) {
    Ask();
    game.TapOn("BundlesDownloadNeeded/Download");
    game.Settle();
    OpenStranger();
    // Both operations end while the other window is on top; the download window must not be left
    // behind under it.
    game.Run(3);
    CloseStranger(game);
    EXPECT_EQ(game.TopWindow(), "");
    EXPECT_THAT(ends, ElementsAre(true));
}

TEST_F(PackDownload, EndsWhenThePlayerHasClosedTheErrorMessage) {
    loading.failing = Preload;
    Ask();
    game.TapOn("BundlesDownloadNeeded/Download");
    game.TapOn("LoadBundlesError/Close");
    game.Run(1);
    EXPECT_THAT(ends, ElementsAre(false));
}

TEST_F(PackDownload, RepeatsARequiredDownloadUntilItSucceeds) {
    // Preload passes and Load fails after about two seconds, within the first run of three.
    loading.failing = Load;
    Ask(Skipping::Refused);
    game.PressBack();
    EXPECT_FALSE(game.Sees("BundlesDownloadNeeded/Close"));
    game.TapOn("BundlesDownloadNeeded/Download");
    game.Run(3);
    // Reset before the message is closed, because closing it starts the next round, again from
    // Preload. That makes four operations in all.
    loading.failing.reset();
    game.TapOn("LoadBundlesError/Close");
    game.Run(3);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_THAT(loading.operations, ElementsAre(Preload, Load, Preload, Load));
}

TEST_F(PackDownload, OffersAnotherTryWhenThereIsNoConnection) {
    using namespace stand_ins::backend;
    game.Get<Backend>().SetTrouble({.fault = Fault::Absent});
    // Gives the game time to notice that the backend is gone, and later that it is back.
    game.Run(60);
    Ask();
    game.TapOn("BundlesDownloadNeeded/Download");
    EXPECT_EQ(game.TopWindow(), "ConnectionLost");
    game.Get<Backend>().SetTrouble({});
    game.Run(60);
    game.TapOn("ConnectionLost/Retry");
    game.Run(3);
    EXPECT_THAT(ends, ElementsAre(true));
}

} // namespace
} // namespace screens::content_loading
