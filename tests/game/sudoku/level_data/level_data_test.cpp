/*
 * Tests how level data is found, loaded and cached, and the small rules for board sizes, layouts
 * and the price of extra time. The loading test puts its own library behind the asset references,
 * starts requests, and then finishes or fails each load by its place in the list. The other tests
 * call the data types directly and need no library.
 */
#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "game/sudoku/level_data/module_config.h"
#include "tests/library/bundles/empty_bundle_library.h"

namespace {

using namespace sudoku::level_data;
using enum SudokuLevelGridType;
using enum SudokuLevelGridOverlapType;

// A bundle library whose loads end when the test says so.
struct Library final : EmptyBundleLibrary {
    // Returns an operation that is already running and keeps it in `loads`, in the order of the
    // requests, so that a test can complete it later.
    Operation LoadResource(const bundles::references::ResourceOptions& options) override {
        const auto loading = std::make_shared<core::tasks::ManualOperation>(core::tasks::Begin::Now);
        loads.emplace_back(options.id, loading);
        return loading;
    }
    std::vector<std::pair<std::string, std::shared_ptr<core::tasks::ManualOperation>>> loads;
};

TEST(LevelData, LoadsEachLevelOnce) {
    engine::LogCapture log;
    const auto library = std::make_shared<Library>();
    bundles::references::BundleResourcesManagerProvider::Init(library);
    using Reference = bundles::references::AssetObjectReference;
    GameLevelsDataProvider list;
    // The id "a" occurs twice. The later entry is reported and dropped, so the load below asks for
    // "first" and not "third".
    list.game_levels_data = {{"a", Reference("first")}, {"b", Reference("second")}, {"a", Reference("third")}};
    GameLevelsModuleFacade(list).Initialize();
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Game level with id a already exists."), 1);

    SudokuGameLevelDataProvider levels(list);
    const auto record = std::make_shared<SudokuGameLevelDataModel>();
    const auto loading = levels.GetLevelData("a");
    ASSERT_FALSE(loading.IsDone());
    EXPECT_EQ(library->loads[0].first, "first");
    library->loads[0].second->SetData(std::shared_ptr<engine::Asset>(record));
    EXPECT_EQ(loading.Result(), record);
    EXPECT_EQ(levels.GetLevelData("a").Result(), record);
    EXPECT_EQ(library->loads.size(), 1u);
    // Dropping the cached data makes the next request start a new load, which takes place 1 in
    // `loads` and is never finished.
    levels.DeleteCachedLevelData("a");
    EXPECT_FALSE(levels.GetLevelData("a").IsDone());

    // Two requests made while neither has finished start a load each, at places 2 and 3. One then
    // ends with an asset of the wrong type and the other fails, and both give null.
    const auto wrong = levels.GetLevelData("b"), missing = levels.GetLevelData("b");
    library->loads[2].second->SetData(std::shared_ptr<engine::Asset>(std::make_shared<GameLevelsDataProvider>()));
    library->loads[3].second->TaskFail("no such file");
    EXPECT_EQ(wrong.Result(), nullptr);
    EXPECT_EQ(missing.Result(), nullptr);
    EXPECT_EQ(levels.GetLevelData("c").Result(), nullptr);
    for (const char* problem : {"is not of type SudokuGameLevelDataModel", "no such file", "level data with id c"})
        EXPECT_EQ(log.Count(engine::LogChannel::Error, problem), 1) << problem;
}

TEST(LevelData, CountsTheCellsOfEveryBoard) {
    const auto count = [](SudokuLevelGridType grid_type, SudokuLevelGridOverlapType overlap_type) {
        SudokuGameLevelDataModel level;
        level.grid_type = grid_type;
        level.overlap_type = overlap_type;
        return SudokuGameModuleHelper::TryGetCellsCount(level);
    };
    // Two boards of 81 cells that share a box of 9 have 81 + 81 - 9 = 153. With Grid10 the overlap
    // is ignored and the count stays 10 * 10. Combinations without a known size give no value
    // instead of 0.
    EXPECT_EQ(count(Grid9, Overlap2Grids), 153);
    EXPECT_EQ(count(Grid10, Overlap2Grids), 100);
    EXPECT_EQ(count(Grid9, Overlap3Grids), std::nullopt);
    EXPECT_EQ(count(SudokuLevelGridType(5), None), std::nullopt);
}

TEST(LevelData, OfEqualLayoutsOneIsRemoved) {
    SudokuGamePrefilledLevelDataModel level;
    for (const char* const layout : {"1000:1234", "0100:1234", "1000:1234"}) level.AddLayout({layout});
    // Removes the first of the two equal layouts and keeps the order of the others. Removing a
    // layout that is not there changes nothing.
    level.RemoveLayout({"1000:1234"});
    level.RemoveLayout({"0001:1234"});
    EXPECT_THAT(level.layouts, testing::ElementsAre(SudokuGamePrefilledLayoutDataModel{"0100:1234"},
                                                    SudokuGamePrefilledLayoutDataModel{"1000:1234"}));
}

TEST(LevelData, ThePriceOfTimeDependsOnEarlierPurchases) {
    SudokuGameModuleDataProvider config;
    EXPECT_EQ(config.GetAdditionalTimeCostData(0), nullptr);
    // The entries are deliberately out of order, since the lookup goes by the number of purchases.
    // Beyond the highest entry its price stays, so 3 and 7 purchases both cost 40.
    config.additional_time_costs = {{2, 40}, {0, 10}, {1, 20}};
    for (const auto& [purchases, gems] : {std::pair(0, 10), {1, 20}, {2, 40}, {3, 40}, {7, 40}})
        EXPECT_EQ(config.GetAdditionalTimeCostData(purchases)->gems_cost, gems);
}

} // namespace
