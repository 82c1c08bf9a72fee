#include "engine/files/preferences.h"
#include "library/core/io/common_io.h"
#include "library/diagnostics/controller.h"
#include "library/diagnostics/frame/records.h"
#include "library/diagnostics/lags/lags_module.h"
#include "library/diagnostics/room.h"
#include "tests/library/diagnostics/built_center.h"

namespace diagnostics {
namespace {

using namespace testing;
namespace fs = std::filesystem;
using Told = std::vector<std::string>;

// --- building ---

using CenterBuilding = BuiltCenter;

struct TellingNode final : BuilderNode {
    TellingNode(Told& told, std::string name, Order order, std::string error = {}, Failure failure = {})
        : BuilderNode(order, failure), told(told), name(std::move(name)), error(std::move(error)) {}
    std::string Name() const override { return name; }
    std::string OnValidate() override { return error; }
    void OnBuild() override {
        told.push_back("build " + name);
        Center().Services().runner.Register(&name, [] { throw engine::StateError("stumbled"); });
        Center().Services().runner.Register(this, [this] { told.push_back("run " + name); });
    }
    void OnCrossBuild() override { told.push_back("cross " + name); }
    void OnEndBuild() override { told.push_back("end " + name); }
    void OnClear() override { told.push_back("clear " + name); }
    Told& told;
    std::string name, error;
};

TEST_F(CenterBuilding, BuildsNodesInOrderAndLeavesOutInvalidOnes) {
    Told told;
    Start([&](DiagnosticCenterBuilder& builder) {
        builder.AddNode(std::make_unique<TellingNode>(told, "b", BuilderNode::Order::Glitches));
        builder.AddNode(std::make_unique<TellingNode>(told, "bad", BuilderNode::Order::AppStates, "no id"));
        builder.AddNode(std::make_unique<TellingNode>(told, "a", BuilderNode::Order::Reports));
        EXPECT_THROW(builder.AddNode(std::make_unique<logs::LogsBuilder>()), engine::KeyError);
    });
    EXPECT_THAT(told, ElementsAre("build a", "build b", "cross a", "cross b", "run a", "run b", "end a", "end b"));
}

TEST_F(CenterBuilding, FailsForAnInvalidCriticalNodeAndWithoutAConfig) {
    Told told;
    Start([&](DiagnosticCenterBuilder& builder) {
        builder.AddNode(std::make_unique<TellingNode>(told, "a", BuilderNode::Order::Reports));
        builder.AddNode(std::make_unique<TellingNode>(told, "b", BuilderNode::Order::Glitches, "no id",
                                                      BuilderNode::Failure::StopsTheBuild));
    });
    EXPECT_FALSE(center);
    EXPECT_THAT(told, ElementsAre("clear b", "clear a"));
    EXPECT_THROW(DiagnosticCenterBuilder().Build(), engine::ArgumentError);
}

TEST(OldDiagnosticsConfig, SettingsOfTheOldFormatCanBeCopied) {
    engine::TypeList types;
    RegisterTypes(types);
    const engine::Type& type = *types.Find("diagnostics.LoggerConfigurationData");
    const auto old = std::dynamic_pointer_cast<LoggerConfigurationData>(type.share());
    type.Read(
        {{"AllSelectedTags", engine::List{"Net"}}, {"IsUploadFileToServerEnable", false}, {"MaxCountArchives", 7}},
        old.get(), nullptr);
    Config config;
    config.CopyFromOldAssetFormat(*old);
    EXPECT_THAT(config.all_selected_tags, ElementsAre("Net"));
    EXPECT_FALSE(config.is_create_report_from_logs_for_upload_enable);
    EXPECT_EQ(config.max_count_reports, 7);
    EXPECT_EQ(config.max_count_sessions, 3);
    EXPECT_THAT(old->ToString(), HasSubstr("AllSelectedTags = {Net, } | "));
}

struct ServerConfig final : core::modules::IConfigControl {
    std::string Name() const override { return "server"; }
    std::shared_ptr<const Parameters> GetParameters() const override { return values.GetParameters(); }
    bool IsLoaded() const override { return is_loaded; }
    engine::Task<> LoadTask() override {
        co_await engine::NextFrame();
        throw engine::StateError("offline");
    }
    ConfigController values;
    bool is_loaded = false;
};

TEST_F(CenterBuilding, OnlyInDebugModeTheStartWaitsForTheServersConfig) {
    namespace keys = core::modules::keys;
    for (const bool is_release : {true, false}) {
        engine::scene::World own_world;
        core::modules::DynamicParametersObserver shared;
        shared.SetParameter(keys::is_release, is_release);
        shared.SetParameter(keys::project_uid, "grove");
        shared.SetParameter(keys::base_config_getter, [](auto&) { return std::make_shared<ServerConfig>(); });
        const auto controller = std::make_shared<DiagnosticCenterController>(shared);
        controller->SetDebugMode(true);
        controller->AddPostBuildCallback([](DiagnosticCenterBuilder& builder) { builder.SetConfig({}); });
        const auto task = controller->Initialize();
        EXPECT_EQ(task->IsSuccess(), is_release);
        own_world.Step(0.01f);
        ASSERT_TRUE(task->IsSuccess());
        EXPECT_EQ(controller->GetModule()->Parameters().is_debug_mode, !is_release);
        EXPECT_EQ(shared.GetParameter(keys::logger), controller->GetModule()->Logs->Logger());
    }
}

// --- configuration ---

using CenterConfiguration = BuiltCenter;

struct Reader final : IParametersUpdate {
    Reader(Told& told, std::string name) : told(told), name(std::move(name)) {}
    void OnUpdateParameters(const Parameters& parameters) override {
        told.push_back(name + " " + parameters.Get<std::string>("timeToAnr", "-") + " " +
                       parameters.Get<std::string>("maxCountReports", "-"));
    }
    Told& told;
    std::string name;
};

TEST_F(CenterConfiguration, AConfigThatComesLaterTellsListenersOnlyItsOwnKeys) {
    Told told;
    Reader a(told, "a"), b(told, "b"), late(told, "late");
    const auto server = std::make_shared<ServerConfig>();
    Start([&](DiagnosticCenterBuilder& builder) {
        builder.SetExternalConfig(server);
        for (Reader* const reader : {&a, &b, &a}) builder.Module().Configuration().Updater().Registry(*reader);
    });
    server->values.SetData({{"timeToAnr", 7}});
    server->is_loaded = true;
    server->ConfigLoaded.Raise();
    center->Configuration().Updater().Registry(late);
    EXPECT_THAT(told, ElementsAre("b 15 10", "a 15 10", "b 7 -", "a 7 -", "late 7 10"));
    EXPECT_EQ(center->Configuration().Config()->Name(), "HybridConfig(server_vs_default)");
}

// --- sessions ---

using CenterSessions = BuiltCenter;

TEST_F(CenterSessions, NumbersGoOnWhileTheFileOrThePreferencesAreIntact) {
    engine::files::Preferences preferences(folder.path / "preferences");
    const auto run = [&](int games_number) {
        SessionsController counters(preferences);
        DiagnosticCenterModule::StartHook(counters);
        Start([&](auto& builder) { builder.SetSessionsController(counters).SetSessionNumber(games_number); });
        const SessionManager& session = center->Sessions();
        return std::array{session.StartAppSession(), session.ModuleSession(), center->Parameters().CurrentSession()};
    };
    EXPECT_THAT(run(-1), ElementsAre(1, 1, 1));
    EXPECT_THAT(run(40), ElementsAre(2, 2, 40));
    engine::files::WriteFile(Paths::SessionsFilePath(), "broken");
    EXPECT_THAT(run(5), ElementsAre(3, 3, 41));
    preferences.Delete("ModuleSession::DiagnosticCenter");
    EXPECT_THAT(run(5), ElementsAre(4, 4, 42));
    EXPECT_THAT(NamesIn(center->Sessions().InfoDirectory()), UnorderedElementsAre("__Crypt__.txt", "__Sessions__.txt"));
}

TEST_F(CenterSessions, AnEarlierSessionIsFoundByItsNumberAndKnowsWhetherItIsScrambled) {
    config.max_count_sessions = 0;
    for (int number = 1; number <= 12; ++number) {
        config.crypt_files_enable = number != 1;
        Start();
    }
    Configure({{"cryptFilesEnable", false}});
    EXPECT_TRUE(center->Sessions().IsCrypt());

    const auto first = SessionManager::GetSessionData(1);
    ASSERT_TRUE(first);
    EXPECT_THAT(first->SessionDirectory().filename().string(), StartsWith("[1][3.2.30][Date_2026-0"));
    EXPECT_FALSE(first->IsCrypt());
    EXPECT_TRUE(SessionManager::GetSessionData(12)->IsCrypt());
    EXPECT_FALSE(SessionManager::GetSessionData(13));
}

TEST_F(CenterSessions, CleaningKeepsTheRunningSessionAndOtherFolders) {
    Start();
    fs::create_directories(Paths::SessionsPath() / "notes");
    fs::create_directories(Paths::SessionsPath() / "[99][Date_later]");
    Configure({{"maxCountSessions", 1}});
    EXPECT_THAT(NamesIn(Paths::SessionsPath()), UnorderedElementsAre("notes", StartsWith("[1]")));
}

TEST_F(CenterSessions, AYearOfDailyRunsLeavesTheFilesOfTheLastTen) {
    const int days = LONG_RUNS ? 365 : 30;
    for (int day = 0; day < days; ++day) {
        now = now + engine::TimeSpan::Days(1);
        Start([](DiagnosticCenterBuilder& builder) { builder.Node<lags::MonitorLagsBuilder>(); });
        center->MonitorLags->SetActiveDetect(true);
        DebugEx::LogWarning("a day in the grove");
        Step(2, 2);
        world->SetPaused(true);
    }
    const std::string oldest = "[" + std::to_string(days - 9) + "]";
    EXPECT_THAT(NamesIn(Paths::SessionsPath()), AllOf(SizeIs(10), Contains(StartsWith(oldest)), Each(Ge(oldest))));
    EXPECT_THAT(TextOf("Lags/__AllLags__.txt"), HasSubstr("BigSpikeDetector"));
    using core::io::CommonIO;
    // Six files of each run, one with the counters, and the storage that every library module has.
    EXPECT_THAT(CommonIO::GetFiles(folder.path, "*", CommonIO::Search::AllDirectories), SizeIs(10 * 6 + 2));
}

// --- files ---

using CenterFiles = BuiltCenter;

TEST_F(CenterFiles, AScrambledFileStaysReadableAfterAWriteThatFailedHalfWay) {
    Start();
    const Path file = center->Sessions().SessionDirectory() / "text";
    FileControlWithCrypt store(true, FileControlWithCrypt::Mode::Append, Encoding::Utf8);
    store.Write(file, "one ");
    {
        const NearlyFullDisk disk(7);
        EXPECT_FALSE(store.Write(file, "two and more"));
    }
    store.Write(file, " three");
    EXPECT_EQ(TextOf("text"), "one two three");
    EXPECT_THAT(*engine::files::ReadFile(file), Not(HasSubstr("three")));
}

TEST_F(CenterFiles, EveryScrambledRecordCanBeReadByItself) {
    const JsonFileControlWithCrypt store(true);
    StateInfo<bool> state;
    state.Set(true, 0.25f, 7);
    for (const char* name : {"a", "b"}) store.Write(folder.path / name, state);
    EXPECT_EQ(store.Read<StateInfo<bool>>(folder.path / "b")->time_changed, ".250");
    EXPECT_EQ(engine::files::ReadFile(folder.path / "b"), Converter::ToBinaryJsonWithCrypt(state, CryptControl(true)));
    EXPECT_FALSE(JsonFileControlWithCrypt(false).Read<StateInfo<bool>>(folder.path / "b"));
    EXPECT_FALSE(store.Write({}, state));
}

// --- services ---

using CenterServices = BuiltCenter;

TEST_F(CenterServices, UpdatesGoOnWhenAnotherOneFails) {
    int updates = 0;
    Start([&](DiagnosticCenterBuilder& builder) {
        Updater& updater = builder.Module().Services().app_helper.Updater();
        updater.SetInterval(2);
        updater.Register(this, [] { throw engine::StateError("stumbled"); });
        for (int twice = 0; twice < 2; ++twice) updater.Register(&updates, [&] { ++updates; });
    });
    Step(0.25f, 20);
    EXPECT_EQ(updates, 3);
    center->Services().app_helper.Updater().UnRegister(&updates);
    Step(0.25f, 20);
    EXPECT_EQ(updates, 3);
}

TEST_F(CenterServices, EverythingIsSavedWhenThePlayerLeavesAlsoWhenOneSaveFails) {
    Start();
    SaveControl& control = center->Services().save_control;
    int saves = 0;
    const auto failing = control.NeedSaveEvent.Subscribe([] { throw engine::StateError("stumbled"); });
    const auto counting = control.NeedSaveEvent.Subscribe([&] { ++saves; });
    world->SetFocus(false);
    control.Save();
    world->SetFocus(true);
    EXPECT_EQ(saves, 1);
    std::thread([&] { control.Save(); }).join();
    control.Save();
    world->Quit();
    EXPECT_EQ(saves, 3);
}

} // namespace
} // namespace diagnostics
