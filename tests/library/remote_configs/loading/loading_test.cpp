/*
 * Plays a sequence of game starts against a scripted server and checks which price the game ends
 * up with. Listing and Price build the server's answers, and PriceAfter performs one whole run:
 * restart, answer, packaged price, load, read. A result of 1 therefore means the packaged copy was
 * used, and a higher number tells which server copy won. Copies stored by earlier runs carry over,
 * so the PriceAfter calls within a test form one story and cannot be reordered. The last two tests
 * drive the controllers and managers directly to control timing and batching.
 */
#include <fmt/format.h>

#include "library/remote_configs/readers/config_reader.h"
#include "tests/library/remote_configs/scripted_server.h"

namespace remote_configs {
namespace {

using testing::ElementsAre;

std::string Listing(const std::string& entries, int rc = 0, const char* list = "configs") {
    // The doubled braces are how fmt writes literal ones. Listing("") gives
    // {"type":"out.configs","rc":0,"configs":[]}, a good answer with no entries.
    return fmt::format(R"({{"type":"out.configs","rc":{},"{}":[{}]}})", rc, list, entries);
}
std::string Price(int price, const std::string& more = "") {
    // The config travels as JSON text inside a JSON string, hence the backslashes. Price(2) has
    // the hash h2 and the config {"hint":2}, which is 10 characters long; the fixed length
    // therefore fits one-digit prices only.
    return fmt::format(R"({{"name":"prices","hash":"h{0}","length":10,"config":"{{\"hint\":{0}}}"{1}}})", price, more);
}

struct ConfigLoading : ScriptedConfigs {
    // The price that a new run of the game sees when the server answers so. The packaged price is 1.
    int PriceAfter(const std::string& answer, const std::string& app_version = "1.0") {
        Restart(app_version);
        server->answer = answer;
        ConfigsManager& manager = *configs->GetConfigsManager(family);
        // The packaged copy is set before loading starts, so that the result can fall back on it
        // when no server copy is usable.
        manager.GetConfigController("prices")->SetLocalData(ConfigDataProvider::FromObject(Dictionary{{"hint", 1}}));
        const auto load = manager.LoadConfig("prices");
        Wait();
        // Kept in the fixture so that a test can look at the load type and other details of the
        // latest run after checking its price.
        config = load.Result();
        return config->Data().Get<int>("hint");
    }
    std::string SentHash() const {
        return server->requests.back().at(0).As<Dictionary>().Find("hash")->As<std::string>();
    }

    // Selects the manager that PriceAfter uses; a test that needs another family sets it before
    // its first run.
    TypeConfig family = TypeConfig::Base;
    ConfigsManager::Provider config;
};

TEST_F(ConfigLoading, KeepsTheServersCopyUntilTheServerDropsIt) {
    EXPECT_EQ(PriceAfter(""), 1);
    EXPECT_EQ(PriceAfter(Listing(Price(2, R"(,"label":"spring")") + "," + Price(3))), 2) << "the first of two counts";
    EXPECT_EQ(SentHash(), "");
    // An empty listing confirms the stored copy instead of removing it. The load type tells this
    // apart from the run after it, which uses the same copy from the cache without confirmation.
    EXPECT_EQ(PriceAfter(Listing("")), 2);
    EXPECT_EQ(SentHash(), "h2");
    EXPECT_EQ(config->Info().type, ConfigLoadType::FromServerAndLocal);
    EXPECT_EQ(PriceAfter(""), 2);
    EXPECT_EQ(config->Info().type, ConfigLoadType::FromServerCacheAndLocal);
    EXPECT_EQ(ConfigReader(config).GetRemoteInfo()->label, "spring");

    // An entry that names the config but carries neither hash nor content withdraws the copy. The
    // next run shows that the removal was stored too.
    EXPECT_EQ(PriceAfter(Listing(R"({"name":"prices","hash":""})")), 1);
    EXPECT_EQ(PriceAfter(""), 1);
}

TEST_F(ConfigLoading, KeepsTheLastCopyWhenAnAnswerIsDamaged) {
    PriceAfter(Listing(Price(2)));
    // The damage sits at different depths: the whole answer, its end, its rc, the config text, the
    // entry itself, and an entry for a different config. None of them may replace the stored price
    // or its hash, even where the entry brings the new hash h9.
    for (const std::string& answer :
         {std::string("<html>Please sign in</html>"), Listing(Price(3)).substr(0, 60), Listing(Price(3), -1),
          Listing(R"({"name":"prices","hash":"h9","config":"{\"hi"})"), Listing(R"({"name":"prices","hash":"h9"})"),
          Listing(R"({"name":"prices","hash":"h9","config":"<html>"})"), Listing("7"),
          Listing(R"({"name":"other","hash":"h9","config":"{}"})")}) {
        EXPECT_EQ(PriceAfter(answer), 2) << answer;
        EXPECT_EQ(SentHash(), "h2");
    }
    server->is_broken = true;
    EXPECT_EQ(PriceAfter(""), 2);
}

TEST_F(ConfigLoading, TrustsACopyOfAnotherVersionOnlyWhenTheServerDoes) {
    PriceAfter(Listing(Price(2)), "1.2b");
    // Versions are compared without regard to letter case, so 1.2B still counts as the version
    // that stored the copy.
    EXPECT_EQ(PriceAfter("", "1.2B"), 2);
    EXPECT_EQ(PriceAfter("", "1.3"), 1);
    EXPECT_EQ(PriceAfter(Listing("", 500), "1.3"), 1) << "an error confirms nothing";
    // The copy was held back under 1.3 but not deleted, so a good listing can still confirm it.
    // After that 1.3 uses it without asking for confirmation again.
    EXPECT_EQ(PriceAfter(Listing(""), "1.3"), 2);
    EXPECT_EQ(SentHash(), "h2");
    EXPECT_EQ(PriceAfter("", "1.3"), 2);
}

TEST_F(ConfigLoading, AsksAgainForACopyThatIsDamagedOnTheDevice) {
    // The last is what a kill between two files leaves: an older record under the newer hash.
    for (const char* const stored : {"{}", "junk", R"({"v":"junk"})", R"({"v":"{\"config\":\"{\\\"hint\\\":7}\"}"})"}) {
        PriceAfter(Listing(Price(2)));
        storage->Save("KGC::base_configs::prices", stored);
        // An empty listing would confirm an intact copy and give 2, so a price of 1 shows that the
        // damaged record was not used.
        EXPECT_EQ(PriceAfter(Listing("")), 1) << stored;
        EXPECT_EQ(PriceAfter(Listing(Price(2))), 2);
        EXPECT_EQ(SentHash(), "") << stored;
    }
}

TEST_F(ConfigLoading, KeepsTheConfigOfAnAbTestWhileTheServerCannotTellTheTests) {
    family = TypeConfig::Dynamic;
    // Under rc 101 an entry without ab_tests is not taken, even when nothing is stored yet. The
    // run with price 3 has ab_tests and is taken under the same rc.
    EXPECT_EQ(PriceAfter(Listing(Price(2), 101)), 1);
    EXPECT_EQ(PriceAfter(Listing(Price(2))), 2);
    EXPECT_EQ(PriceAfter(Listing(Price(3, R"(,"ab_tests":[{"segment":"b","name":"cheap"}])"), 101)), 3);
    EXPECT_EQ(PriceAfter(Listing(Price(4), 101)), 3);
    EXPECT_EQ(config->Info().GetInfo("abTests").As<List>().size(), 1u);
    // A different non-zero rc also leaves the price at 3; it takes an answer with rc 0 to replace
    // the config of the test with 4.
    EXPECT_EQ(PriceAfter(Listing(Price(4), 7)), 3);
    EXPECT_EQ(PriceAfter(Listing(Price(4))), 4);
}

TEST_F(ConfigLoading, KeepsAStaticConfigWhenTheDownloadOfANewerOneFails) {
    family = TypeConfig::Static;
    // A static listing uses the key "files" and gives an address instead of the content, which the
    // scripted server supplies through its download field.
    const std::string answer =
        Listing(R"({"name":"prices","hash":"any","file":"https://files.invalid/1"})", 0, "files");
    server->download = {.text = R"({"hint":2})"};
    EXPECT_EQ(PriceAfter(answer), 2);
    EXPECT_FALSE(server->requests.back()[0].As<Dictionary>().Has("length"));
    // The second download has well-formed text, so the price would become 3 if its error mark were
    // overlooked. The last lacks its closing brace.
    for (const IConfigServer::Answer& download : {IConfigServer::Answer{},
                                                  {.text = R"({"hint":3})", .is_error = true},
                                                  {.text = "<html>Please sign in</html>"},
                                                  {.text = R"({"hint":3)"}}) {
        server->download = download;
        EXPECT_EQ(PriceAfter(answer), 2);
    }
}

TEST_F(ConfigLoading, ShowsACopyThatCameTooLateAtTheNextStart) {
    server->answer = Listing(Price(2));
    const auto controller = configs->BaseConfigs().GetConfigController("prices");
    controller->SetLocalData(ConfigDataProvider::FromText(R"({"hint":1})"));
    controller->UpdateConfigFromRemote().Detach();
    // This read comes before the answer is processed and fixes the price at 1 for the rest of the
    // run. Without it the first read would follow Wait, and nothing would have been seen yet that
    // needs keeping.
    controller->GetConfig();
    Wait();
    EXPECT_EQ(controller->GetConfig()->Data().Get<int>("hint"), 1);
    Restart();
    EXPECT_EQ(configs->BaseConfigs().GetConfig("prices")->Data().Get<int>("hint"), 2);
}

TEST_F(ConfigLoading, SendsRequestsInEvenBatchesAndReportsTheStatusOfEach) {
    // There are 27 names, but the empty one and the repeated "1" must not be requested, which
    // leaves 25.
    std::vector<std::string> names{"", "1"}, statuses;
    for (int i = 1; i <= 25; ++i) names.push_back(std::to_string(i));
    const auto listening = configs->LoadStatus.Subscribe([&](const LoadStatusArgs& status) {
        statuses.push_back(status.type);
        // An exception from a listener must not stop the remaining batches or spoil the load, so
        // three statuses and 25 results are still expected.
        throw engine::StateError("a listener's own affair");
    });
    const auto load = configs->BaseConfigs().LoadConfigs(names);
    // LoadConfigs only queues the names; requests go out once Wait lets the work run.
    EXPECT_TRUE(server->requests.empty());
    Wait();
    // Spreading 25 names over three requests gives 9, 9 and 7, with no small remainder at the end.
    EXPECT_THAT(server->requests, ElementsAre(testing::SizeIs(9), testing::SizeIs(9), testing::SizeIs(7)));
    EXPECT_EQ(load.Result().size(), 25u);
    EXPECT_THAT(statuses, ElementsAre("base", "base", "base"));

    configs->Parameters().sending_delay_in_ms = 1000;
    configs->BaseConfigs().LoadConfig("1").Detach();
    // Half a second is within the delay of 1000 ms, so the second config joins the first in a
    // single fourth request of two entries.
    Wait(0.5f);
    configs->BaseConfigs().LoadConfig("2").Detach();
    Wait(1);
    EXPECT_THAT(server->requests, ElementsAre(testing::_, testing::_, testing::_, testing::SizeIs(2)));
}

} // namespace
} // namespace remote_configs
