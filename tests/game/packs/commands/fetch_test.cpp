/*
 * Checks how the list of bundles is fetched, with a list that fails five times, and that packaged
 * and downloaded packs load one after the other. Simulated frames move the clock, so the seconds
 * noted for the attempts are exact.
 */
#include <gmock/gmock.h>

#include "game/packs/commands/start.h"
#include "tests/game/played_game.h"

namespace packs::commands {
namespace {

// The list of bundles never arrives here, and every attempt to fetch it is noted with its second.
struct DistantList final : loading::IBundlesLoadingFacade {
    engine::Task<std::string> RunOperationBundles(loading::BundleParameters) override { return ""; }
    bool IsBundlesFetched() const override { return false; }
    bool IsBundlesFetchedInternal() const override { return true; }
    bundles::references::OperationPointer FetchBundles() override {
        tries.push_back(int(core::runtime::TimeInfo::RealtimeStartupInSeconds()));
        // Only the sixth attempt succeeds.
        return core::tasks::OperationFactory().CreateCompleteOperation(tries.size() == 6, "");
    }
    // The internal list counts as fetched, so a command that fetched it all the same would fail
    // here.
    bundles::references::OperationPointer InternalFetchBundles() override { throw engine::StateError("it is there"); }
    void SetLogger(std::shared_ptr<core::logging::ILogging>, core::logging::FilterState) override {}
    std::vector<int> tries;
};

TEST(BundlesFetch, PausesLongerAfterEachFailureUntilThePlayerIsBack) {
    engine::scene::World world;
    const auto run = [&](int seconds) {
        for (int frame = 0; frame < seconds * 64; ++frame) world.Step(1 / 64.f);
    };
    DistantList list;
    game_foundation::engine_events::StubEngineEventRaiser events;
    BundlesFetchCommand packaged(list, BundlesFetchCommand::List::Internal, events);
    packaged.Execute();
    EXPECT_TRUE(packaged.IsCompleted());

    BundlesFetchCommand fetch(list, BundlesFetchCommand::List::External, events);
    fetch.Execute();
    run(10);
    events.EngineApplicationFocus.Raise(false);
    run(20);
    events.EngineApplicationFocus.Raise(true);
    run(100);
    // The first pauses are 1, 3 and 5 seconds. The player leaves at second 10 and returns at 30,
    // which brings an attempt at 31; the last follows 30 seconds later.
    EXPECT_THAT(list.tries, testing::ElementsAre(0, 1, 4, 9, 31, 61));
    EXPECT_TRUE(fetch.IsCompleted());
}

TEST(BundlePacks, CanBeLoadedInTwoGoes) {
    PlayedGame game;
    BundlePacksInternalLoadingCommand packaged(game.Program().services);
    BundlePacksExternalLoadingCommand downloaded(game.Program().services);
    // The order matters: the downloaded packs start only after the wait for the packaged ones.
    for (PacksCommand* const command : std::initializer_list<PacksCommand*>{&packaged, &downloaded}) {
        command->Execute();
        EXPECT_TRUE(game.RunUntil([&] { return command->IsCompleted(); }, 5));
    }
}

} // namespace
} // namespace packs::commands
