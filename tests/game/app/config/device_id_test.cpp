// The device id alone signs in a player without an account. So nobody may learn it but the servers that need it.
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/ads/api/support_center.h"
#include "game/app/api/library_modules.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/core/device_info/device_info.h"
#include "stand_ins/ads/consent_form.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/help_desk/help_desk.h"
#include "stand_ins/reports/reports_server.h"
#include "stand_ins/telemetry/cloud_diagnostics.h"
#include "stand_ins/telemetry/crashlytics.h"
#include "tests/game/played_game.h"
#include "tests/game/project_config_file.h"
#include "tests/library/diagnostics/reports/unzip.h"

namespace app::library_modules {
namespace {

using diagnostics::reports::Unzipped;
using stand_ins::backend::Backend;
using stand_ins::reports::ReportsServer;

// Also when the text is in UTF-16, or scrambled as the library modules do it.
bool Holds(std::string bytes, const std::string& text) {
    // The first pass searches the bytes as they are, the second after Crypt has been run over
    // them. Zero bytes are dropped from a copy, which turns UTF-16 digits and Latin letters into
    // plain ones: 61 00 31 00 reads as "a1". Crypt itself must get the bytes with their zeros
    // still in place.
    for (const bool is_scrambled : {false, true}) {
        if (is_scrambled) core::io::CryptControl(true).Crypt(bytes);
        std::string letters = bytes;
        std::erase(letters, '\0');
        if (letters.find(text) != letters.npos) return true;
    }
    return false;
}

// A play with every log on and all that makes a report. The reports of a release go to a server of their own.
void ExpectOnlyOwnServersToLearnTheId(bool is_release) {
    // Declared before the game, because the listener writes into it for as long as the game runs.
    // As a set it keeps each request name once, however often the request is sent.
    std::set<std::string> requests_with_id;
    engine::Subscription listening;
    PlayedGame game([&](engine::application::Application& program) {
        engine::Dictionary config{{"IsRelease", is_release}, {"LogFilterState", "Full"}, {"IsDebugConsent", true}};
        // Each name is completed to a config key, so "RlvLog" switches on "IsRlvLogEnabled". A log
        // left out here could write the id without the test noticing.
        for (const char* const log :
             {"AnalyticEventsLog", "BundlesLogs", "DataProfileLogs", "DeepLinksLogs", "GeneralConfigsLog", "RlvLog"})
            config["Is" + std::string(log) + "Enabled"] = true;
        WriteProjectConfig(engine::WriteJson(config));
        program.services.Get<ReportsServer>().SetBehaviour(stand_ins::reports::Behaviour::WantsArchives);
        // Looks through the parameters of every call the backend answers, so a new request that
        // carries the id shows up by its name.
        listening = program.services.Get<Backend>().Answering.Subscribe([&](const auto& call, auto&) {
            const std::string sent = engine::WriteJson(call.parameters);
            if (sent.find(engine::device::UniqueId()) != sent.npos) requests_with_id.insert(call.name);
        });
    });
    game.ExpectError("an error that is reported");
    game_foundation::logger::ProjectLogger::LogError("an error that is reported");
    game.Get<ads::support_center::ISupportCenterManager>().ShowConversation();
    game.PressBack();
    game.TapOn("StartGame/Play");
    game.LeaveFor(engine::TimeSpan::Hours(2));
    game.Run(30);

    // The first is the id to be kept private, the second the form of it that outside services may
    // see. The checks below expect the public form at the help desk, in the telemetry and in the
    // consent form.
    const std::string id = engine::device::UniqueId(), known = core::device_info::PublicDeviceId(id);
    EXPECT_EQ(game.Get<IIdsManager>().StaticDeviceId(), id);
    const auto& desk = game.Get<stand_ins::help_desk::HelpDesk>();
    EXPECT_EQ(*desk.user_data.Find("userId"), known);
    EXPECT_EQ(*desk.last_config.Find("customMetadata")->As<engine::Dictionary>().Find("device_id"), known);
    EXPECT_EQ(game.Get<stand_ins::telemetry::Crashlytics>().user_id, known);
    EXPECT_EQ(game.Get<stand_ins::telemetry::CloudDiagnostics>().metadata["static_device_id"], known);
    EXPECT_THAT(game.Get<stand_ins::ads::ConsentForm>().test_devices, testing::ElementsAre(known));
    // The names come out of the set in alphabetical order. A further request that sends the id
    // fails here until it is added on purpose.
    EXPECT_THAT(requests_with_id, testing::ElementsAre("gdpr", "in.anonymous_authorization", "in.get_base_configs"));

    std::size_t archives = 0;
    for (const auto& report : game.Get<ReportsServer>().Received()) {
        const std::string summary = engine::WriteJson(report.request);
        EXPECT_THAT(summary, testing::AllOf(testing::HasSubstr(known), testing::Not(testing::HasSubstr(id))));
        // The archive has to be unpacked first, since compression would hide the id from a plain
        // search.
        const Unzipped archive(report.archive);
        for (const std::string& name : archive.Names()) EXPECT_FALSE(Holds(archive.Bytes(name), id)) << name;
        ++archives;
    }
    // Otherwise the game's own server gets the reports, as "in.submit_crash_reports".
    EXPECT_EQ(archives > 1, is_release);
    for (const engine::LogLine& line : game.log.Lines())
        EXPECT_EQ(line.text.find(id), line.text.npos) << line.sender << ": " << line.text;

    // Closed before the search, so that what the game writes on its way out is searched too.
    game.Close();
    std::set<std::string> files_with_id;
    // Collects folders and not file names, relative to the data folder. A file lying directly in
    // that folder gives the empty string, which is why the expected list begins with one.
    for (const auto& file : std::filesystem::recursive_directory_iterator(engine::files::DataFolder()))
        if (file.is_regular_file() && Holds(*engine::files::ReadFile(file.path()), id))
            files_with_id.insert(file.path().lexically_relative(engine::files::DataFolder()).parent_path().string());
    EXPECT_THAT(files_with_id,
                testing::ElementsAre("", "ApplicationModules/DeviceInfo", "ApplicationModules/SharingDeviceId",
                                     "StandIns/Backend", "StandIns/Collector"));
}

// Both kinds of build are played because their reports take different ways, and a leak could occur
// on just one of them.
TEST(DeviceId, IsToldOnlyToTheGamesOwnServers) {
    for (const bool is_release : {true, false}) {
        SCOPED_TRACE(is_release ? "release" : "no release");
        ExpectOnlyOwnServersToLearnTheId(is_release);
    }
}

} // namespace
} // namespace app::library_modules
