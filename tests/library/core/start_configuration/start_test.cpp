// The first modules of a run: who the device is, where the server is and what this build is.
#include <gmock/gmock.h>

#include "engine/base/guid.h"
#include "engine/files/lasting.h"
#include "library/core/build_parameters/build_parameters.h"
#include "library/core/device_info/device_info.h"
#include "library/core/modules/master_module.h"
#include "library/core/room.h"
#include "library/core/start_configuration/start_configuration_controller.h"
#include "tests/engine/files/temporary_folder.h"

namespace core {
namespace {

using engine::LogChannel;
using logging::FilterState;
using modules::ModuleTypeInfo;
using start_configuration::Config;
using start_configuration::StartConfigurationController;
namespace keys = modules::keys;

// The answers of the server.
struct Server {
    std::optional<std::string> project_config;
    // With fails set, GetBaseConfig throws and there is no remote config to ask.
    bool is_cached = false, fails = false;
    // Stays open until a test calls TrySet or TryFail, which lets a test look at the start while
    // it is waiting.
    engine::Completion<> answer;
    std::string local_path;
} server;

// Holds no state of its own and looks into server at each call, so a test can change the answers
// after the start has begun.
struct RemoteConfig : start_configuration::IRemoteConfig {
    void Init(const std::string& local_config_path) override { server.local_path = local_config_path; }
    bool IsExistRemoteCache() const override { return server.is_cached; }
    engine::Task<> UpdateConfigFromRemote() override { return server.answer.Task(); }
    std::optional<std::string> GetConfig() const override { return server.project_config; }
};

struct GeneralConfigs {};
class GeneralConfigsController : public modules::ModuleController<GeneralConfigs>,
                                 public start_configuration::IGeneralConfigsController {
public:
    explicit GeneralConfigsController(modules::DynamicParametersObserver&) {}
    std::string Id() const override { return "GeneralConfigs"; }
    std::shared_ptr<start_configuration::IRemoteConfig> GetBaseConfig(const std::string&, const std::string&) override {
        if (server.fails) throw engine::StateError("no device");
        return std::make_shared<RemoteConfig>();
    }

private:
    // The module is there at once, so waiting in these tests can only come from the server's
    // answer.
    engine::Task<std::shared_ptr<GeneralConfigs>> StartProcessCreateModule() override {
        return std::make_shared<GeneralConfigs>();
    }
};

// Gives each test its own data folder, server answers and shared parameters. A test adjusts
// config, server or the file on the device and then calls Begin, as often as it likes.
struct Start : testing::Test {
    Start() {
        engine::files::SetDataFolder(folder.path);
        // The server is a global, so without this the answers of one test would reach the next.
        server = {};
        shared.SetParameter(keys::general_configs, std::make_shared<GeneralConfigsController>(shared));
        config.build_config.release_server_url = std::string("release");
        config.build_config.test_server_url = std::string("test");
    }
    // A test may end with the server's answer still open. The destructor body runs before the
    // members are destroyed, so the waiting tasks go while the objects they use still exist.
    ~Start() override { engine::DropAllTasks(); }

    // Makes a new controller over the same shared parameters, so what an earlier start published
    // is still there. The callback hands over config as it is at that moment; changes made to it
    // before Begin take effect.
    void Begin() {
        controller = std::make_shared<StartConfigurationController>(shared);
        controller->AddPostBuildCallback([this](auto& builder) { builder.SetConfig(config); });
        controller->Initialize();
    }
    // Puts the published parameters into one line for comparison, such as "release at own" or "no
    // release at test logs Debug". The part about logs is left out when no filter state is set.
    std::string Published() const {
        const auto filter = shared.GetLoggerFilterState("");
        return (shared.GetParameter(keys::is_release) ? "release at " : "no release at ") +
               shared.GetParameter(keys::server_url) + (filter ? " logs " + engine::ToText(*filter) : "");
    }

    // Declared first and so destroyed last, after the controller and the parameters that may use
    // files in it.
    TemporaryFolder folder;
    engine::LogCapture console;
    modules::DynamicParametersObserver shared;
    Config config;
    std::shared_ptr<StartConfigurationController> controller;
};

// A setting is either a plain value or an object with "enabled" and "value"; when it is disabled
// or its value is null, the build decides. A log filter given as a list of names ends up as Debug
// for "Critical, Debug, Default". As a number, 255 means Full and 3 Critical, while 7 is ignored;
// the text "7" is accepted.
TEST_F(Start, PrefersTheFileOnTheDeviceToTheServerAndBothToTheBuild) {
    struct Case {
        std::string on_device, on_server, published;
    };
    // A file with settings replaces the server's answer as a whole: in the fourth row the file
    // speaks of IsRelease alone, and still the server's "unseen" address is not used. An empty,
    // broken or "{}" file leaves the word to the server. When IsRelease becomes false and no
    // address is given, the build's test address is published.
    const Case cases[] = {
        {"", "", "release at release"},
        {"{}", R"({"IsRelease": false})", "no release at test"},
        {"broken", R"({"ServerUrl": "own"})", "release at own"},
        {R"({"IsRelease": false})", R"({"ServerUrl": "unseen"})", "no release at test"},
        {R"({"IsRelease": {"enabled": true, "value": false}, "ServerUrl": {"enabled": false, "value": "off"}})", "",
         "no release at test"},
        {R"({"IsRelease": {"enabled": true, "value": null}})", "", "release at release"},
        {R"({"LogFilterState": "Debug"})", "", "release at release logs Debug"},
        {R"({"LogFilterState": "Critical, Debug, Default"})", "", "release at release logs Debug"},
        {R"({"LogFilterState": 255})", "", "release at release logs Full"},
        {R"({"LogFilterState": 7})", "", "release at release"},
        {R"({"LogFilterState": "7"})", "", "release at release logs 7"},
        {R"({"LogFilterState": {"enabled": true, "value": 3}})", "", "release at release logs Critical"},
    };
    for (const Case& wanted : cases) {
        engine::files::WriteFile(folder.path / "ProjectConfig.cfg", wanted.on_device);
        server.project_config = wanted.on_server;
        // The parameters outlive the controller, and a start keeps what it finds there unless the
        // project config says otherwise. Without the removal a row would see the results of the
        // row before.
        shared.RemoveParameter(keys::server_url);
        shared.RemoveParameter(keys::is_release);
        shared.RemoveParameter(keys::logger_filter_state);
        Begin();
        EXPECT_EQ(Published(), wanted.published) << wanted.on_device << wanted.on_server;
    }
}

TEST_F(Start, NoAnswerOfTheServerSwitchesEncryptionOff) {
    // The https here matters: in the table above the server may set the plain address "own",
    // because the build's address there is not encrypted.
    config.build_config.release_server_url = std::string("https://release");
    // Neither an http address nor one without a scheme may replace the https address of the build,
    // whether given plainly or as an object with "enabled".
    for (const char* const address : {R"("http://own")", R"({"enabled": true, "value": "own"})"}) {
        server.project_config = R"({"IsDebugMenuEnabled": true, "ServerUrl": )" + std::string(address) + "}";
        shared.RemoveParameter(keys::server_url);
        Begin();
        EXPECT_EQ(Published(), "release at https://release");
        // The refused address is taken out of the project config, while the other settings of the
        // same answer stay in force.
        EXPECT_FALSE(controller->GetModule()->GetProjectConfig().GetParametersAsDictionary().Has("ServerUrl"));
        EXPECT_TRUE(controller->GetModule()->GetProjectConfig().Get<bool>("IsDebugMenuEnabled"));
    }
    // The scheme is recognised in capitals too, and the address is published as written. The old
    // address needs no removal, as the project config overrides it.
    server.project_config = R"({"ServerUrl": "HTTPS://own"})";
    Begin();
    EXPECT_EQ(Published(), "release at HTTPS://own");
    // The rule binds the server's answer and not the file on the device, which may name an http
    // address.
    engine::files::WriteFile(folder.path / "ProjectConfig.cfg", R"({"ServerUrl": "http://my.server"})");
    Begin();
    EXPECT_EQ(Published(), "release at http://my.server");
}

TEST_F(Start, TellsWhyAFileOnTheDeviceChangesNothing) {
    // The closing brace is missing. The warning says where reading stopped, so that whoever wrote
    // the file can find the place.
    engine::files::WriteFile(folder.path / "ProjectConfig.cfg", R"({"ServerUrl": "https://my.server")");
    Begin();
    EXPECT_EQ(console.Count(engine::LogChannel::Warning, "ProjectConfig.cfg is ignored: JSON, line 1, column"), 1);
    engine::files::WriteFile(folder.path / "ProjectConfig.cfg", "{}");
    Begin();
    // The log is kept for the whole test, so one is still the warning from before: an empty object
    // is valid and brings no new one.
    EXPECT_EQ(console.Count(engine::LogChannel::Warning, "ProjectConfig.cfg"), 1);
}

TEST_F(Start, LeavesAloneWhatOthersDecidedUnlessTheProjectConfigSaysOtherwise) {
    // Set before the start, as another module might do. Both values must survive an answer that
    // does not mention them.
    shared.SetParameter(keys::is_release, false);
    shared.SetParameter(keys::logger_filter_state, FilterState::Full);
    Begin();
    // The address was not set, so it is still filled in, and it is the build's release address
    // although is_release is false.
    EXPECT_EQ(Published(), "no release at release logs Full");
    // Once the start has run, the choice can no longer be changed through the controller.
    EXPECT_THROW(controller->SetIsRelease(true), engine::StateError);

    // Values named by the project config do replace what was set before, unlike those of the
    // build.
    server.project_config = R"({"IsRelease": true, "LogFilterState": "Critical", "IsDebugMenuEnabled": true})";
    Begin();
    EXPECT_EQ(Published(), "release at release logs Critical");
    // The answer is emptied so that a second load would be noticed: IsDebugMenuEnabled would be
    // missing below.
    server.project_config = "{}";
    EXPECT_TRUE(controller->GetModule()->Load()->IsSuccess()) << "it is not loaded a second time";
    const auto& project_config = controller->GetModule()->GetProjectConfig();
    EXPECT_TRUE(project_config.Get<bool>("IsDebugMenuEnabled"));
    // As a string a bool is spelled "True", not "true" as in JSON.
    EXPECT_EQ(project_config.GetAllParametersAsStrings().at("IsDebugMenuEnabled"), "True");
    EXPECT_FALSE(project_config.CastTo<start_configuration::BuildConfig>().log_filter_state.HasValue());
}

TEST_F(Start, WaitsForTheServerOnlyWhenConfiguredTo) {
    config.build_config.wait_load_remote_config_only_if_non_cached = true;
    Begin();
    EXPECT_EQ(server.local_path, "ProjectConfig");
    // Nothing is cached and the answer is open, so the start has to wait.
    EXPECT_TRUE(controller->GetInitTask()->IsProcess());
    // The config must be in place before TrySet, because the waiting start goes on at once and
    // reads it.
    server.project_config = R"({"ServerUrl": "late"})";
    server.answer.TrySet();
    EXPECT_TRUE(controller->GetInitTask()->IsSuccess());
    EXPECT_EQ(Published(), "release at late");

    // This also puts a new, open answer in place. With a cache the start ends without waiting for
    // it.
    server = {.is_cached = true};
    Begin();
    EXPECT_TRUE(controller->GetInitTask()->IsSuccess());
}

TEST_F(Start, FailsInsteadOfWaitingForEver) {
    server.fails = true;
    // The exception from GetBaseConfig must not escape from Begin: it ends the start as failed and
    // is logged once.
    Begin();
    EXPECT_TRUE(controller->GetInitTask()->IsFailed());
    EXPECT_EQ(console.Count(engine::LogChannel::Exception, "no device"), 1);

    // A fresh answer is open again. This time the start waits for it, so its failure has to end
    // the waiting.
    server = {};
    config.build_config.wait_load_remote_config = true;
    Begin();
    server.answer.TryFail(std::make_exception_ptr(engine::Error("cut off")));
    EXPECT_TRUE(controller->GetInitTask()->IsFailed());

    // The address of the test server is required even though a release address is set.
    config.build_config.test_server_url = std::string();
    Begin();
    EXPECT_EQ(console.Count(LogChannel::Exception, "Config.TestServerUrl is null or empty"), 2);
}

TEST_F(Start, KeepsTheDeviceIdForLaterRuns) {
    // Each call plays a new run: a new controller over the same folder and storage. It returns the
    // published id and where the module says it came from.
    const auto id = [&] {
        const auto info = std::make_shared<device_info::DeviceInfoController>(shared);
        info->Initialize();
        EXPECT_TRUE(info->GetModule()->IsSuccess());
        return std::pair(shared.GetParameter(keys::static_device_id), info->GetModule()->GetSource());
    };
    const auto first = id();
    EXPECT_FALSE(first.first.empty());
    EXPECT_EQ(first.second, device_info::DeviceIdSource::UniqueIdentifier);
    io::DataStorage storage(true, "DeviceInfo");
    // The source is stored as a number in text form, next to the id.
    EXPECT_EQ(storage.Load("DeviceInfo::DataStorageIdSource"), "2");
    // An unreadable source costs the source alone: it becomes NotSet, and the player keeps his id.
    storage.Save("DeviceInfo::DataStorageIdSource", "unknown");
    EXPECT_EQ(id(), std::pair(first.first, device_info::DeviceIdSource::NotSet));

    // Damage to one of the two copies makes no other player of him, and is mended.
    const auto file = folder.path / "device_id";
    // Writes still under way have to finish first, or a late one could put the good id over the
    // damage.
    const auto damage_file = [&](const std::string& bytes) {
        engine::files::FinishLastingWrites();
        engine::files::WriteFile(file, bytes);
    };
    const auto damage_copy = [](const std::string& text) {
        io::DataStorage(true, "DeviceInfo").Save("DeviceInfo::DataStorageDeviceId", text);
    };
    // 36 is the length of a GUID with its hyphens, so the zero bytes have the right size and the
    // wrong content. The other id is a valid GUID that belongs to nobody here.
    const std::string zeros(36, '\0'), other = engine::NewGuid();
    // The damages are an empty text, zero bytes, an id one character short, and 36 digits without
    // hyphens. Length alone therefore cannot tell a good id from a bad one.
    for (const std::string& damage : {std::string(), zeros, first.first.substr(1), std::string(36, '0')}) {
        damage_file(damage);
        EXPECT_EQ(id().first, first.first);
        // This works because the call before has mended the file from the copy; now the copy is
        // the damaged one and the file has to supply the id. The next round relies on the copy
        // being mended in the same way.
        damage_copy(damage);
        EXPECT_EQ(id().first, first.first);
        EXPECT_EQ(engine::files::ReadLastingFile(file), first.first);
    }
    // Both are valid now but differ, and the file wins.
    damage_copy(other);
    EXPECT_EQ(id().first, first.first);
    // With both unusable nothing is left to mend from, so a new GUID has to be made.
    damage_file(zeros);
    damage_copy(zeros);
    EXPECT_TRUE(engine::IsGuid(id().first));
    EXPECT_NE(id().first, first.first);
}

TEST_F(Start, AcceptsAChangingDeviceIdForTests) {
    std::string id = "first";
    const auto info = std::make_shared<device_info::DeviceInfoController>(shared);
    // The lambda refers to the local id, so a later assignment to it changes what the module is
    // told.
    info->AddPostBuildCallback([&](auto& builder) { builder.SetDynamicDeviceId_ONLY_TEST([&] { return id; }); });
    info->Initialize();
    EXPECT_EQ(shared.GetParameter(keys::static_device_id), "first");
    id = "second";
    // GetData asks the function again instead of keeping the id from the start.
    EXPECT_EQ(info->GetModule()->GetData().device_id, "second");
    // A test id is not stored, so it cannot turn up as the device's id in a later run.
    EXPECT_FALSE(io::DataStorage(true, "DeviceInfo").HasKey("DeviceInfo::DataStorageDeviceId"));
}

TEST(BuildParameters, AreReadLineByLine) {
    engine::LogCapture log;
    // A line ends with \n or \r\n and is split at its first equals sign, so A holds "B=C". The
    // bare "A" is logged as an error and does not disturb that value, the blank line is skipped,
    // and of the two TWICE lines the last one counts.
    const build_parameters::RuntimeParameters parameters("A=B=C\r\nA\n\nTWICE=1\nTWICE=2\nFLAG=True\nBAD=1\nEMPTY=");
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "'A'"), 1);
    EXPECT_EQ(parameters.Get<std::string>("A"), "B=C");
    EXPECT_EQ(parameters.Get<int>("TWICE"), 2);
    // A key with nothing after the equals sign is present and empty, so the default is not used.
    EXPECT_EQ(parameters.Get<std::string>("EMPTY", "missing"), "");
    EXPECT_TRUE(parameters.Get<bool>("FLAG"));
    EXPECT_EQ(log.Count(engine::LogChannel::Warning), 0);
    // "1" is not accepted as a bool: the answer is false, with one exception and one warning in
    // the log. The missing NONE below brings the second warning.
    EXPECT_FALSE(parameters.Get<bool>("BAD"));
    EXPECT_EQ(log.Count(LogChannel::Exception, "'1' is no bool"), 1);
    EXPECT_EQ(parameters.Get<int>("NONE", 7), 7);
    EXPECT_EQ(log.Count(engine::LogChannel::Warning, "used DefaultValue="), 2);
}

// Uses the modules and the content of the real game.
TEST_F(Start, WorksWithThePackagedConfigs) {
    core::RegisterTypes(engine::TypeList::Common());
    engine::assets::Assets assets(CONTENT_FOLDER);
    EXPECT_EQ(build_parameters::GetParametersFromResources(assets).Get<std::string>("BUILD_SCHEME"), "Release");

    server.project_config = assets.Resource<engine::assets::TextAsset>("ProjectConfig")->text;
    // The first round is a release with the packaged project config as the server's answer; the
    // second is not a release and gets no answer, since the config is reset at the end of the
    // round.
    for (const bool is_release : {true, false}) {
        engine::Container services;
        core::RegisterServices(services);
        auto catalogue = modules::ModulesOf(services);
        // Added to the catalogue of real modules so that the remote config comes from the server
        // struct of these tests.
        catalogue.push_back(ModuleTypeInfo::Of<GeneralConfigsController>());
        const auto registry = std::make_shared<modules::MasterModuleController>(assets, catalogue);
        registry->SetConfig({});
        ASSERT_TRUE(registry->Initialize()->IsSuccess());
        const auto all = registry->GetModule();
        all->GetModuleController<GeneralConfigsController>();
        // Has to come before the start module is initialised, as the controller refuses the change
        // afterwards.
        all->GetModuleController<StartConfigurationController>()->SetIsRelease(is_release);
        ASSERT_TRUE(all->InitializeModule<StartConfigurationController>()->IsSuccess());
        EXPECT_TRUE(all->InitializeModules()->IsSuccess());
        EXPECT_TRUE(all->GetModule<device_info::IDeviceInfo>());
        EXPECT_EQ(all->GetObserver().GetParameter(keys::is_release), is_release);
        server.project_config.reset();
    }
    // A good start logs nothing, so any captured line is a failure and is shown with its sender.
    for (const auto& line : console.Lines()) ADD_FAILURE() << line.sender << ": " << line.text;
}

} // namespace
} // namespace core
