#include "game/app/api/startup.h"

#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "game/app/api/sessions.h"
#include "game/packs/loading/loading_facade.h"
#include "stand_ins/ads/consent_form.h"
#include "stand_ins/ads/mediation.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/people/social_network.h"
#include "stand_ins/telemetry/cloud_diagnostics.h"
#include "stand_ins/telemetry/firebase.h"
#include "tests/game/played_game.h"

namespace app::startup {
namespace {

using engine::LogChannel;
using engine::application::Application;
using StartUp = PlayedGame::StartUp;

const int entries_count = int(engine::EnumerationOf<Entry>().Values().size());
// After the last entry the progress is 1, which Told turns into the number after the last entry.
// It has no name and appears as a number: with 40 entries the text is "finished in 41".
const std::string finished = "finished in " + std::to_string(entries_count + 1);

// All that the start tells, and the entry that was running then.
struct Told {
    explicit Told(IGameInitializer& start) {
        // Progress counts finished entries, so the running one is the next. With 4 entries a
        // progress of 0.5 gives 2, plus one is entry 3. Rounding keeps a product such as 1.9999
        // from naming the entry before.
        listeners += start.ProgressUpdated.Subscribe(
            [this](float progress) { running = Entry(std::lround(progress * float(entries_count)) + 1); });
        for (const auto& [event, name] : {std::pair(&start.ReadyToShowStartWindow, "window"),
                                          {&start.Error, "error"},
                                          {&start.InitializationFinished, "finished"}})
            listeners +=
                event->Subscribe([this, name] { events.push_back(name + (" in " + engine::ToText(running))); });
    }
    // Entries count from 1, and the first runs before any progress is told.
    Entry running{1};
    std::vector<std::string> events;
    // Declared last and so destroyed first, before the members that the handlers write to.
    engine::Subscriptions listeners;
};

// Reads the log of a full start: the entries must finish in the order of their enumeration, and
// only the listed ones may take time.
TEST(StartUp, RunsEveryEntryOnceAndWaitsOnlyWhereItMust) {
    PlayedGame game({}, StartUp::Watch);
    const Told told(game.Get<IGameInitializer>());
    game.FinishStartUp();
    EXPECT_THAT(told.events, testing::ElementsAre("window in ShowStartWindow", finished));

    std::vector<std::string> waiting;
    int number = 0;
    std::string began;
    for (const engine::LogLine& line : game.log.Lines()) {
        // Entries run one after another, so the latest start line belongs to the next finish line.
        if (line.text.starts_with("[GameLoading] Command execution started")) began = line.text;
        if (!line.text.starts_with("[GameLoading] Command execution finished")) continue;
        // The n-th finish line must carry the name of entry n. This catches a swapped, missing or
        // repeated entry.
        const std::string name = engine::ToText(Entry(++number));
        EXPECT_THAT(line.text, testing::HasSubstr(": " + name + "Command; Duration: "));
        // Both lines end in a part after their last semicolon. If these parts differ, the entry
        // did not finish in the moment it began and counts as waiting.
        if (line.text.substr(line.text.rfind(';')) != began.substr(began.rfind(';'))) waiting.push_back(name);
    }
    // Without this check a log with no finish lines would pass the loop unnoticed.
    EXPECT_EQ(number, entries_count);
    // A listed entry may still finish at once. Only waiting by an entry outside the list is an
    // error.
    EXPECT_THAT(waiting,
                testing::IsSubsetOf({"MasterModuleFacadeInitialize", "ServerConfigsInit", "CloudDiagnosticInit",
                                     "BundlesModuleInitialize", "UiSystemInitialization", "BundlePacksLoading",
                                     "PersonalDataConsentInit", "InitializeFacebook", "InitializeIdfa"}));

    // A start after the end finds nothing to run. It logs this error and raises none of the three
    // events again.
    game.ExpectError("Command queue is empty");
    game.Get<IGameInitializer>().Start();
    EXPECT_EQ(told.events.size(), 2u);
}

// Loses the pack "start" once.
struct UnluckyBundles final : packs::loading::IBundlesLoadingFacade {
    // Asks for the concrete class, because the interface is registered to this object itself.
    explicit UnluckyBundles(packs::loading::BundlesLoadingFacade& real) : real(real) {}
    engine::Task<std::string> RunOperationBundles(packs::loading::BundleParameters parameters) override {
        // Noted before the decision below, so the count is 1 during the first request for "start"
        // and the loss happens once.
        asked.push_back(parameters.pack_name);
        // The text is the error of the operation, which makes the entry fail.
        if (parameters.pack_name == "start" && std::ranges::count(asked, "start") == 1) return "Timeout";
        return Real().RunOperationBundles(std::move(parameters));
    }
    bool IsBundlesFetched() const override { return Real().IsBundlesFetched(); }
    bool IsBundlesFetchedInternal() const override { return Real().IsBundlesFetchedInternal(); }
    bundles::references::OperationPointer FetchBundles() override { return Real().FetchBundles(); }
    bundles::references::OperationPointer InternalFetchBundles() override { return Real().InternalFetchBundles(); }
    void SetLogger(std::shared_ptr<core::logging::ILogging> logger, core::logging::FilterState filter) override {
        Real().SetLogger(std::move(logger), filter);
    }
    IBundlesLoadingFacade& Real() const { return real; }

    packs::loading::BundlesLoadingFacade& real;
    std::vector<std::string> asked;
};

TEST(StartUp, GoesOnFromAPackThatDidNotLoad) {
    PlayedGame game(
        [](Application& program) {
            program.services.Add<UnluckyBundles>().As<packs::loading::IBundlesLoadingFacade>();
        },
        StartUp::Watch);
    game.ExpectError("failed: BundlePacksLoadingCommand");
    const Told told(game.Get<IGameInitializer>());
    // Far longer than needed: the queue stands still at the failed entry, however much time
    // passes.
    game.Run(10);
    EXPECT_THAT(told.events, testing::ElementsAre("window in ShowStartWindow", "error in BundlePacksLoading"));
    game.TapOn("Error/Retry");
    game.FinishStartUp();
    // The start window is not announced a second time, so the retry goes on from the failed entry
    // and not from the beginning.
    EXPECT_THAT(told.events,
                testing::ElementsAre("window in ShowStartWindow", "error in BundlePacksLoading", finished));
    auto asked = game.Get<UnluckyBundles>().asked;
    std::erase_if(asked, [](const std::string& pack) { return pack != "start" && pack != "windows"; });
    // The lost pack is asked for again before the next one, and "windows" is not requested while
    // "start" is missing.
    EXPECT_THAT(asked, testing::ElementsAre("start", "start", "windows"));
    // An earlier entry run again by the retry could have counted a second session.
    EXPECT_EQ(game.Get<sessions::ISessionNumberStorage>().SessionNumber(), 1);
}

// The entry needs a service that is registered only after the first failure. This tests an
// exception before the body runs, and then a second Start during the retry.
TEST(StartUp, AnEntryThatThrowsIsTriedAgainButNeverTwiceAtOnce) {
    struct Missing {};
    int tries = 0;
    PlayedGame game(
        [&](Application& program) {
            // The parameter is taken from the container when the entry runs. While it is missing,
            // the body is never entered and the count stays 0.
            AddEntry(program.services, Entry::TimeModuleInit, [&](Missing&) -> engine::Task<> {
                ++tries;
                // Keeps the entry busy for a second, so that the extra Start below meets a running
                // entry.
                co_await engine::Seconds(1);
            });
        },
        StartUp::Watch);
    game.ExpectError("nobody registered");
    game.ExpectError("failed: TimeModuleInitCommand");
    const Told told(game.Get<IGameInitializer>());
    game.Run(3);
    EXPECT_EQ(told.events.back(), "error in TimeModuleInit");

    game.Program().services.Add<Missing>();
    game.TapOn("Error/Retry");
    // The retry is already under way. This call must not run the entry beside itself, which would
    // make the count 2.
    game.Get<IGameInitializer>().Start();
    game.FinishStartUp();
    EXPECT_EQ(tries, 1);
}

struct Go final : InitializeCommand {
    explicit Go(IGameInitializer& start) : start(start) {}
    void Execute() override {
        // Completion runs the following entries inside this call. It returns when they are
        // through, so the log line below comes last.
        OnCompleted();
        engine::Log("test", start.IsFinished() ? "the rest came first" : "the rest came later");
    }
    IGameInitializer& start;
};

TEST(StartUp, WorkThatAnEntryDoesAfterItsCompletionRunsAfterTheRestOfTheQueue) {
    PlayedGame game([](Application& program) { AddEntry<Go>(program.services, Entry::SendPtId); });
    EXPECT_EQ(game.log.Count(LogChannel::Plain, "the rest came first"), 1);
}

TEST(StartUp, GoesOnWhenTheCloudServicesFail) {
    PlayedGame game([](Application& program) {
        program.services.Get<stand_ins::telemetry::CloudDiagnostics>().behaviour.fails_with = "no";
    });
    game.ExpectError("Engine Services Initialization error: no");
    // The device id has to be set even though the initialization failed.
    EXPECT_NE(game.Get<stand_ins::telemetry::CloudDiagnostics>().metadata["static_device_id"], "");
}

TEST(StartUp, GoesOnWhenOutsideServicesNeverAnswer) {
    PlayedGame game([](Application& program) {
        // Each delay is far beyond the length of a test, so a start that waited for any of these
        // services would never reach the game.
        program.services.Get<stand_ins::telemetry::CloudDiagnostics>().behaviour.seconds_of_initialization = 1000;
        program.services.Get<stand_ins::ads::ConsentForm>().behaviour.seconds_of_update = 1000;
        program.services.Get<stand_ins::ads::Mediation>().behaviour.start = stand_ins::ads::Outcome::NeverAnswers;
        program.services.Get<stand_ins::telemetry::Firebase>().behaviour.seconds_of_check = 1000;
        program.services.Get<stand_ins::people::SocialNetwork>().behaviour.seconds_of_init = 1000;
    });
    game.TapOn("StartGame/Play");
    EXPECT_EQ(game.TopWindow(), "Game");
}

// Each case has a limit in seconds: an unreachable network must be noticed quickly, while a faulty
// server may use up its waiting times.
TEST(StartUp, GoesOnWithoutTheServer) {
    using stand_ins::backend::Fault;
    // A first start waits five seconds for the backend to say whether consent is needed.
    const std::pair<Fault, float> cases[]{
        {Fault::None, 6}, {Fault::Absent, 16}, {Fault::Silent, 16}, {Fault::BrokenJson, 16}};
    for (const auto& [fault, longest] : cases) {
        PlayedGame game(
            [&](Application& program) {
                // A server without faults is out of reach, too.
                if (fault == Fault::None) engine::device::SetReachability(engine::device::Reachability::None);
                program.services.Get<stand_ins::backend::Backend>().SetTrouble({.fault = fault});
            },
            StartUp::Watch);
        const engine::LogCapture complaints;
        game.FinishStartUp();
        // Each case has a new game with its own world, so the time counts from the beginning of
        // that start.
        EXPECT_LT(game.World().RealTime(), longest) << engine::ToText(fault);
    }
}

} // namespace
} // namespace app::startup
