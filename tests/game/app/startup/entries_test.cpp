// What single entries of the start do.
#include <gmock/gmock.h>

#include "game/ads/api/tracking.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/startup.h"
#include "game/app/startup/spare_entries.h"
#include "game/social/facebook/manager.h"
#include "library/profile/profile_module.h"
#include "library/server/client/module/controller.h"
#include "tests/game/played_game.h"

namespace app::startup {
namespace {

using ads::tracking::AppTrackingStatus;
using engine::application::Application;
using StartUp = PlayedGame::StartUp;

// A device that asks its player.
struct AskingDevice final : ads::tracking::IAppTrackingTransparency, ads::tracking::AdSettings {
    // With an unsupported platform the question might never be put, so this device claims support.
    bool IsPlatformSupported() const override { return true; }
    AppTrackingStatus GetAppTrackingStatus() const override { return status; }
    // Only notes the request. The answer never comes by itself: the test has to set the status and
    // raise the completion event.
    void RunStatusRequest() override { is_asking = true; }
    void SetAdvertiserTrackingEnabled(bool is_enabled) override { told.push_back(is_enabled); }

    AppTrackingStatus status = AppTrackingStatus::NOT_DETERMINED;
    bool is_asking = false;
    // Keeps one element for each call, so a second report shows up as well as a wrong one.
    std::vector<bool> told;
};

TEST(StartUpEntries, APlayerWhoRefusesTrackingIsNotTracked) {
    using enum AppTrackingStatus;
    // An open answer counts as tracked. Only the two explicit refusals turn tracking off.
    for (const auto& [answer, is_tracked] :
         {std::pair(AUTHORIZED, true), {NOT_DETERMINED, true}, {DENIED, false}, {RESTRICTED, false}}) {
        PlayedGame game(
            [](Application& program) {
                program.services.Add<AskingDevice>()
                    .As<ads::tracking::IAppTrackingTransparency>()
                    .As<ads::tracking::AdSettings>();
            },
            StartUp::Watch);
        auto& device = game.Get<AskingDevice>();
        // Runs until the start has put its question. Raising the event earlier could find nobody
        // listening.
        ASSERT_TRUE(game.RunUntil([&] { return device.is_asking; }));
        EXPECT_FALSE(game.HasStarted());
        // The status changes before the event, so that whoever reads it on completion sees the
        // answer and not NOT_DETERMINED.
        device.status = answer;
        // The event comes twice on purpose. The second one must neither report again nor disturb
        // the start.
        for (int time = 0; time < 2; ++time) device.StatusRequestCompleted.Raise();
        // No frame is run after the event, so the remaining entries have to finish inside the call
        // that raises it.
        EXPECT_TRUE(game.HasStarted());
        // The braces build a list with one element, so this checks the value and also that it was
        // told once.
        EXPECT_EQ(device.told, std::vector{is_tracked}) << engine::ToText(answer);
    }
}

// Fails its first start, and every login.
struct UnsteadyNetwork final : social::facebook::FacebookWrapperManager {
    using FacebookWrapperManager::FacebookWrapperManager;
    // Throws after a frame has passed, so the failure comes out of a suspended task and not out of
    // the call itself. The count rises on each try: the first fails, the second ends normally.
    engine::Task<> Init(const social::facebook::FacebookWrapperConfigModel&) override {
        co_await engine::NextFrame();
        if (++starts == 1) throw engine::StateError("no library");
    }
    engine::Task<> RestoreLogin() override {
        // Reads the pointer without a check, so the test must set it before the first frame runs.
        logins.push_back(start->IsFinished() ? "after the start" : "during the start");
        // The login is still pending for a second before it fails, which would hold up a start
        // that waited for it.
        co_await engine::Seconds(1);
        throw engine::StateError("no login");
    }

    IGameInitializer* start = nullptr;
    int starts = 0;
    std::vector<std::string> logins;
};

TEST(StartUpEntries, ALoginIsRestoredWithoutDelayingTheStart) {
    PlayedGame game(
        [](Application& program) {
            program.services.Add<UnsteadyNetwork>().As<social::facebook::IFacebookWrapperManager>();
        },
        StartUp::Watch);
    // The program builds the network itself, so the link to the start can only be added
    // afterwards, while nothing has run yet.
    game.Get<UnsteadyNetwork>().start = &game.Get<IGameInitializer>();
    for (const char* const error : {"no library", "failed: InitializeFacebookCommand", "no login"})
        game.ExpectError(error);
    game.Run(2);
    game.TapOn("Error/Retry");
    game.Run(2);
    // One element proves two things: the failed first try restored no login, and the retry did so
    // once, when the start was over.
    EXPECT_THAT(game.Get<UnsteadyNetwork>().logins, testing::ElementsAre("after the start"));
    // The failed login is logged, but it must not bring the error window back.
    EXPECT_FALSE(game.Sees("Error"));
}

TEST(StartUpEntries, EntriesThatTheStartLeavesOutCanBeRegistered) {
    PlayedGame game(
        [](Application& program) {
            // The first value chooses the place in the queue, the function the work done there.
            // The names of the two need not agree.
            AddEntry(program.services, Entry::TimeModuleInit, GameLoadingScreenModuleStart);
            AddEntry(program.services, Entry::MigrationCompleted, TutorialDisable);
            AddEntry(program.services, Entry::SendPtId, InitializeCalendar);
        },
        StartUp::Watch);
    game.FinishStartUp();
    EXPECT_THAT(game.Get<events::calendar::ICalendarManager>().AvailableItems(),
                testing::ElementsAre("daily_bonus_event_7d"));
    // The task is kept, so that its outcome can be read after it has ended.
    const auto shown = game.Get<game_loading_screen::IGameLoadingScreenModuleFacade>().ShowLoadingScreen();
    ASSERT_TRUE(game.RunUntil([&] { return shown.IsDone(); }, 2));
    // A task that failed is done as well. Reading the result is what brings out its exception.
    EXPECT_NO_THROW(shown.Result());
}

TEST(StartUpEntries, AFailingModuleSetUpIsLoggedAndTheStartGoesOn) {
    PlayedGame game([](Application& program) {
        // The plus sign turns the lambda into a plain function pointer.
        library_modules::ConfigureModule<server::RlvClientController>(
            program.services, +[](server::RlvClientBuilder&) { throw engine::StateError("a bad wish"); });
    });
    game.ExpectError("a bad wish");
    // The module has to exist although its configuration threw.
    EXPECT_TRUE(library_modules::NetworkObserver(game.Get<library_modules::IMasterModuleController>()));
}

void WithoutProfile(Application& program) {
    using library_modules::IMasterModuleController;
    // Registers a controller of its own, built from the usual module list without the profile.
    program.services.Add<IMasterModuleController>([](engine::Container& services) {
        auto modules = core::modules::ModulesOf(services);
        // The entry holds a pointer to type information, so the types are compared by value and
        // not by address.
        std::erase_if(modules, [](const auto& module) { return *module.module == typeid(profile::IDataProfile); });
        return std::make_unique<IMasterModuleController>(services.Get<engine::assets::Assets>(), modules);
    });
}

TEST(StartUpEntries, TheStartFailsWithoutAProfileInsteadOfLosingProgress) {
    PlayedGame game(WithoutProfile, StartUp::Watch);
    const engine::LogCapture complaints;
    game.Run(3);
    game.TapOn("Error/Retry");
    game.Run(1);
    // One failure comes from the first run and one from the retry, so trying again does not skip
    // the entry.
    EXPECT_EQ(complaints.Count(engine::LogChannel::Error, "failed: SaveManagerInitCommand"), 2);
    EXPECT_TRUE(game.Sees("Error/Retry"));
}

} // namespace
} // namespace app::startup
