/*
 * Checks how players are drawn into test groups, how long they stay there and which configs their
 * group replaces. The first tests drive an AbTestsManager directly: the fixture serves as its
 * session counter, a variable of the test decides the draw, and StartWith plays the part of a game
 * start. The later ones run the whole game against a simulated backend, whose configs define the
 * tests, and restart it to see what lasts.
 */
#include "game/app/api/start_flow.h"
#include "game/app/server_configs/local_configs_provider.h"
#include "game/game_analytics/ab_tests/ab_tests_manager.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/game_analytics/raisers/heard_events.h"

namespace game_analytics::ab_tests {
namespace {

using testing::ElementsAre;

IDataRepository Data(const std::string& json) { return IDataRepository(engine::ReadJson(json).SharedEntries()); }

// Holds a reference to the test's variable, so a test can steer the next draw although the manager
// owns this object. The variable must outlive the manager.
struct Lot final : game_foundation::random::IRandomProvider {
    explicit Lot(const int& number) : number(number) {}
    void Initialize(int) override {}
    int GetRange(int min, int max) override {
        // The numbers in the tests can be read as percentages only if the manager asks for this
        // range.
        EXPECT_EQ(std::pair(min, max), std::pair(0, 100));
        return number;
    }
    const int& number;
};

struct AbTests : testing::Test, app::sessions::ISessionNumberStorage {
    int SessionNumber() const override { return session; }
    void IncSessionNumber() override { ++session; }

    // Reads, initializes and validates in the order of a start. The manager stays the same, so
    // groups given earlier are still known and a second call acts like a later start.
    void StartWith(const std::string& tests) {
        AbTestsConfigModel config;
        config.DeSerialize(Data(R"({"tests": [)" + tests + "]}"));
        manager.Initialize(config);
        manager.ValidateTests();
    }

    engine::LogCapture log;
    int session = 1, lot = 0, saves = 0;
    // Declared after the numbers that it and its Lot refer to, and before the subscription to it,
    // so that construction and destruction run in a workable order.
    AbTestsManager manager{*this, std::make_unique<Lot>(lot)};
    engine::Subscription saving = manager.MementoChanged.Subscribe([this](auto&) { ++saves; });
};

TEST_F(AbTests, TheDrawnNumberSelectsTheGroupByItsShare) {
    // Each case is share, drawn number, expected group. Shares are laid end to end: with 30 each,
    // 0 to 29 is "a", 30 to 59 is "b" and 60 is left out. With 70 each, "b" gets only what is
    // left, 70 to 99. A share of 0 takes nobody, not even the number 0.
    const std::tuple<int, int, std::string> cases[]{{50, 49, "a"}, {50, 50, "b"}, {50, 99, "b"}, {30, 59, "b"},
                                                    {30, 60, ""},  {70, 69, "a"}, {70, 99, "b"}, {0, 0, ""}};
    for (const auto& [share, number, group] : cases) {
        // Forgets the group of the previous case; otherwise the player would stay in it and no new
        // draw would be made.
        manager.SetMemento({});
        lot = number;
        const std::string distribution = R"(, "distribution": )" + std::to_string(share) + "}";
        StartWith(R"({"id": "t", "groups": [{"id": "a")" + distribution + R"(, {"id": "b")" + distribution + "]}");
        EXPECT_EQ(manager.GetTestGroup("t"), group) << number << " with shares of " << share;
    }
}

TEST_F(AbTests, APlayerStaysInAGroupUntilTheTestIsDisabled) {
    // The 5 is not a group and must be passed over without disturbing the two real ones.
    const std::string test = R"({"id": "t", "groups": [{"id": "a"}, 5, {"id": "b"}]})";
    StartWith(test);
    // This number would draw "b", so the "a" found below must come from the first start.
    lot = 99;
    StartWith(test);
    // A config that no longer mentions the test does not end the membership; only disabling it
    // does.
    StartWith("");
    EXPECT_EQ(manager.GetTestGroup("t"), "a");
    // Only the first draw was saved; the two later starts changed nothing.
    EXPECT_EQ(saves, 1);

    // The first start with the disabled test removes the group and saves once; the second has
    // nothing left to remove, so the count only rises from 1 to 2.
    for (int start = 0; start < 2; ++start) StartWith(R"({"id": "t", "is_enabled": false, "groups": [{"id": "a"}]})");
    EXPECT_EQ(manager.GetTestGroup("t"), "");
    EXPECT_EQ(saves, 2);
    StartWith(test);
    // The old group "a" is really forgotten: the number is still 99, and this time it draws "b".
    EXPECT_EQ(engine::WriteJson(manager.GetMemento().GetRawDictionary()),
              R"({"tests":[{"test_id":"t","group_id":"b"}]})");
}

TEST_F(AbTests, WhoWasLeftOutIsDrawnAgainUnlessTheTestIsForNewPlayers) {
    const std::string tests = R"({"id": "all", "groups": [{"id": "a"}]},
                                 {"id": "new", "for_new_users": true, "groups": [{"id": "a"}]})";
    // No share is given, and then 50 is left out while 49 below is drawn in.
    lot = 50;
    StartWith(tests);
    // Being left out is not saved, which is why a later start can draw again.
    EXPECT_EQ(saves, 0);
    lot = 49;
    IncSessionNumber();
    StartWith(tests);
    // In session 2 the same number lets the player into "all" but not into "new", hence nothing
    // after the comma.
    EXPECT_EQ(manager.GetTestGroup("all") + "," + manager.GetTestGroup("new"), "a,");
    // Back in the first session the player counts as new, and the number that failed before now
    // succeeds.
    session = 1;
    StartWith(tests);
    EXPECT_EQ(manager.GetTestGroup("new"), "a");
}

TEST_F(AbTests, TheLastOverrideCountsAndOverridesDoNotChain) {
    // The saved order, "second" before "first", is the reverse of the order in the config below,
    // so the result tells which of the two decides.
    manager.SetMemento(Data(R"({"tests": [{"test_id": "second", "group_id": "g"}, {"test_id": "first", "group_id": "g"},
        {"test_id": "gone", "group_id": "g"}, {"test_id": "changed", "group_id": "gone"}]})"));
    // No config has been given yet: the saved tests then have no group, and a config name stands
    // for itself.
    manager.ValidateTests();
    EXPECT_EQ(manager.GetTestGroup("first"), "");
    EXPECT_EQ(manager.GetConfigOverride("A"), "A");

    StartWith(R"({"id": "first", "groups": [{"id": "g", "overrides": [{"source": "A", "override": "B"},
                                                                      {"source": "B", "override": "C"}]}]},
                 {"id": "second", "groups": [{"id": "g", "overrides": [{"source": "A", "override": "X"}]}]},
                 {"id": "changed", "groups": [{"id": "g", "overrides": [{"source": "C", "override": "X"}]}]})");
    // A gives B, since "first" is saved last; by the order of the config it would be X. It does
    // not go on to C, although B itself gives C. C stays C, because the group saved for "changed"
    // no longer exists and the player is not moved into "g".
    EXPECT_EQ(manager.GetConfigOverride("A") + manager.GetConfigOverride("B") + manager.GetConfigOverride("C"), "BCC");
}

TEST(AbTestsInTheGame, ATestFromTheServerIsReportedOnce) {
    raisers::OverheardGame game([](engine::application::Application& program) {
        // Set before the game starts, so the test is already there in the first session, as one
        // for new users needs.
        program.services.Get<stand_ins::backend::Backend>().GetState().Change("base_configs")["ab_tests_config"] =
            engine::ReadJson(R"({"tests": [{"id": "shop", "for_new_users": true, "groups": [{"id": "bold",
                "distribution": 100, "overrides": [{"source": "news", "override": "force_update_config"}]}]}]})");
    });
    game.Run(1);
    game.Kill();
    game.Start();
    // Exactly one report is expected although the game was started twice.
    EXPECT_THAT(game.Take(raisers::Trigger::AbTestStarted),
                ElementsAre(R"({"test_name":"shop","segment_name":"bold"})"));
    EXPECT_TRUE(game.Get<app::server_configs::IServerConfigsManager>().HasConfig("news"));
}

// The game comes with one more config, which opens the main menu at once.
struct WithOpenMenu final : app::server_configs::ILocalConfigsProvider {
    explicit WithOpenMenu(app::server_configs::LocalConfigsProvider& others) : others(others) {}

    // The new config is added to what the wrapped provider answers, and it must appear in the
    // names, in the lookup and in the dictionaries alike.
    std::vector<std::string> ConfigNames() const override {
        auto names = others.ConfigNames();
        names.push_back(name);
        return names;
    }
    IDataRepository GetLocalConfig(std::string_view id) const override {
        return id == name ? Data(text) : others.GetLocalConfig(id);
    }
    Configs<std::shared_ptr<engine::Dictionary>> LocalConfigsAsDictionaries() const override {
        auto configs = others.LocalConfigsAsDictionaries();
        configs.emplace_back(name, engine::ReadJson(text).SharedEntries());
        return configs;
    }
    Configs<std::string> LocalConfigsAsStrings() const override { return {}; }
    Configs<engine::Value> LocalConfigsObjects() const override { return {}; }

    app::server_configs::LocalConfigsProvider& others;
    const std::string name = "open_menu_config",
                      text = R"({"start_flow_data": {"required_progress_for_unlock_main_menu": 0}})";
};

TEST(AbTestsInTheGame, AGroupPlaysByItsOwnConfigUntilTheTestIsDisabled) {
    // The test keeps the backend itself, so that it can change the served configs between starts
    // of the game.
    const auto backend = std::make_shared<stand_ins::backend::Backend>();
    const auto serve = [&](const char* name, const char* text) {
        backend->GetState().Change("base_configs")[name] = engine::ReadJson(text);
    };
    // The backend does not serve open_menu_config yet, so the group falls back on the local one,
    // whose required progress of 0 opens the menu.
    serve("ab_tests_config", R"({"tests": [{"id": "menu", "groups": [{"id": "open", "distribution": 100,
        "overrides": [{"source": "start_flow_config", "override": "open_menu_config"}]}]}]})");
    PlayedGame game([&](engine::application::Application& program) {
        program.services.AddShared(backend);
        program.services.Add<WithOpenMenu>().As<app::server_configs::ILocalConfigsProvider>();
    });
    // Asks the game for the facade on each call, so that after a restart it is the current one
    // that answers.
    const auto is_menu_open = [&] { return game.Get<app::start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked(); };
    EXPECT_TRUE(is_menu_open());

    // Text where a number belongs makes this copy unreadable; the error has to be announced before
    // the start that causes it.
    serve("open_menu_config", R"({"start_flow_data": {"required_progress_for_unlock_main_menu": "many"}})");
    game.ExpectError("Can't read open_menu_config");
    game.Start();
    EXPECT_TRUE(is_menu_open()) << "the group's own default takes the place of an unreadable copy";

    // A readable copy from the server goes before the local one: the required progress is now 1,
    // and the menu is closed.
    serve("open_menu_config", R"({"start_flow_data": {"required_progress_for_unlock_main_menu": 1}})");
    game.Start();
    EXPECT_FALSE(is_menu_open());

    // This would open the menu again for a member of the group. That it stays closed shows that
    // the disabled test no longer replaces start_flow_config.
    serve("open_menu_config", R"({"start_flow_data": {"required_progress_for_unlock_main_menu": 0}})");
    serve("ab_tests_config", R"({"tests": [{"id": "menu", "is_enabled": false}]})");
    game.Start();
    EXPECT_FALSE(is_menu_open());
}

} // namespace
} // namespace game_analytics::ab_tests
