#include "library/device_services/sharing_device_id/module.h"
#include "tests/library/core/modules/module_test.h"

namespace device_services::sharing_device_id {
namespace {

using namespace core::modules;
using testing::ElementsAre;

struct AndroidPlugin final : engine::outside::IAndroidDeviceIdPlugin {
    void InitializeEngineMainThreadHandler() override {}
    void GetDeviceIdSet(Callbacks given) override {
        ++requests;
        if (is_broken) throw engine::Error("no bridge");
        callbacks = std::move(given);
    }
    Callbacks callbacks;
    int requests = 0;
    bool is_broken = false;
};

struct IosPlugin final : engine::outside::IIosDeviceIdPlugin {
    void Configurate(std::string, std::string, std::string) override {
        if (is_broken) throw engine::Error("no group");
    }
    std::string GetTokensJson() override { return tokens; }
    std::string GetSharingDataJson() override { return R"({"external": [{"package": "other.game"}]})"; }
    std::string tokens;
    bool is_broken = false;
};

class SharedDeviceIds : public ModuleTest {
protected:
    SharedDeviceIds() { shared.SetParameter(keys::static_device_id, "own"); }

    ISharingDeviceId& Build(auto& plugin) {
        return *Begin<SharingDeviceIdController>([&](auto& builder) { builder.SetPlugin(plugin); })->GetModule();
    }
    std::vector<std::string> Published() const { return shared.GetParameter(keys::sharing_device_ids, {"nothing"}); }

    AndroidPlugin android;
    IosPlugin ios;
};

TEST_F(SharedDeviceIds, WithoutAPlugInTheGamesOwnIdJoinsAllIdsThatWereEverKnown) {
    ISharingDeviceId& module = *Begin<SharingDeviceIdController>()->GetModule();
    EXPECT_THAT(Published(), ElementsAre("own"));
    int changes = 0;
    const auto counting = module.OnChangeData.Subscribe([&] { ++changes; });
    for (const char* const id : {"own", "", "added", "passing"}) module.AddUidFromCache(id);
    for (const char* const id : {"passing", "unknown"}) module.RemoveUidFromCache(id);
    EXPECT_EQ(changes, 3);
    EXPECT_THAT(Published(), ElementsAre("own", "added"));

    shared.SetParameter(keys::static_device_id, "new");
    Begin<SharingDeviceIdController>();
    EXPECT_THAT(Published(), ElementsAre("own", "added", "new"));
}

TEST_F(SharedDeviceIds, ADamagedListDoesNotHoldTheOwnIdBack) {
    for (const char* const stored : {"{", "null", "[]", R"({"uids": null})", R"({"uids": [1, null, {}]})"}) {
        core::io::DataStorage(true, SharingDeviceIdBuilder::module_tag).Save("SharingDeviceId::SharedData", stored);
        shared.RemoveParameter(keys::sharing_device_ids);
        Begin<SharingDeviceIdController>();
        EXPECT_THAT(Published(), testing::Contains("own")) << stored;
    }
    core::io::DataStorage(true, SharingDeviceIdBuilder::module_tag)
        .Save("SharingDeviceId::SharedData", R"({"uids": ["earlier"]})");
    Begin<SharingDeviceIdController>();
    EXPECT_THAT(Published(), ElementsAre("earlier", "own"));
}

TEST_F(SharedDeviceIds, TheModuleIsNotBuiltWithoutTheGamesOwnId) {
    engine::LogCapture console;
    shared.SetParameter(keys::static_device_id, "");
    EXPECT_EQ(Begin<SharingDeviceIdController>()->GetSharingIds(), std::nullopt);
    EXPECT_EQ(console.Count(engine::LogChannel::Exception, "static_device_id return is empty"), 1);
}

TEST_F(SharedDeviceIds, TheAndroidPlugInIsAskedAgainUntilItHasAnyId) {
    ISharingDeviceId& module = Build(android);
    std::vector<std::string> reasons;
    const auto listening = module.OnFailAttempt.Subscribe([&](auto& reason) { reasons.push_back(reason); });
    const auto expect_pause = [&](float seconds) {
        const int before = android.requests;
        device.Run(seconds - 0.1f);
        EXPECT_EQ(android.requests, before);
        device.Run(0.2f);
        EXPECT_EQ(android.requests, before + 1);
    };
    android.callbacks.failure("busy");
    expect_pause(1);
    android.callbacks.success("{broken");
    expect_pause(3);
    android.callbacks.success(R"({"UID": "", "UidMap": [{"key": "a", "value": ""}]})");
    android.is_broken = true;
    expect_pause(5);
    android.is_broken = false;
    expect_pause(10);
    EXPECT_THAT(reasons, ElementsAre("busy", "SharedData fail convert. Check log.", "SharedData is not valid",
                                     testing::HasSubstr("no bridge")));
    EXPECT_EQ(Logged("Error: Load SharedData failed."), 1);
    EXPECT_EQ(Logged("Reload through"), 3);
    EXPECT_THAT(Published(), ElementsAre("nothing"));

    android.callbacks.log(R"({"message": "slow", "messageType": 1})");
    EXPECT_EQ(Logged("Warning: slow"), 1);
    android.callbacks.success(R"({"UID": "now", "UID_previous": "before", "UID_shared": "unread",
        "UidMap": [{"key": "a", "value": "now"}, {"key": "a", "value": "twin"}],
        "UidMap_previous": [{"value": "nameless"}]})");
    EXPECT_THAT(Published(), testing::UnorderedElementsAre("now", "twin", "nameless", "before"));
}

TEST_F(SharedDeviceIds, StoppingEndsTheRetriesWithoutAnError) {
    engine::LogCapture console;
    ISharingDeviceId& module = Build(android);
    module.Stop();
    android.callbacks.success(R"({"UID": "late"})");
    EXPECT_TRUE(module.IsStopped());

    module.Start();
    android.callbacks.failure("busy");
    module.Stop();
    device.Run(5);
    EXPECT_EQ(android.requests, 2);
    EXPECT_THAT(Published(), ElementsAre("nothing"));
    EXPECT_TRUE(console.Lines().empty());

    controllers.clear();
    android.callbacks.failure("nobody is left to hear this");
}

TEST_F(SharedDeviceIds, OnIosAFailureLeavesTheGamesOwnId) {
    Build(ios);
    EXPECT_THAT(Published(), ElementsAre());
    EXPECT_EQ(Logged("other.game"), 1);
    ios.tokens = R"(["one", 2, "", "three"])";
    Build(ios);
    EXPECT_THAT(Published(), ElementsAre("one", "three"));
    ios.is_broken = true;
    Build(ios);
    EXPECT_THAT(Published(), ElementsAre("one", "three", "own"));
    EXPECT_EQ(Logged("Error: Can't get current sharing data. Use the game's own id"), 1);
}

TEST_F(SharedDeviceIds, TheDefaultProviderWaitsForAnId) {
    std::string id;
    DefaultProvider provider([&] { return id; }, 0, DefaultProvider::FirstLook::AtOnce);
    provider.Start();
    device.Run(4);
    id = "own";
    device.Run(1.5f);
    EXPECT_TRUE(provider.IsProcess());
    device.Run(1);
    EXPECT_EQ(provider.GetData(), SharedIds({id}));
}

} // namespace
} // namespace device_services::sharing_device_id
