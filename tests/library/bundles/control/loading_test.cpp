/*
 * Takes bundles through the library from a reference to the loaded text, and checks what is in
 * memory or on the device after loads, unloads, stops and failures. A test adds bundles to the
 * manifest before Start makes the library work with it, so a changed manifest needs another Start.
 * Packaged bundles load at once, while loads from the server go on as the world runs. PackTest
 * lets two packaged bundles share a dependency to see who keeps it in memory; ConnectionTest has
 * three server bundles and steers the network, the list of addresses and the server's answers.
 */
#include "tests/library/bundles/library_test.h"

namespace bundles {
namespace {

using references::BundleReference;
using references::IsCached;
using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(LibraryTest, AReferenceLoadsItsAssetFromWhateverBundleHasIt) {
    Add("windows", Place::Packaged);
    Add("art", Place::Server);
    Add("winter", Place::Server, {"art", "winter"});
    Start();
    EXPECT_EQ(LoadText("windows"), "text of windows");
    EXPECT_FALSE(IsCached(BundleReference("winter"), references::Dependencies::Included));
    EXPECT_EQ(LoadText("winter"), "text of winter");
    EXPECT_TRUE(library->IsBundleLoaded("winter"));
    // Everything that "winter" depends on is on the device by now, so that it loads without a network.
    has_network = false;
    Start();
    EXPECT_TRUE(IsCached(BundleReference("winter"), references::Dependencies::Included));
    EXPECT_EQ(LoadText("art"), "text of art");
    // One request has brought the addresses of both "art" and "winter", and the start without a
    // network has added none.
    EXPECT_EQ(list_requests, 1);

    engine::LogCapture log;
    EXPECT_EQ(LoadText("nothing"), "LoadResource(asset of nothing): object not exist");
}

TEST_F(LibraryTest, AnUnloadedAssetIsDeadAndListenersAreTold) {
    Add("windows", Place::Packaged);
    Start();
    const references::ObjectReference reference("asset of windows");
    const auto asset = references::LoadResource(reference)->GetData().Object<engine::Asset>();
    std::vector<std::int32_t> told;
    const auto subscription =
        library->OnRemoveAsset.Subscribe([&](const std::string&, std::int32_t id) { told.push_back(id); });
    const std::int32_t id = asset->InstanceId();
    references::UnloadResource(reference);
    // The second unload finds nothing to remove: the listener hears one id, not two.
    references::UnloadResource(reference);
    EXPECT_TRUE(asset->IsDead());
    EXPECT_THAT(told, ElementsAre(id));
    EXPECT_EQ(LoadText("windows"), "text of windows");
}

TEST_F(LibraryTest, AnAssetOfAnotherTypeIsNotFound) {
    Add("windows", Place::Packaged);
    Start();
    EXPECT_THAT(Reason(references::LoadResource(references::SpriteReference("asset of windows"))),
                HasSubstr("ResourceNotFound"));
}

TEST_F(LibraryTest, AnAssetCanBeLoadedTogetherWithTheAssetsThatBelongToIt) {
    Add("windows", Place::Packaged);
    Start();
    const auto loaded = library->LoadResource({.id = "asset of windows", .with_parts = true});
    EXPECT_EQ(loaded->GetData().As<engine::List>().size(), 1u);
}

TEST_F(LibraryTest, ALoadedBundleTellsOfAssetsThatTheProgramDidNotKnow) {
    Add("winter", Place::Packaged);
    Start();
    // An empty map takes from the next library the knowledge that "asset of winter" lies in
    // "winter". It has to be written before Build to have this effect.
    engine::files::WriteFile(Packaged() / "AssetsToBundlesMap.txt", "{}");
    engine::LogCapture log;
    library = BundleResourcesManager::Build({.assets = *engine_assets, .server = *this});
    EXPECT_EQ(LoadText("winter"), "LoadResource(asset of winter): object not exist");
    references::LoadBundle(BundleReference("winter"));
    // The load has taught the library which assets "winter" has, and this outlives the unload: the
    // next LoadText can load the bundle by itself.
    references::UnloadBundle(BundleReference("winter"));
    EXPECT_EQ(LoadText("winter"), "text of winter");
}

class PackTest : public LibraryTest {
protected:
    PackTest() {
        Add("art", Place::Packaged);
        Add("map", Place::Packaged, {"art"});
        Add("shop", Place::Packaged, {"art"});
        Start();
    }
    std::shared_ptr<control::BundlePackControl> Pack(const char* name, std::vector<std::string> guids) {
        return library->CreateBundlePack(name, guids, {});
    }
    // The names of the bundles that are in memory, each followed by a blank.
    std::string Loaded() {
        // A fixed order of names makes the result independent of the order of the loads. The pack
        // made for each name is dropped without a Load and leaves the bundle as it is.
        std::string loaded;
        for (const char* const name : {"art", "map", "shop"})
            if (Pack("", {name}); library->IsBundleLoaded(name)) loaded += std::string(name) + " ";
        return loaded;
    }
};

TEST_F(PackTest, ABundleStaysAsLongAsAnybodyNeedsIt) {
    EXPECT_TRUE(Pack("empty", {})->Load()->IsSuccess());
    // Naming "map" twice counts once: the unload of "one" below names it once and still removes
    // it.
    EXPECT_TRUE(Pack("one", {"map", "art", "map"})->Load()->IsSuccess());
    EXPECT_TRUE(Pack("two", {"shop", "art"})->Load()->IsSuccess());
    EXPECT_EQ(Loaded(), "art map shop ");
    // A pack is known by its name: a new object with the same name unloads what the first one has loaded.
    EXPECT_TRUE(Pack("one", {"map", "art"})->Unload()->IsSuccess());
    EXPECT_EQ(Loaded(), "art shop ");
    // The unload of "one" has released "art" already, so that of "two" leaves it loaded.
    EXPECT_TRUE(Pack("two", {"shop", "art"})->Unload()->IsSuccess());
    EXPECT_EQ(Loaded(), "art ");
    // Here "map" has only been loaded by a pack, which does not count as loaded by hand, so
    // UnloadBundle refuses.
    EXPECT_EQ(Reason(references::UnloadBundle(BundleReference("map"))),
              "Don't unload bundle map which not loaded manually");
    EXPECT_THROW(library->UnloadBundle({.id = "map", .id_type = references::TypeId::Name}), engine::ArgumentError);
}

TEST_F(PackTest, ABundleThatAnAssetHasLoadedIsNotUnloadedByAPack) {
    EXPECT_EQ(LoadText("map"), "text of map");
    Pack("one", {"map", "art"})->Load();
    Pack("one", {"map", "art"})->Unload();
    EXPECT_EQ(Loaded(), "art map ");
    references::LoadBundle(BundleReference("map"));
    // Unlike the pack, a load and unload by hand removes "map" although its asset was not
    // unloaded, and "art" goes along as nobody else needs it.
    references::UnloadBundle(BundleReference("map"));
    EXPECT_EQ(Loaded(), "");
}

TEST_F(PackTest, APackWithoutANameKeepsItsBundlesLoadedToo) {
    Pack("", {"art"})->Load();
    Pack("other", {"art"})->Load();
    Pack("other", {"art"})->Unload();
    EXPECT_EQ(Loaded(), "art ");
}

TEST_F(PackTest, ABundleCanBeWatchedWithoutLoadingIt) {
    using enum BundleResourcesManager::IfMissing;
    EXPECT_EQ(library->GetBundle("map"), nullptr);
    const auto* const map = library->GetBundle("map", Create);
    EXPECT_FALSE(map->IsLoaded());
    references::LoadBundle(BundleReference("map"));
    EXPECT_TRUE(map->IsLoaded());
    // The entry made by Create is the one that the library goes on using, so a pointer to it
    // follows later loads.
    EXPECT_EQ(library->GetBundle("map"), map);
}

TEST_F(PackTest, APackCannotBeRemovedFromTheDevice) {
    engine::LogCapture log;
    // The refusal comes as the data of the operation, not as its reason.
    EXPECT_EQ(Pack("one", {"art"})->Remove()->GetData(), "Don't release to RemoveFromDevice for (one)");
}

TEST_F(PackTest, ADependencyStaysAsLongAsAnyBundleNeedsIt) {
    references::LoadBundle(BundleReference("map"));
    references::LoadBundle(BundleReference("shop"));
    EXPECT_TRUE(references::UnloadBundle(BundleReference("map"))->IsSuccess());
    EXPECT_EQ(Loaded(), "art shop ");
    EXPECT_TRUE(references::UnloadBundle(BundleReference("shop"))->IsSuccess());
    EXPECT_EQ(Loaded(), "");
}

class ConnectionTest : public LibraryTest {
protected:
    ConnectionTest() {
        // "c" is added last; AnotherManifestMayRetireADownloadedBundle relies on this when it
        // drops the last bundle of the manifest.
        for (const char* const name : {"a", "b", "c"}) Add(name, Place::Server);
        Start();
    }
    OperationPointer Load(const char* name, const char* queue = "", bool can_wait = false) {
        return library->LoadBundle({.id = name, .queue_id = queue, .load_background = can_wait});
    }
};

TEST_F(ConnectionTest, ALoadThatCannotWaitFailsAsSoonAsTheConnectionIsLost) {
    has_network = false;
    EXPECT_EQ(Reason(Load("a")), "[BundleBackgroundLoader] Network disable");
    const auto patient = Load("b", "", true);
    // A load that can wait is still going after 90, and needs no new call once the network is
    // back.
    Run(90);
    EXPECT_TRUE(patient->IsProcess());
    has_network = true;
    EXPECT_TRUE(Run(patient)->IsSuccess());

    const auto hasty = Load("c");
    // While a load is on, asking again gives the same operation, so both callers share its end.
    EXPECT_EQ(hasty, Load("c"));
    has_network = false;
    // The event makes the running load notice the loss at once, without a Run in between.
    ConnectionChanged.Raise();
    EXPECT_EQ(Reason(hasty), "[BundleBackgroundLoader] Network disable");
    has_network = true;
    // Only the operation of the hasty caller has failed: the download went on.
    EXPECT_TRUE(Run(Load("c"))->IsSuccess());
}

TEST_F(ConnectionTest, ALoadThatOneCallerHasStoppedWorksForTheNext) {
    Load("a")->Stop();
    EXPECT_TRUE(Run(Load("a"))->IsSuccess());
}

TEST_F(ConnectionTest, StoppingTheLoadOfAnAssetStopsTheLoadOfItsBundle) {
    // Without a network the load of the bundle is still waiting when the asset is stopped.
    has_network = false;
    const auto bundle = library->LoadBundle({.id = "a", .include_dependencies = true, .load_background = true});
    references::LoadResource(references::ObjectReference("asset of a"))->Stop();
    EXPECT_TRUE(bundle->IsStopped());
}

TEST_F(ConnectionTest, EveryFailedTryIsTold) {
    std::vector<std::string> told;
    const auto subscription =
        library->OnErrorTryingAttemptBundleOperation().Subscribe([&](const control::BundleError& error) {
            told.push_back(engine::ToText(error.type) + " " + error.Guid() + ": " + error.error);
        });
    list_error = "server away";
    const auto patient = Load("a", "", true);
    // The first failure is told within the call of Load, before any Run.
    EXPECT_THAT(told, ElementsAre("Fetch a: server away"));
    list_error = "";
    change = [&](const std::string& file) {
        // The request being answered counts already: the first sees 1 and gets the 500, the second
        // sees 2 and gets the file.
        return server.Requests().size() < 2 ? "HTTP/1.1 500 x\r\n\r\n" : engine::net::LocalServer::Good(file);
    };
    EXPECT_TRUE(Run(patient)->IsSuccess());
    EXPECT_THAT(told, ElementsAre("Fetch a: server away", "Request a: The server answers with 500"));
}

TEST_F(ConnectionTest, AFailedDownloadIsTriedAgain) {
    int tries = 0;
    change = [&](const std::string& file) {
        return ++tries < 3 ? "HTTP/1.1 500 x\r\n\r\n" : engine::net::LocalServer::Good(file);
    };
    EXPECT_EQ(Reason(Run(Load("a"))), "The server answers with 500");
    EXPECT_EQ(LoadText("a"), "text of a");
    EXPECT_EQ(tries, 3);
}

TEST_F(ConnectionTest, BundlesOfAQueueComeOneAfterAnother) {
    const std::array loads{Load("a", "x", true), Load("b", "x", true), Load("c", "y", true)};
    std::vector<std::string> order;
    while (std::ranges::any_of(loads, &core::tasks::IOperation::IsProcess, &OperationPointer::operator*))
        world->Step(1 / 64.f);
    // A request starts with "GET /", five characters, so the character at index 5 is the name of
    // the bundle.
    for (const std::string& request : server.Requests()) order.push_back(request.substr(5, 1));
    EXPECT_LT(std::ranges::find(order, "a"), std::ranges::find(order, "b"));
}

TEST_F(ConnectionTest, TheListOfAddressesIsAskedForOnceAndInParts) {
    for (int i = 0; i < 247; ++i) {
        BundleBuildDetails bundle = Details("a");
        // Each copy of "a" gets its own guid and hash, "bundle 0" to "bundle 246"; with "a", "b"
        // and "c" there are 250 to ask for.
        bundle.bundle_guid = bundle.hash = "bundle " + std::to_string(i);
        manifest.bundles.push_back(bundle);
    }
    Start();
    auto& fetch = library->GetFetchController();
    EXPECT_FALSE(fetch.IsWasFetched());
    EXPECT_TRUE(Run(fetch.RunFetch())->IsSuccess());
    EXPECT_TRUE(fetch.RunFetchInBackground()->IsSuccess());
    EXPECT_EQ(list_requests, 3);
    EXPECT_FALSE(fetch.AddressesOf(Details("bundle 246")).empty());
}

TEST_F(ConnectionTest, ABundleThatTheServerDoesNotKnowFails) {
    unknown_to_server = {"a", "b", "c"};
    auto& fetch = library->GetFetchController();
    EXPECT_EQ(Reason(Run(fetch.RunFetch())), "Missing bundles on the server. See the fetch response for details");
    EXPECT_EQ(Reason(Run(Load("a"))), "fetch fail");
    // An answer counts for all loads that ask in the same moment. A little later the server is asked anew.
    Run(0.1f);
    unknown_to_server = {"a"};
    EXPECT_EQ(Reason(Run(Load("a"))), "fetch fail");
    EXPECT_EQ(Reason(Run(Load("b"))), "Success");
}

TEST_F(ConnectionTest, ARequestForTheAddressesOfOneBundleEndsAndSaysWhy) {
    unknown_to_server = {"a", "b"};
    Run(library->GetFetchController().RunFetch());
    // The fetch is over and has not found "a", so the load sends a request of its own and ends
    // with the error of that.
    list_error = "server away";
    EXPECT_EQ(Reason(Run(Load("a"))), "server away");
    silence.emplace();
    const auto loading = Load("b");
    Run(65);
    EXPECT_EQ(Reason(loading), "fetch timeout");
}

TEST_F(ConnectionTest, OfARepeatedHashTheLaterAddressCounts) {
    core::io::DataStorage storage(false, "addresses");
    delivery::BundleExternalManifest addresses(storage);
    addresses.SetData({.bundles = {{{"old"}, "1"}, {{"new"}, "1"}}});
    // The later entry replaces the earlier one whole; the paths are not merged.
    EXPECT_THAT(addresses.GetBundleInfoByHash("1")->remote_paths, ElementsAre("new"));
}

TEST_F(ConnectionTest, AnAssetWhoseBundleIsUnloadedByAnEarlierWaiterFails) {
    const BundleReference bundle("a");
    const auto first = references::LoadBundle(bundle);
    // This has to be subscribed before the asset is asked for: then the bundle is unloaded again
    // before the load of the asset gets its turn on the same success.
    const auto unload = first->OnEventSuccess.Subscribe([&] { references::UnloadBundle(bundle); });
    const auto asset = references::LoadResource(references::ObjectReference("asset of a"));
    EXPECT_TRUE(Run(asset)->IsFailed());
    EXPECT_EQ(LoadText("a"), "text of a");
}

TEST_F(ConnectionTest, AnotherManifestMayRetireADownloadedBundle) {
    delivery::BundleBuildManifest newer = manifest;
    // Drops "c". It came from the server, not with the program, so the library may do without it.
    newer.bundles.pop_back();
    Start(engine::WriteJson(engine::ToValue(newer)));
    EXPECT_FALSE(library->GetBundleDetails("c"));
}

TEST_F(ConnectionTest, AnUnreachableServerFailsOnlyTheLoadsThatCannotWait) {
    list_error = "server away";
    auto& fetch = library->GetFetchController();
    const auto all = fetch.RunFetchInBackground();
    EXPECT_EQ(Reason(Run(fetch.RunFetch())), "fetch timeout");
    EXPECT_TRUE(all->IsProcess());
    list_error = "";
    EXPECT_EQ(Reason(Run(all)), "Success");
}

TEST_F(ConnectionTest, TheCacheKeepsWhatIsStillNeeded) {
    engine::DateTime now = *engine::DateTime::From(2026, 1, 1);
    engine::Clock::Set([&] { return now; });
    // On day 0 all three are downloaded. Only "a" is used again on day 100, so on day 160 it has
    // been idle for 60 days and "b" for 160.
    for (const char* const name : {"a", "b", "c"}) EXPECT_THAT(LoadText(name), HasSubstr("text of"));
    now = now + engine::TimeSpan::Days(100);
    Start();
    LoadText("a");
    now = now + engine::TimeSpan::Days(60);
    const BundleBuildDetails old = Details("c");
    std::erase_if(manifest.bundles, [](const auto& bundle) { return bundle.bundle_guid == "c"; });
    Start();
    Run(1);
    EXPECT_TRUE(library->IsCached(Details("a")));
    EXPECT_FALSE(library->IsCached(Details("b"))) << "not used for 160 days";
    EXPECT_FALSE(library->IsCached(old)) << "no longer in the build";
    // The clock function refers to the local now, so it must be gone before the test returns.
    engine::Clock::Set({});
}

TEST_F(LibraryTest, TheCacheIsClearedAFewFoldersAFrame) {
    const auto folder = delivery::AssetBundleCacheManager::RuntimeCachePath();
    for (int i = 0; i < 12; ++i) std::filesystem::create_directories(folder / std::to_string(i));
    const auto left = [&] { return std::ranges::distance(std::filesystem::directory_iterator(folder)); };
    Start();
    // Start has removed eleven of the twelve folders; the last goes in the frames after it.
    EXPECT_EQ(left(), 1);
    Run(0.1f);
    EXPECT_EQ(left(), 0);
}

TEST_F(LibraryTest, AnotherManifestIsUsedOnlyWhenTheProgramStillWorksWithIt) {
    Add("windows", Place::Packaged);
    Start();
    delivery::BundleBuildManifest newer = manifest;
    // Add puts "winter" into the manifest of the program too. It is taken out again below, so that
    // "winter" is known exactly if the other manifest is in use.
    const BundleBuildDetails winter = Add("winter", Place::Server);
    newer.bundles.push_back(winter);
    manifest.bundles.pop_back();
    const auto start_with = [&](const delivery::BundleBuildManifest& other) {
        Start(engine::WriteJson(engine::ToValue(other)));
        return library->GetBundleDetails("winter") != nullptr;
    };
    EXPECT_TRUE(start_with(newer));
    engine::LogCapture log;
    // Index 1 is "windows", whose packaged file no longer fits the changed hash.
    newer.bundles[1].hash = "0123";
    EXPECT_FALSE(start_with(newer)) << "windows did not come with the program";
    newer.bundles.erase(newer.bundles.begin() + 1);
    EXPECT_FALSE(start_with(newer)) << "windows is missing";
    Start("<html>");
    EXPECT_EQ(LoadText("windows"), "text of windows");
}

} // namespace
} // namespace bundles
