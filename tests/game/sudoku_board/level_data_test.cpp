/*
 * Tests the level data without any files: how a level's record is loaded and kept, how many cells
 * a board has and what more time costs. A loader made for the test answers from a map, but holds
 * its answers back until the test releases them, so a load can be seen both waiting and done.
 */
#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "game/sudoku/level_data/module_config.h"

namespace {

using namespace sudoku::level_data;
using enum SudokuLevelGridType;
using enum SudokuLevelGridOverlapType;

// Counts a request before it waits, so `loads` includes those not yet answered. An unknown guid
// gives a null asset with an error text.
struct Loader final : IAssetLoader {
    engine::Task<Result> LoadResource(std::string guid) override {
        ++loads;
        co_await answers.Task();
        const auto found = assets.find(guid);
        co_return found == assets.end() ? Result{nullptr, "no such file"} : Result{found->second, ""};
    }
    std::map<std::string, std::shared_ptr<engine::Asset>> assets;
    engine::Completion<> answers;
    int loads = 0;
};

TEST(LevelData, LoadsEachLevelOnce) {
    engine::LogCapture log;
    Loader loader;
    const auto record = std::make_shared<SudokuGameLevelDataModel>();
    // The second asset has a type other than a level's record, which must be refused later.
    loader.assets = {{"one", record}, {"wrong", std::make_shared<GameLevelsDataProvider>()}};
    GameLevelsDataProvider list;
    // The id "a" comes twice. The first entry has to win, as the second leads to a missing file.
    list.game_levels_data = {{"a", {"one"}}, {"b", {"wrong"}}, {"c", {"missing"}}, {"a", {"missing"}}};
    list.OnLoaded();
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Game level with id a already exists."), 1);

    SudokuGameLevelDataProvider levels(list, loader);
    const auto early = levels.GetLevelData("a");
    EXPECT_FALSE(early.IsDone());
    loader.answers.TrySet();
    EXPECT_EQ(early.Result(), record);
    EXPECT_EQ(levels.GetLevelData("a").Result(), record);
    EXPECT_EQ(loader.loads, 1);
    // Once the kept record is dropped, the next request must go to the loader again.
    levels.DeleteCachedLevelData("a");
    levels.GetLevelData("a").Detach();
    EXPECT_EQ(loader.loads, 2);

    // Each kind of failure gives null and logs one error instead of throwing.
    for (const auto& [id, problem] :
         {std::pair("b", "is not of type"), {"c", "no such file"}, {"d", "data with id d not found"}}) {
        EXPECT_EQ(levels.GetLevelData(id).Result(), nullptr);
        EXPECT_EQ(log.Count(engine::LogChannel::Error, problem), 1) << id;
    }
}

TEST(LevelData, CountsTheCellsOfEveryBoard) {
    const auto count = [](SudokuLevelGridType grid_type, SudokuLevelGridOverlapType overlap_type) {
        SudokuGameLevelDataModel level;
        level.grid_type = grid_type;
        level.overlap_type = overlap_type;
        return SudokuGameModuleHelper::TryGetCellsCount(level);
    };
    EXPECT_EQ(count(Grid9, Overlap2Grids), 153);
    // Has no shape of two grids, yet gives the 100 cells of a single one.
    EXPECT_EQ(count(Grid10, Overlap2Grids), 100);
    EXPECT_EQ(count(Grid9, Overlap3Grids), std::nullopt);
    EXPECT_EQ(count(SudokuLevelGridType(5), None), std::nullopt);
}

TEST(LevelData, PricesTimeByThePurchasesBefore) {
    SudokuGameModuleDataProvider config;
    EXPECT_EQ(config.GetAdditionalTimeCostData(0), nullptr);
    // Out of order on purpose: the lookup must not rely on sorted entries. Beyond the highest
    // entry its price stays, so 3 and 7 purchases still cost 40.
    config.additional_time_costs = {{2, 40}, {0, 10}, {1, 20}};
    for (const auto& [purchases, gems] : {std::pair(0, 10), {1, 20}, {2, 40}, {3, 40}, {7, 40}})
        EXPECT_EQ(config.GetAdditionalTimeCostData(purchases)->gems_cost, gems);
}

} // namespace
