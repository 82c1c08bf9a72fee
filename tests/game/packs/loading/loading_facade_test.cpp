/*
 * Checks the loading of bundles through a facade, with the fixture itself as the server. "art" and
 * "winter" lie on the server, "map" is packaged, and "winter" needs "art". Load starts a request
 * and runs simulated time until it ends; an empty text means success, and any other names the
 * failure. Tests cut the network or make a bundle unknown to provoke such failures.
 */
#include "game/packs/loading/loading_facade.h"

#include "game/packs/api/commands.h"
#include "game/packs/api/loading_helper.h"
#include "tests/library/bundles/library_test.h"

namespace packs::loading {
namespace {

using namespace bundles;

using bundles::references::BundleReference;
using testing::ElementsAre;
using ui_framework::values::DynamicValueModel;

class LoadingFacadeTest : public LibraryTest {
protected:
    LoadingFacadeTest() {
        Add("art", Place::Server);
        Add("map", Place::Packaged);
        Add("winter", Place::Server, {"art"});
        Start();
        // The base fixture's library is given up before a controller is built on the same assets
        // and server.
        library = nullptr;
        bundles::delivery::IServer& server = *this;
        controller = std::make_shared<BundleResourcesController>(*engine_assets, server);
        controller->Initialize();
        facade = std::make_unique<BundlesLoadingFacade>(*controller);
    }
    std::string Load(BundleParameters parameters) { return End(facade->LoadBundles(std::move(parameters))); }
    // Time moves only through Run, so waiting means running it in steps of 0.1. A task that never
    // ends would keep this loop going, which is why the background test below counts its steps.
    template <class T>
    T End(const engine::Task<T>& task) {
        while (!task.IsDone()) Run(0.1f);
        return task.Result();
    }

    // Declared before the facade, which refers to it and so has to be destroyed first.
    std::shared_ptr<BundleResourcesController> controller;
    std::unique_ptr<BundlesLoadingFacade> facade;
};

TEST_F(LoadingFacadeTest, ShowsAndTellsHowAPackIsLoaded) {
    std::vector<std::string> told;
    const auto start = facade->LoadStart.Subscribe([&](const BundleParameters& parameters) {
        told.push_back((parameters.pack ? "start " : "no pack ") + *parameters.queue_id);
    });
    const auto end =
        facade->LoadEnd.Subscribe([&](const BundlesLoadEndArgs& args) { told.push_back("end " + args.error); });
    const auto size = std::make_shared<DynamicValueModel<float>>(),
               progress = std::make_shared<DynamicValueModel<float>>();
    // A request without bundles succeeds at once and raises neither event.
    EXPECT_EQ(Load({}), "");
    EXPECT_THAT(told, ElementsAre());
    EXPECT_EQ(Load({.progress_parameters = {.progress = progress, .total_size_for_download = size},
                    .pack_name = "season",
                    .bundle_references = {BundleReference("winter"), BundleReference("art")}}),
              "");
    // No queue was named in the request: the pack's name has taken its place.
    EXPECT_THAT(told, ElementsAre("start season", "end "));
    EXPECT_EQ(progress->Value(), 1);
    // The size is in units of 1024 bytes. "art" counts once, although it is both asked for and
    // needed by "winter".
    EXPECT_EQ(size->Value(), float(files["winter"].size() + files["art"].size()) / 1024);
    EXPECT_TRUE(facade->IsBundleLoaded("winter"));
}

TEST_F(LoadingFacadeTest, NamesTheKindOfFailure) {
    engine::LogCapture log;
    const BundleParameters winter{.pack_name = "season", .bundle_references = {BundleReference("winter")}};
    has_network = false;
    EXPECT_EQ(Load(winter), "ConnectionError");
    has_network = true;
    // The network is back, so the failure now comes from the server, which does not know the
    // bundle, and gets another name.
    unknown_to_server = {"winter"};
    Run(1);
    EXPECT_EQ(Load(winter), "FetchError");
    // Neither "Timeout" nor "FetchError", although the bundle's options hold both words.
    EXPECT_THAT(Load({.bundle_references = {BundleReference("lost")}}),
                testing::HasSubstr("not exist in build manifest"));
}

TEST_F(LoadingFacadeTest, WaitsForTheNetworkInTheBackground) {
    has_network = false;
    const auto loading =
        facade->LoadBundles({.bundle_references = {BundleReference("art")}, .load_in_background = true});
    // Without load_in_background the same lack of a network ended the request with
    // "ConnectionError"; here it stays open.
    Run(100);
    EXPECT_FALSE(loading.IsDone());
    has_network = true;
    // At most 60 seconds, so that a request that never recovers fails the test and does not hang
    // it.
    for (int i = 0; i < 600 && !loading.IsDone(); ++i) Run(0.1f);
    EXPECT_EQ(loading.Result(), "");
}

TEST_F(LoadingFacadeTest, FiltersBundlesByKind) {
    const std::vector<BundleReference> all{BundleReference("map"), BundleReference("winter"), BundleReference("art")};
    // Joins what is found in the order of the list, with a space after each, so one comparison
    // checks both choice and order.
    const auto filter = [&](int type, bundles::references::Dependencies dependencies =
                                          bundles::references::Dependencies::LeftOut) {
        std::string found;
        for (const std::string& guid : GetGuidsFilteredByType(all, TypeBundle(type), dependencies)) found += guid + " ";
        return found;
    };
    // Loading "art" puts it into the cache, which is what separates the two external kinds below.
    EXPECT_EQ(Load({.bundle_references = {BundleReference("art")}}), "");
    EXPECT_EQ(filter(255), "map winter art ");
    EXPECT_EQ(filter(int(TypeBundle::Internal)), "map ");
    EXPECT_EQ(filter(int(TypeBundle::External)), "winter art ");
    EXPECT_EQ(filter(int(TypeBundle::ExternalCached)), "art ");
    EXPECT_EQ(filter(int(TypeBundle::ExternalNonCache)), "winter ");
    // "art" is cached and would not pass by itself; it is back as a dependency of "winter".
    EXPECT_EQ(filter(int(TypeBundle::ExternalNonCache), bundles::references::Dependencies::Included), "winter art ");
    EXPECT_THAT(GetInternalBundles(all), ElementsAre(BundleReference("map")));
}

TEST_F(LoadingFacadeTest, AListOfBundlesIsAllThatAShortCallNeeds) {
    const BundleReferences art{BundleReference("art")};
    EXPECT_EQ(End(PreLoadBundles(*facade, art)), "");
    // Preloading stops at the cache, and the bundle still has to be loaded before use.
    EXPECT_TRUE(facade->IsBundleCached("art") && !facade->IsBundleLoaded("art"));
    EXPECT_EQ(End(LoadBundles(*facade, art, "season")), "");
    EXPECT_TRUE(facade->IsBundleLoaded("art"));
    EXPECT_EQ(End(UnloadBundles(*facade, art, "season")), "");
    EXPECT_FALSE(facade->IsBundleLoaded("art"));
}

TEST_F(LoadingFacadeTest, TheHelperLogsWhatCannotBeLoaded) {
    using Helper = BundleResourcesLoadingHelper;
    const bundles::references::ObjectReference map("asset of map"), lost("lost");
    EXPECT_TRUE(End(Helper::LoadBundle(BundleReference("map"))));
    EXPECT_TRUE(End(Helper::LoadResource(map)));
    // Nobody waits for this task, so a failure shows only in the log, as it does for the lost
    // resource below.
    Helper::UnloadResource(map).Detach();
    EXPECT_TRUE(End(Helper::UnloadBundle(BundleReference("map"))));

    // Begins after the calls that succeed, so the counts below belong to the failures alone.
    engine::LogCapture log;
    EXPECT_FALSE(End(Helper::LoadBundle(BundleReference("lost"))));
    EXPECT_FALSE(End(Helper::LoadResource(lost)));
    Helper::UnloadResource(lost).Detach();
    // The bundle was already unloaded above, and a second time is an error.
    EXPECT_FALSE(End(Helper::UnloadBundle(BundleReference("map"))));
    for (const char* const error : {"Bundle loading error: ", "Resource loading error: ", "Resource unloading error: ",
                                    "Bundle unloading error: Don't unload bundle map which not loaded manually"})
        EXPECT_EQ(log.Count(engine::LogChannel::Error, error), 1) << error;
}

TEST_F(LoadingFacadeTest, ACommandTellsWhatItLoads) {
    const BundleReference map("map");
    commands::LoadBundleOperationCommand command(*facade, {.pack_name = "start",
                                                           .bundle_references = {map, map, BundleReference("winter")},
                                                           .type_bundles = TypeBundle::Internal,
                                                           .queue_type = LoadQueueType::Silent});
    // The count is that of the list as given, with the duplicate "map" and with "winter", which
    // the type leaves out.
    EXPECT_EQ(command.ToString(), "LoadBundleOperationCommand_Load_Silent_start_Internal_Count(3)");
    EXPECT_FALSE(command.Result());
    command.Execute();
    // The result is there right after Execute, without running any time, since the only bundle
    // left is packaged.
    EXPECT_TRUE(command.Result()->success);
    EXPECT_TRUE(facade->IsBundleLoaded("map") && !facade->IsBundleLoaded("winter"));
}

TEST(BundlesDataProvider, ChoosesTheManifestOfTheVersion) {
    configs::BundlesDataProvider provider{
        .manifests = {{.version = 0, .manifest = "common"}, {.version = 57, .manifest = "own"}}};
    EXPECT_EQ(provider.GetManifest(57), "own");
    // Version 58 has no entry, so the one with version 0 serves, and not the nearest, 57.
    EXPECT_EQ(provider.GetManifest(58), "common");
    // Removes the entry with version 0. Without it an unknown version gets no manifest at all.
    provider.manifests.erase(provider.manifests.begin());
    EXPECT_EQ(provider.GetManifest(58), "");
}

} // namespace
} // namespace packs::loading
