/*
 * Runs pack operations through the loading facade against a small staged bundle library and checks
 * which analytics events come out and with what parameters. The fixture connects controller,
 * facade, event bus and raisers. `Do` plays one operation to its end, and the tests then take the
 * heard events by type. Taking removes them, so an empty `Types()` at the end shows that nothing
 * else was raised.
 */
#include "game/game_analytics/raisers/families.h"
#include "game/game_analytics/raisers/specific_events_manager.h"
#include "game/game_foundation/custom_events/custom_events_manager.h"
#include "game/packs/loading/loading_facade.h"
#include "tests/game/game_analytics/raisers/heard_events.h"
#include "tests/library/bundles/library_test.h"

namespace game_analytics::raisers {
namespace {

using namespace packs::loading;
using bundles::references::BundleReference;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::MatchesRegex;

struct BundleRaisers : bundles::LibraryTest {
    BundleRaisers() {
        Add("art", Place::Server);
        Add("map", Place::Packaged);
        Add("winter", Place::Packaged, {"art"});
        Start();
        // The fixture's own library is let go before the controller is built on the same assets
        // and server.
        library = nullptr;
        bundles::delivery::IServer& server = *this;
        controller = std::make_shared<BundleResourcesController>(*engine_assets, server);
        controller->Initialize();

        services.AddShared(std::make_shared<BundlesLoadingFacade>(*controller)).As<IBundlesLoadingFacade>();
        services.Add<game_foundation::custom_events::CustomEventsManager>()
            .As<game_foundation::custom_events::ICustomEventsManager>();
        services.Add<SpecificEventsManager>();
        AddBundleRaisers(services);
        // Listening comes before `Run`, so that nothing the raisers throw from their start on is
        // missed.
        heard.ListenTo(services.Get<game_foundation::custom_events::ICustomEventsManager>());
        services.Get<SpecificEventsManager>().Run();
    }
    void Do(BundleParameters operation) {
        // The operation only advances while the fixture runs, so time is stepped by 0.1 until it
        // is done. One that never ends would hang the test.
        const auto running = services.Get<IBundlesLoadingFacade>().RunOperationBundles(std::move(operation));
        while (!running.IsDone()) Run(0.1f);
    }

    engine::LogCapture log;
    std::shared_ptr<BundleResourcesController> controller;
    engine::Container services;
    HeardEvents heard;
};

TEST_F(BundleRaisers, ReportTheFirstStartEveryFailureAndTheFirstSuccessOfAPack) {
    const BundleParameters season{.pack_name = "season",
                                  .bundle_references = {BundleReference("winter"), BundleReference("map"),
                                                        BundleReference("art"), BundleReference("winter")}};
    // The offline round fails, the second succeeds and the third repeats a pack that has already
    // succeeded. Together they give one start and two ends.
    for (const bool is_online : {false, true, true}) {
        has_network = is_online;
        Run(1);
        Do(season);
    }
    // Of the four references, "map" is packaged and left out, and the repeated "winter" is named
    // and counted once. "winter" is packaged too, but is listed along with "art", on which it
    // depends.
    const std::string download = R"("isDownload":true,"references":"winter, art","size":)" +
                                 std::to_string(files["winter"].size() + files["art"].size());
    // The dots at both ends stand for the braces, which a regular expression would read as a
    // repetition. The duration may have a decimal point or a comma.
    const auto ended = [&](const std::string& error, const std::string& result) {
        return MatchesRegex(R"(."bundle_id":"season","duration":"[0-9]+[.,][0-9]{2}","error":")" + error +
                            R"(","loading_type":"Agreed","result":")" + result + "\"," + download +
                            R"(,"free_disk_space":[1-9][0-9]*.)");
    };
    EXPECT_THAT(heard.Take(Trigger::BundlesLoadStart),
                ElementsAre(R"({"bundle_id":"season","loading_type":"Agreed",)" + download + "}"));
    EXPECT_THAT(heard.Take(Trigger::BundlesLoadEnd),
                ElementsAre(ended("ConnectionError", "failure"), ended("", "success")));
    EXPECT_THAT(heard.Types(), IsEmpty());
}

TEST_F(BundleRaisers, TellLoadsAndUnloadsApart) {
    BundleParameters map{
        .pack_name = "meadow", .bundle_references = {BundleReference("map")}, .queue_type = LoadQueueType::Silent};
    Do(map);
    EXPECT_THAT(heard.Take(Trigger::BundlesLoadStart),
                ElementsAre(R"({"bundle_id":"meadow","loading_type":"Background","isDownload":false,)"
                            R"("references":"","size":0})"));
    // Drops the end event of the load, so that the last check sees only what the unload raised.
    heard.Forget();

    map.pack_name = "gone";
    map.op_type = BundleOperationType::Unload;
    Do(map);
    EXPECT_THAT(heard.Take(Trigger::BundlesUnloadStart), ElementsAre(R"({"bundle_id":"gone","references":"map"})"));
    EXPECT_THAT(heard.Take(Trigger::BundlesUnloadEnd),
                ElementsAre(MatchesRegex(
                    R"(."bundle_id":"gone","duration":"[0-9.,]+","error":"","result":"success","references":"map".)")));
    EXPECT_THAT(heard.Types(), IsEmpty());
}

} // namespace
} // namespace game_analytics::raisers
