/*
 * Checks what the game knows about its own version, its ids and its past. Version texts become
 * numeric codes, which decide whether an update is due and which version a player first installed.
 * Ids left behind by the previous edition are searched for in its database file and passed on
 * once. The tests that need a whole game prepare it through a function that runs at every start of
 * the program, so the same preparation also applies after a restart.
 */
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "game/app/api/library_modules.h"
#include "game/app/config/force_update_manager.h"
#include "game/app/config/previous_edition.h"
#include "game/app/config/version_manager.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/played_game.h"

namespace app {
namespace {

using engine::application::Application;

// The parts weigh 1000000, 10000, 100 and 1, so 3.2.24 gives 3000000 + 20000 + 2400. A fifth part
// is ignored and a part that is no number counts as 0. A part above 99 carries over: 1.100 gives
// 1000000 + 1000000. The sum wraps at 32 bits, so 5000000000 becomes 705032704.
TEST(Versions, HaveCodes) {
    const std::pair<const char*, int> cases[]{{"3.2.24", 3022400}, {"3.2.24.5.9", 3022405}, {"3.2.x", 3020000}, {"", 0},
                                              {"1.100", 2000000},  {"5000.0", 705032704}};
    for (const auto& [text, code] : cases) EXPECT_EQ(versions::GetVersionCode(text), code) << text;
}

TEST(Versions, TheFirstInstalledVersionIsRememberedThroughUpdates) {
    std::string running = "3.2.30";
    PlayedGame game([&](Application& program) {
        // Read by reference at every start, so changing the variable between Kill and Start acts
        // as an update of the installed game.
        program.services.Get<versions::DeviceVersionProvider>().version_string = running;
    });
    const engine::DateTime installed = game.Get<versions::IVersionManager>().RegistrationDate();
    // An hour passes, so a registration date taken anew in the second run would miss the tolerance
    // of one second below.
    game.LeaveFor(engine::TimeSpan::Seconds(3600));
    game.Kill();
    running = "3.2.31";
    game.Start();
    const auto& versions = game.Get<versions::IVersionManager>();
    EXPECT_EQ(versions.CurrentVersionCode(), 3023100);
    EXPECT_EQ(versions.InstalledVersionCode(), 3023000);
    EXPECT_EQ(versions.MigrationVersion(), engine::Version::Parse("3.2.30"));
    EXPECT_TRUE(versions.IsVersionWasInstalled("3.2.30") && versions.IsVersionWasInstalled("3.2.31"));
    EXPECT_LT(std::abs((versions.RegistrationDate() - installed).TotalSeconds()), 1);
}

TEST(ForceUpdate, IsDecidedOnceForEachRun) {
    using enum force_update::ForceUpdateStates;
    // The running version has code 100. A higher recommended version asks for an update until it
    // has been shown once, while a higher supported version keeps demanding it. An entry for
    // another platform has no effect, even with higher numbers.
    const std::tuple<const char*, int, int, force_update::ForceUpdateStates, force_update::ForceUpdateStates> cases[]{
        {"googleplay", 100, 100, UpToDate, UpToDate},
        {"googleplay", 100, 101, NeedUpdate, UpToDate},
        {"googleplay", 101, 0, NeedForceUpdate, NeedForceUpdate},
        {"ios", 101, 101, UpToDate, UpToDate}};
    const engine::LogCapture log;
    for (const auto& [platform, supported, recommended, state, once_shown] : cases) {
        force_update::ForceUpdateManager updates;
        updates.Initialize({.platforms_data = {{.platform_id = platform,
                                                .application_url = "",
                                                .min_supported_version = supported,
                                                .min_recommended_version = recommended}}},
                           100);
        // These numbers would force an update in every case, so the expected states hold only if a
        // second Initialize changes nothing.
        updates.Initialize({.platforms_data = {{.platform_id = "googleplay",
                                                .application_url = "",
                                                .min_supported_version = 999,
                                                .min_recommended_version = 999}}},
                           100);
        EXPECT_EQ(updates.ForceUpdateState(), state);
        updates.Show();
        EXPECT_EQ(updates.ForceUpdateState(), once_shown);
        updates.OpenUpdatePage();
    }
    EXPECT_EQ(log.Count(engine::LogChannel::Error), 0);
}

// Puts the text where the old database is looked for and points the manager at it. The text need
// not be a real database, because the ids are searched for in the raw content.
PlayedGame::Begin WithOldDatabase(std::string text) {
    return [=](Application& program) {
        const auto file = engine::files::DataFolder() / "jsb.sqlite";
        std::filesystem::create_directories(file.parent_path());
        engine::files::WriteFile(file, text);
        program.services.Get<migration::CocosMigrationManager>().old_database = file;
    };
}

TEST(PreviousEdition, IdsAreFoundInItsDatabase) {
    using namespace std::string_literals;
    // The first text needs the s suffix, since a plain literal would end at its zero byte. An
    // empty id, an fb_uid with a letter, a pt_uid without the leading "pt" and a value without its
    // closing quote all yield an empty id. The order of the two keys does not matter.
    const std::array<std::string, 3> cases[]{{"SQLite\0\xff{\"pt_uid\":\"pt123\",\"fb_uid\":\"987\"}"s, "pt123", "987"},
                                             {R"("pt_uid":"","fb_uid":"12a")", "", ""},
                                             {R"("fb_uid":"5","pt_uid":"123")", "", "5"},
                                             {R"("name":"pt1","pt_uid":"pt2)", "", ""}};
    PlayedGame game;
    EXPECT_FALSE(game.Get<migration::ICocosMigrationManager>().IsMigrationNeeded());
    for (const auto& [text, pt_uid, fb_uid] : cases) {
        WithOldDatabase(text)(game.Program());
        auto& ids = game.Get<migration::CocosMigrationManager>();
        ids.Init();
        EXPECT_EQ(ids.PtUid(), pt_uid);
        EXPECT_EQ(ids.FbUid(), fb_uid);
    }
}

TEST(PreviousEdition, TheIdsAreSentToServerAndStatisticsOnce) {
    std::vector<std::string> told, migrated;
    engine::Subscriptions listeners;
    // The old database is written again before the second run, so it is not a missing file that
    // keeps that run from sending the ids twice.
    PlayedGame game([&](Application& program) {
        WithOldDatabase(R"("pt_uid":"pt123","fb_uid":"987")")(program);
        listeners += program.services.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
            [&](const game_foundation::custom_events::CustomEventData& event, auto&) {
                if (event.event_type == game_foundation::custom_events::CustomEventTriggerType::SendPtId)
                    told.push_back(engine::WriteJson(*event.params));
            });
        listeners +=
            program.services.Get<stand_ins::backend::Backend>().Answering.Subscribe([&](const auto& call, auto&) {
                if (call.name == "in.start_migration") migrated.push_back(engine::WriteJson(call.parameters));
            });
    });
    game.Run(20);
    game.Kill();
    game.Start();
    game.Run(5);
    EXPECT_THAT(told, testing::ElementsAre(R"({"plumtile_id":"pt123","fb_id":"987"})"));
    EXPECT_THAT(migrated, testing::ElementsAre(testing::HasSubstr("\"987\"")));
}

TEST(LibraryModules, AreFoundOnlyOnceTheyAreInitialized) {
    // Watch hands over the game before its start-up is finished, which is the only time when the
    // ids and the network observer can be seen missing.
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    const auto& ids = game.Get<library_modules::IIdsManager>();
    const auto& project = game.Get<project_config::IProjectConfig>();
    const auto& registry = game.Get<library_modules::IMasterModuleController>();
    EXPECT_FALSE(ids.UserId() || ids.StaticDeviceId() || project.IsRelease() ||
                 library_modules::NetworkObserver(registry));
    EXPECT_EQ(ids.ServerSid(), "");
    game.FinishStartUp();
    game.Run(1);
    EXPECT_TRUE(project.IsRelease() && library_modules::NetworkObserver(registry));
    for (const auto& id : {ids.UserId(), ids.ProfileUid(), ids.SharingDeviceId(), ids.StaticDeviceId()})
        EXPECT_NE(id.value_or(""), "");
    EXPECT_NE(ids.ServerSid(), "");
}

} // namespace
} // namespace app
