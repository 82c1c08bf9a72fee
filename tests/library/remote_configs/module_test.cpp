// The configs through the real client, against the stand-in backend.
#include "library/remote_configs/general_configs_module.h"
#include "tests/library/server/client/test_client.h"

namespace remote_configs {
namespace {

using server::Backend;
using server::Fault;
namespace keys = core::modules::keys;

struct ConfigsModule : testing::Test {
    ConfigsModule() { Start(); }
    ~ConfigsModule() override { End(); }

    void End() {
        engine::DropAllTasks();
        controller = nullptr;
        shared.emplace();
    }
    void Start() {
        End();
        device.Start();
        shared->SetParameter(keys::static_device_id, "phone");
        shared->SetParameter(keys::server_url, Backend::address);
        controller = std::make_shared<GeneralConfigsController>(*shared);
    }
    IGeneralConfigs& Build() {
        shared->SetParameter(typeid(server::IRlvManager),
                             std::shared_ptr<server::IRlvManager>(std::shared_ptr<void>(), &device.Client()));
        controller->Initialize();
        return *controller->GetModule();
    }
    void Publish(const std::string& table, int price) {
        device.backend.GetState().Change(table)["prices"] = Dictionary{{"hint", price}};
    }
    int Load(const std::shared_ptr<ConfigController>& config) {
        config->SetLocalData(ConfigDataProvider::FromText(R"({"hint":1})"));
        const auto load = config->UpdateConfigFromRemote();
        EXPECT_TRUE(device.RunUntil([&] { return load.IsDone(); }, 16));
        return load.Result()->Data().Get<int>("hint");
    }

    engine::LogCapture log;
    server::TestClient device;
    std::optional<core::modules::DynamicParametersObserver> shared;
    std::shared_ptr<GeneralConfigsController> controller;
};

TEST_F(ConfigsModule, BringsWhatTheServerChangesToEveryFamily) {
    for (const auto& [family, table] : {std::pair{TypeConfig::Base, "base_configs"},
                                        {TypeConfig::Dynamic, "dynamic_configs"},
                                        {TypeConfig::Static, "static_configs"}})
        for (const int price : {1, 2, 2, 3}) {
            if (price > 1) Publish(table, price);
            Start();
            EXPECT_EQ(Load(Build().GetConfigsManager(family)->GetConfigController("prices")), price) << table;
        }
    EXPECT_THAT(device.Sent("in.get_base_configs"),
                testing::MatchesRegex(R"(\{"version":"3.2.30","device_id":"phone","platform":"googleplay",)"
                                      R"("configs":\[\{"name":"prices","hash":"\w+","length":10\}\],"type":.*)"));
}

TEST_F(ConfigsModule, UsesTheCachedCopyWhateverIsWrongWithTheServer) {
    Publish("base_configs", 2);
    Load(Build().BaseConfigs().GetConfigController("prices"));
    Publish("base_configs", 3);
    for (const Fault fault :
         {Fault::Absent, Fault::Silent, Fault::Cut, Fault::InternalError, Fault::LoginPage, Fault::BrokenJson}) {
        device.backend.SetTrouble({.fault = fault});
        Start();
        EXPECT_EQ(Load(Build().BaseConfigs().GetConfigController("prices")), 2) << engine::ToText(fault);
    }
}

TEST_F(ConfigsModule, ServesOtherModulesBeforeItIsBuilt) {
    Publish("base_configs", 2);
    const auto config = shared->GetParameter(keys::base_config_getter)("prices");
    EXPECT_FALSE(config->IsLoaded());
    ASSERT_TRUE(device.RunUntil([&] { return config->LoadTask().IsDone(); }));
    EXPECT_EQ(config->GetParameters()->Get<int>("hint"), 2);
    EXPECT_EQ(device.Sent("in.get_base_configs"),
              R"({"type":"in.get_base_configs","version":"3.2.30","device_id":"phone","platform":"googleplay",)"
              R"("configs":[{"name":"prices","hash":"","length":0}]})");

    EXPECT_TRUE(controller->GetBaseConfig("prices")->IsExistRemoteCache());
    const auto own = Build().BaseConfigs().GetConfigController("prices");
    EXPECT_EQ(controller->GetBaseConfig("prices"), own);
    EXPECT_EQ(Load(controller->GetBaseConfigController("https://other.invalid", "prices")), 1);
}

} // namespace
} // namespace remote_configs
