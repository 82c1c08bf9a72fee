// The whole road of an event: from the player's finger to a collector behind a socket.
#include "tests/game/played_level.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/base/numbers.h"
#include "engine/data/json.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/api/campaign.h"
#include "library/core/io/hash_utils.h"
#include "tests/game/game_analytics/served_collector.h"

namespace game_analytics {
namespace {

using engine::Dictionary;
using engine::Value;
using testing::_;
using testing::ElementsAre;
using testing::MatchesRegex;
using testing::Pair;

// The parameters are a list of pairs and not a map, so that their order and any repeated key stay
// visible to the tests.
struct PostedEvent {
    std::string name;
    std::vector<std::pair<std::string, std::string>> parameters;
};

// In the order in which they were made, each once. Fails the test for a wrong signature.
std::vector<PostedEvent> ReadTheWire(const ServedCollector& served) {
    // Sorted by the number and not by its text, so that event 10 comes after 9. An event that was
    // posted again finds its old place and is not listed twice.
    std::map<int, PostedEvent> by_id;
    for (const std::string& request : served.wire.Requests()) {
        if (!request.starts_with("POST /collect/game_events ")) continue;
        // The body begins four characters after the start of the empty line that ends the headers.
        Dictionary package = engine::ReadJson(request.substr(request.find("\r\n\r\n") + 4)).Entries();
        std::string sender;
        // The order of these fields is part of the signature, which covers them run together
        // without separators.
        for (const char* const key : {"app_id", "platform", "version", "appsflyer_id", "device_id"})
            sender += package[key].As<std::string>();

        for (Value& record : package["events"].Items()) {
            Dictionary& event = record.Entries();
            const std::string id = event["event_id"].As<std::string>(), name = event["event_type"].As<std::string>();
            // What is signed is the sender, id, name, time and secret in this order. The time goes
            // in as a whole number, and the digest is compared in lower case.
            const std::string text = sender + id + name + engine::ToText(event["event_time"].ToInt64()) + served.secret;
            EXPECT_EQ(event["signature"].As<std::string>(),
                      core::io::HexDigest(core::io::Digest::Md5, text, core::io::Letters::Lower));

            // Assigning a fresh event drops the parameters of an earlier posting, which would
            // otherwise be followed by the same ones again.
            PostedEvent& posted = by_id[std::stoi(id)] = {name};
            for (Value& parameter : event["parameters"].Items())
                posted.parameters.emplace_back(parameter.Entries()["_key"].As<std::string>(),
                                               parameter.Entries()["_value"].As<std::string>());
        }
    }
    std::vector<PostedEvent> events;
    for (const auto& [id, event] : by_id) events.push_back(event);
    return events;
}

TEST(PlayedLevelAtTheCollector, ItsEventsArriveInOrderAndSigned) {
    ServedCollector served;
    PlayedGame game(served.InPlaceOfTheShippedOne());
    auto& wallet = game.Get<game_foundation::user_data::IUserProfileDataProvider>();
    // Both balances are set before the level opens and come back in its events as 120 and 7.
    // Nothing is bought here, so they are the same at the end.
    wallet.Coins().SetValue(120, {});
    wallet.Gems().SetValue(7, {});

    // Levels are counted from zero here and from one in the events: 6 is reported as level_number
    // 7.
    OpenLevel(game, 6);
    game.TapOn("Game/Settings");
    game.TapOn("SettingsGame/Music");
    // Ends the first attempt with the result "restart" and begins the second, hence two pairs of
    // level_started and level_ended.
    game.TapOn("SettingsGame/Restart");
    WaitForBoard(game);
    // One right number is entered and taken back before the level is solved, which makes step_back
    // 1 in the second attempt.
    const int cell = UnsolvedCells(game).at(0);
    EnterNumber(game, cell, SolutionOf(game, cell));
    game.TapOn("Game/Undo");
    SolveLevel(game);
    const auto result = *LevelOnScreen(game).Result();
    // The win is the last of the events compared below, so the wire is read only after it has come
    // in.
    ASSERT_TRUE(game.RunUntil([&] { return !served.collector.Events("first_win").empty(); }));

    std::vector<PostedEvent> events = ReadTheWire(served);
    // The start of the game and its menus send events of their own. Only the names that this test
    // puts in order are kept.
    std::erase_if(events, [](const PostedEvent& event) {
        return !event.name.starts_with("level_") && event.name != "setting_changed" && event.name != "first_win";
    });
    const auto named = [](const char* name) { return testing::Field(&PostedEvent::name, name); };
    ASSERT_THAT(events, ElementsAre(named("level_started"), named("setting_changed"), named("level_ended"),
                                    named("level_started"), named("level_ended"), named("first_win")));

    const std::string id = game.Get<sudoku::campaign::ICampaignGameModeFacade>().Levels().at(6).id;
    // A time or score of zero does not match the first pattern. The second wants five numbers, one
    // for each booster type, as in "0, 0, 0, 0, 0".
    const auto positive = MatchesRegex("[1-9][0-9]*"), counts = MatchesRegex("([0-9]+, ){4}[0-9]+");
    const auto boosters = Pair("boost_types", "Hint, MagicLamp, QuickPick, CellCheck, MagicEye");
    EXPECT_THAT(events[0].parameters,
                ElementsAre(Pair("level_type", "campaign"), Pair("level_id", id), Pair("level_number", "7"),
                            Pair("attempt_number", "1"), Pair("level_time", positive), Pair("status", "new"),
                            Pair("is_color", MatchesRegex("True|False")), boosters, Pair("boost_balance", counts),
                            Pair("coins_balance", "120"), Pair("gems_balance", "7")));
    EXPECT_THAT(events[1].parameters, ElementsAre(Pair("setting_type", "music"), Pair("setting", "off")));
    // Opening the settings counts as a pause. The second attempt has none, so the flag must be
    // back at False there.
    EXPECT_THAT(events[2].parameters, testing::IsSupersetOf({Pair("pause_used", "True"), Pair("result", "restart")}));
    // ElementsAre allows no parameter more, none less and no other order. Only values that depend
    // on the run are left to a pattern.
    EXPECT_THAT(events[4].parameters,
                ElementsAre(Pair("level_type", "campaign"), Pair("level_id", id), Pair("level_number", "7"),
                            Pair("attempt_number", "2"), Pair("level_time", positive), Pair("status", "restart"),
                            Pair("is_color", _), Pair("duration", positive), Pair("pause_used", "False"),
                            Pair("step_back", "1"), Pair("toggle_number", "0"),
                            Pair("stars", engine::ToText(result.stars_count)), Pair("score", positive),
                            Pair("result", "completed"), boosters, Pair("boost_balance", counts),
                            Pair("boost_balance_after", counts), Pair("boost_used", "0, 0, 0, 0, 0"),
                            Pair("coins_balance", "120"), Pair("gems_balance", "7"), Pair("coins_balance_after", "120"),
                            Pair("gems_balance_after", "7")));
}

TEST(PlayedLevelAtTheCollector, AWholeEveningArrivesThoughThePlayerQuitsAndTheHubMissesNoValue) {
    // Level 1 is won with the wire open. Level 2 is then lost with the wire closed, so its end can
    // reach the collector only from what the next start finds stored.
    ServedCollector served;
    PlayedGame game(served.InPlaceOfTheShippedOne());
    game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().SetValue(120, {});
    game.TapOn("StartGame/Play");
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    WaitForBoard(game);
    game.TapOn("Game/Settings");
    game.TapOn("SettingsGame/Music");
    game.PressBack();
    game.Run(2);

    served.wire.Close();
    RunOutOfTime(game);
    game.PressBack();
    game.PressBack();
    ASSERT_EQ(game.TopWindow(), "StartGame");
    game.PressBack();
    game.TapOn("QuitGame/Quit");
    game.Kill();
    // Opened only after the game is dead, so that nothing from the first run can slip through
    // before the restart.
    served.wire.Open();
    game.Start();
    // The second app_loaded belongs to the second start. The two seconds after it leave time for
    // the rest.
    ASSERT_TRUE(game.RunUntil([&] { return served.collector.Events("app_loaded").size() >= 2; }));
    game.Run(2);

    // The loss of level 2, made while nothing could be delivered. Numbers arrive as text, hence
    // the quotes.
    EXPECT_EQ(served.collector.Events("level_ended").back().Parameters()["level_number"], Value("2"));
    // A property that is read before the profile is loaded has the value of a new player.
    std::set<std::string> players;
    // Updates without coins are left out, and the set folds repeated ones into a single line. What
    // remains is one line for each state the player was in.
    for (const auto& event : served.collector.Events("UpdateAttributes"))
        if (Dictionary told = event.Parameters(); told.Has("coins"))
            players.insert("session " + told["session_number"].As<std::string>() + ", level " +
                           told["level_number"].As<std::string>() + ", " + told["coins"].As<std::string>() + " coins");
    // The 120 coins set by the test first show with level 2, and the second session starts with
    // them.
    EXPECT_THAT(players, ElementsAre("session 1, level 1, 0 coins", "session 1, level 2, 120 coins",
                                     "session 2, level 2, 120 coins"));
    // Plain lines may mention the hub. On any other channel its name means a complaint, such as a
    // value that it could not find.
    for (const engine::LogLine& line : game.log.Lines())
        if (line.channel != engine::LogChannel::Plain)
            EXPECT_THAT(line.text, Not(testing::HasSubstr("AnalyticsServices")));
}

} // namespace
} // namespace game_analytics
