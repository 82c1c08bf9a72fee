/*
 * Drives the campaign facade through wins, replays, selection, resets and loading, in most tests
 * with five levels from a to e. The fixture subscribes to three events of the facade and writes
 * each one as a short text into a list, so a test can check which events came and in which order.
 * Reading the list through Events() also empties it, so each check sees only what happened since
 * the one before. Two tests use the user data provider without a facade, and the last one checks
 * that the group of game modes passes events on.
 */
#include "game/sudoku/campaign/campaign.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/data/json.h"
#include "game/sudoku/campaign/game_modes.h"
#include "tests/game/sudoku/campaign/campaign_progress.h"

namespace sudoku::campaign {
namespace {

using core::serialize::DataRepository;
using testing::ElementsAre;

std::string Json(const DataRepository& repository) { return engine::WriteJson(repository.GetRawDictionary()); }

// Place() gives the highest unlocked level first and the current level second; the two differ
// after a replay or a selection.
struct Campaign : testing::Test {
    Campaign() {
        facade.Run();
        facade.Initialize({.levels = {{.id = "a"}, {.id = "b"}, {.id = "c"}, {.id = "d"}, {.id = "e"}}});
        // Subscribed only after Run and Initialize, so that the list starts empty whatever the
        // setup raises.
        listeners += facade.LevelChanged.Subscribe([this](const LevelChangedEventArgs& change) {
            events.push_back("changed " + engine::ToText(change.level_index) + change.level_id);
        });
        listeners += facade.LevelCompleted.Subscribe([this](const LevelCompletedEventArgs& won) {
            // Index and id come first, then the previous score, stars and time, then the new ones.
            // "won 0a 0 0 0 120 3 95" is a first win of level 0 with 120 points and 3 stars in a
            // time of 95.
            std::string text = "won " + engine::ToText(won.level_index) + won.level_id;
            for (const int value :
                 {won.previous_score, won.previous_stars, won.previous_time, won.score, won.stars, won.time})
                text += " " + engine::ToText(value);
            events.push_back(text);
        });
        listeners += facade.MementoChanged.Subscribe([this](auto&) { events.push_back("saved"); });
    }
    void WinLevels(int count) {
        // CompleteCurrentLevel plays the highest unlocked level, not the one that
        // CurrentLevelIndex names. In the first test the place is (3, 1) after a replay, and the
        // next win still counts for level 3.
        for (int i = 0; i < count; ++i) facade.CompleteCurrentLevel(100, 2, 60);
        events.clear();
    }
    std::vector<std::string> Events() { return std::exchange(events, {}); }
    std::pair<int, int> Place() const { return {facade.MaxLevelIndex(), facade.CurrentLevelIndex()}; }

    engine::LogCapture log;
    CampaignProgress game_progress;
    CampaignGameModeUserDataProvider user_data;
    CampaignGameModeFacade facade{user_data, game_progress};
    std::vector<std::string> events;
    engine::Subscriptions listeners;
};

TEST_F(Campaign, UnlocksTheNextLevelAfterAWin) {
    EXPECT_EQ(Place(), std::pair(0, 0));
    EXPECT_FALSE(facade.TryGetLevelUserData(0)->is_completed);
    EXPECT_FALSE(facade.TryGetLevelUserData(1));

    facade.CompleteLevel("a", 120, 3, 95);
    // The won level is selected first, then the one that it unlocks. The win is announced after
    // both, and the save comes last.
    EXPECT_THAT(Events(), ElementsAre("changed 0a", "changed 1b", "won 0a 0 0 0 120 3 95", "saved"));
    EXPECT_EQ(Place(), std::pair(1, 1));
    EXPECT_TRUE(facade.TryGetLevelUserData(1));

    WinLevels(2);
    facade.CompleteLevel(0, 50, 1, 200);
    // A replay unlocks nothing, so only the replayed level is announced. The current level still
    // moves on to 1, without an event of its own.
    EXPECT_THAT(Events(), ElementsAre("changed 0a", "won 0a 120 3 95 50 1 200", "saved"));
    EXPECT_EQ(Place(), std::pair(3, 1));

    WinLevels(1);
    EXPECT_FALSE(facade.IsCompleted());
    facade.CompleteCurrentLevel(10, 1, 5);
    // No level follows the last one, so the index stays at 4 and the same level is announced
    // twice.
    EXPECT_THAT(Events(), ElementsAre("changed 4e", "changed 4e", "won 4e 0 0 0 10 1 5", "saved"));
    EXPECT_TRUE(facade.IsCompleted());
    EXPECT_EQ(Place(), std::pair(4, 4));

    // Replays still count.
    facade.CompleteLevel(0, 500, 3, 1);
    // The previous values are 50 1 200 from the replay above and not the better 120 3 95: the
    // facade stores each result as it comes. The best values are picked by the game flow, before
    // they get here.
    EXPECT_THAT(Events(), ElementsAre("changed 0a", "won 0a 50 1 200 500 3 1", "saved"));
    EXPECT_EQ(facade.TryGetLevelUserData(0)->score, 500);
    EXPECT_EQ(Place(), std::pair(4, 1));
    EXPECT_FALSE(facade.IsFirstWin());
}

TEST_F(Campaign, GoesOnBehindLevelsThatWereWonOnAnotherDevice) {
    // Marks level 1 as won directly in the provider that the facade reads. Winning level 0 then
    // skips level 1 and leads to 2, and the next win leads from there to 3.
    user_data.GetOrCreateLevelUserData(1).is_completed = true;
    WinLevels(1);
    EXPECT_EQ(Place(), std::pair(2, 2));
    WinLevels(1);
    EXPECT_EQ(Place(), std::pair(3, 3));
}

TEST_F(Campaign, SavesAWinAlthoughAListenerFails) {
    const auto fail = [](const auto&) { throw engine::StateError("no"); };
    engine::Subscriptions failing;
    // These listeners throw at the first event already. The later events and the save must come
    // all the same, and the error must not reach the caller of CompleteCurrentLevel.
    failing += facade.LevelChanged.Subscribe(fail);
    failing += facade.LevelCompleted.Subscribe(fail);
    facade.CompleteCurrentLevel(120, 3, 95);
    EXPECT_THAT(Events(), ElementsAre("changed 0a", "changed 1b", "won 0a 0 0 0 120 3 95", "saved"));
}

TEST_F(Campaign, SelectsOnlyUnlockedLevels) {
    WinLevels(2);
    // Two wins unlock the levels up to 2, so 4 exists but is locked. The event names level 4,
    // while the current level remains c.
    facade.SetCurrentLeveIndex(4);
    EXPECT_THAT(Events(), ElementsAre("changed 4e"));
    EXPECT_EQ(facade.CurrentLevelId(), "c");
    facade.SetCurrentLeveIndex(1);
    EXPECT_EQ(Place(), std::pair(2, 1));
    // Run moves the current level back to the highest unlocked one, here from 1 to 2.
    facade.Run();
    EXPECT_EQ(Place(), std::pair(2, 2));
}

TEST_F(Campaign, ThrowsForLevelsThatDoNotExist) {
    // The nearest indices on either side of the valid range from 0 to 4.
    for (const int index : {-1, 5}) {
        EXPECT_THROW(facade.SetCurrentLeveIndex(index), engine::ArgumentError);
        EXPECT_THROW(facade.CompleteLevel(index, 1, 1, 1), engine::ArgumentError);
    }
    EXPECT_THROW(facade.ResetToLevel(-1), engine::ArgumentError);
    // An unknown id is only logged, whereas an unknown index throws.
    facade.CompleteLevel("z", 1, 1, 1);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Level with ID z not found"), 1);
    EXPECT_THROW(facade.Initialize({}), engine::ArgumentError);
    EXPECT_THAT(Events(), ElementsAre());
    EXPECT_EQ(Place(), std::pair(0, 0));
}

TEST_F(Campaign, CanBeResetToAnEarlierLevel) {
    WinLevels(5);
    facade.IncAttemptsCount(1);
    facade.IncAttemptsCount(3);
    // Attempts are counted even for an index beyond the five levels, and the reset below has to
    // clear those too.
    facade.IncAttemptsCount(7);
    EXPECT_EQ(Events().size(), 3u);
    facade.ResetToLevel(2);
    // The reset raises one change and one save, however many levels lose their results.
    EXPECT_THAT(Events(), ElementsAre("changed 2c", "saved"));
    EXPECT_EQ(Place(), std::pair(2, 2));
    EXPECT_EQ(facade.GetAttemptsCount(1), 1);
    EXPECT_EQ(facade.GetAttemptsCount(3), 0);
    EXPECT_EQ(facade.GetAttemptsCount(7), 0);
    std::vector<int> scores;
    for (const auto& level : facade.GetAllExistingLevelUserData()) scores.push_back(level.score);
    // Levels 0 and 1 lie before the target and keep their results. From level 2 on the scores are
    // back to 0, but the list still has five entries.
    EXPECT_THAT(scores, ElementsAre(100, 100, 0, 0, 0));
}

TEST_F(Campaign, CanBeResetToALaterLevel) {
    WinLevels(1);
    // The levels that are jumped over need no win, and level 0 keeps its result.
    facade.ResetToLevel(3);
    EXPECT_EQ(Place(), std::pair(3, 3));
    EXPECT_EQ(user_data.TryGetLevelUserData(0)->score, 100);
    WinLevels(1);
    EXPECT_EQ(Place(), std::pair(4, 4));
    // An index that is too large is lowered to the last level, 4, whereas a negative one throws.
    // The last level is then open but not won, so the campaign is not completed.
    facade.ResetToLevel(700);
    EXPECT_EQ(Place(), std::pair(4, 4));
    EXPECT_FALSE(facade.IsCompleted());
}

TEST_F(Campaign, DeletesASavedGameOfALevelThatDoesNotExist) {
    // With two levels, index 1 is the last valid one and its saved game is kept; index 2 is one
    // too far, so Initialize clears the saved game.
    for (const int index : {1, 2}) {
        game_progress.has_progress = true;
        game_progress.level_index = index;
        facade.Initialize({.levels = {{.id = "a"}, {.id = "b"}}});
        EXPECT_EQ(game_progress.HasProgress(), index == 1);
    }
}

TEST_F(Campaign, ReportsALevelIdThatOccursTwice) {
    // The duplicate is logged and the campaign is still set up, but a search for the ambiguous id
    // throws.
    facade.Initialize({.levels = {{.id = "a"}, {.id = "b"}, {.id = "a"}}});
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "the level a twice"), 1);
    EXPECT_THROW(facade.CompleteLevel("a", 1, 1, 1), engine::KeyError);
}

TEST_F(Campaign, SavesARecordForEachLevel) {
    facade.IncAttemptsCount(0);
    facade.CompleteLevel(0, 120, 3, 95);
    const std::string saved = Json(facade.GetMemento());
    // Compares the whole text, so a renamed, added or moved field of the save shows up here. Level
    // 1 has a record without being won, because the win of level 0 unlocked it.
    EXPECT_EQ(saved, R"({"completed_levels":[],"completed_levels_count":1,"completed_levels_dictionary":{)"
                     R"("0":{"level_index":0,"is_completed":true,"stars_count":3,"score":120,"time_spent":95,)"
                     R"("attempts_count":1,"fixed_score_in_migration":false},)"
                     R"("1":{"level_index":1,"is_completed":false,"stars_count":0,"score":0,"time_spent":0,)"
                     R"("attempts_count":0,"fixed_score_in_migration":false}},"max_ms_no":0})");

    // Run follows SetMemento so that the current level goes to the end of the loaded progress.
    const auto load = [&](std::string_view json) {
        facade.SetMemento(DataRepository(engine::ReadJson(json).SharedEntries()));
        facade.Run();
    };
    // Without records of levels the saved count is used, but limited to the length of the campaign.
    load(R"({"completed_levels_count": 3, "max_ms_no": 41})");
    EXPECT_EQ(Place(), std::pair(3, 3));
    EXPECT_EQ(facade.CocosMaxMsNo(), 41);
    // A count of -7 is raised to 0, and 99 is lowered to 4, the last index.
    for (const auto& [count, next] : {std::pair(-7, 0), {99, 4}}) {
        load(R"({"completed_levels_count": )" + engine::ToText(count) + "}");
        EXPECT_EQ(Place(), std::pair(next, next));
    }

    load(saved);
    // The key of a record has to be a number. A load that fails must leave the progress loaded
    // just before untouched, which the next line checks.
    EXPECT_THROW(load(R"({"completed_levels_dictionary": {"first": {}}})"), engine::FormatError);
    EXPECT_EQ(Json(facade.GetMemento()), saved);
}

// Each case holds the letters, the saved count and the expected count. For "wwwo" both 1 and 250
// become 3, since three levels are won and the fourth is open. For "wwwwoo" a saved 5 is kept,
// although level 4 is open. Without records the saved count stands, so 7 stays 7 and only a
// negative one becomes 0.
TEST(CampaignProgress, TrustsTheRecordsOfLevelsMoreThanTheSavedCount) {
    // One letter for each level, from the first one on: won, open, or without a record.
    const std::tuple<std::string, int, int> cases[]{
        {"wwwo", 3, 3},   {"wwwo", 4, 3},   {"wwwo", 250, 3}, {"wwwo", 1, 3},   {"wwwo", -1, 3},
        {"www", 3, 3},    {"www", 250, 3},  {"wwwooo", 3, 3}, {"----wo", 5, 5}, {"----wo", 250, 5},
        {"wowwwo", 5, 5}, {"wwwwoo", 5, 5}, {"wwwwwo", 6, 5}, {"", 7, 7},       {"", -1, 0},
    };
    for (const auto& [letters, saved, sound] : cases) {
        CampaignGameModeUserDataProvider::Levels levels;
        for (int index = 0; index < std::ssize(letters); ++index)
            if (letters[index] != '-') levels[index] = {.level_index = index, .is_completed = letters[index] == 'w'};
        EXPECT_EQ(CampaignGameModeUserDataProvider::SoundCompletedLevelsCount(levels, saved), sound)
            << letters << " with " << saved;
    }
}

TEST(CampaignProgress, ReadsTheListOfLevelsFromEarlierEditions) {
    CampaignGameModeUserDataProvider progress;
    // Level 1 occurs twice and the later entry wins, so its score is 9. The entries need not be in
    // order.
    progress.InitWithData({{.level_index = 1, .score = 5}, {.level_index = 0}, {.level_index = 1, .score = 9}}, 1, 12);
    EXPECT_EQ(progress.AllLevels().size(), 2u);
    EXPECT_EQ(progress.AllLevels().at(1).score, 9);
    EXPECT_EQ(progress.CompletedLevelsCount(), 1);
    EXPECT_EQ(progress.CocosMaxMsNo(), 12);
}

TEST_F(Campaign, IsFoundAmongTheGameModes) {
    const std::vector<IGameModeFacade*> all{&facade};
    GameModesModuleFacade modes(all);
    EXPECT_EQ(&modes.GetGameModeFacade(GameModeType::Campaign), &facade);
    EXPECT_THROW(modes.GetGameModeFacade(GameModeType::DailySudoku), engine::KeyError);
    // Compares addresses: the listener must get the very object that the campaign raised, not a
    // copy.
    const LevelCompletedEventArgs* heard = nullptr;
    const auto listener = modes.LevelCompleted.Subscribe([&](const auto& won) { heard = &won; });
    const LevelCompletedEventArgs won;
    facade.LevelCompleted.Raise(won);
    EXPECT_EQ(heard, &won);
}

} // namespace
} // namespace sudoku::campaign
