// Levels as the game makes them, from its own content and services.
#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "game/app/services.h"
#include "game/app/types.h"
#include "game/game_foundation/services.h"
#include "game/not_yet/services.h"
#include "game/sudoku/services.h"
#include "library/bundles/references/bundle_library.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "tests/game/sudoku_level/game.h"

namespace sudoku::level {
namespace {

// Has everything at once.
class Library final : public bundles::references::IBundleResourcesManager {
public:
    explicit Library(engine::assets::Assets& assets) : assets_(assets) {}

    using Operation = std::shared_ptr<core::tasks::IOperation>;
    // The asset is looked up during the call and set on the operation before it is returned, so
    // the data does not wait for a frame.
    Operation LoadResource(const bundles::references::ResourceOptions& options) override {
        const auto loading = std::make_shared<core::tasks::ManualOperation>(core::tasks::Begin::Now);
        loading->SetData(assets_.FindAsset(options.id));
        return loading;
    }
    Operation UnloadResource(const bundles::references::ResourceOptions&) override { return nullptr; }
    Operation LoadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    Operation UnloadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    std::string GetMainBundleByAssetGuid(const std::string&) const override { return {}; }
    const bundles::references::BundleBuildDetails* GetBundleDetails(const std::string&) const override {
        return nullptr;
    }
    bool IsCached(const bundles::references::BundleBuildDetails&) const override { return true; }

private:
    engine::assets::Assets& assets_;
};

struct Content : testing::Test {
    static void SetUpTestSuite() { app::RegisterTypes(); }

    Content() {
        // Every file here except the .json ones is opened as a bundle. The vector keeps the
        // handles until the fixture is destroyed.
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            if (file.path().extension() != ".json") bundles.push_back(assets.Open(file.path()));
        // The library is reached through a static provider and not through the container, so it is
        // set apart from the services.
        bundles::references::BundleResourcesManagerProvider::Init(library);
        services.AddExisting(preferences);
        app::RegisterServices(services);
        game_foundation::RegisterServices(services, world);
        not_yet::RegisterServices(services);
        sudoku::RegisterServices(services, assets);
    }
    // Takes the result at once, without a step of the world between the request and Result(). An
    // id without a level makes it throw, as "level_0" does below.
    std::shared_ptr<ISudokuGameLevelController> NewLevel(const std::string& id) {
        Flow flow(id);
        return services.Get<ISudokuModuleFacade>().CreateSudokuGameLevelController(flow).Result();
    }
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1 / 64.) world.Step(1 / 64.f);
    }

    engine::assets::Assets assets{CONTENT_FOLDER};
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
    const std::shared_ptr<Library> library = std::make_shared<Library>(assets);
    engine::files::Preferences preferences{std::filesystem::temp_directory_path() / "no_preferences"};
    engine::Container services;
    engine::scene::World world;
    ui_framework::pool::PoolManager pool;
};

// Walks through all levels but plays just the first one of each pair of grid type and overlap
// type, which keeps the run short and still meets each board shape.
TEST_F(Content, HasALevelForEveryBoard) {
    services.Get<ISudokuModuleFacade>().Initialize();
    std::set<std::pair<int, int>> boards;
    for (const auto& entry : services.Get<level_data::GameLevelsDataProvider>().game_levels_data) {
        const auto record =
            services.Get<level_data::SudokuGameLevelDataProvider>().GetLevelData(entry.level_id).Result();
        // emplace reports false in second when the pair is already in the set, so later levels
        // with the same board are passed over.
        if (!boards.emplace(int(record->grid_type), int(record->overlap_type)).second) continue;
        const auto level = NewLevel(entry.level_id);
        level->StartGame(0);
        Solve(*level);
        EXPECT_EQ(level->State(), SudokuGameLevelStateType::Win) << entry.level_id;
        // The address is kept to compare it after Destroy: the board is then switched off but
        // still exists, and the next level of the same shape must get that very object.
        const auto* const board = &level->SudokuGameLevelView();
        level->Destroy();
        EXPECT_FALSE(board->GetObject().IsActive());
        const auto next = NewLevel(entry.level_id);
        EXPECT_EQ(&next->SudokuGameLevelView(), board) << "a board serves one level after another";
        next->Destroy();
    }
    EXPECT_EQ(boards.size(), shapes::AllShapes().size());

    engine::LogCapture log;
    EXPECT_THROW(NewLevel("level_0"), engine::Error);
}

TEST_F(Content, AHintDoesNotReachTheNextPuzzle) {
    const auto level = NewLevel("level_001");
    const auto record = std::make_shared<level_data::SudokuGameLevelDataModel>();
    record->pt_level_type = "four open cells";
    record->max_time = 600;
    level_data::SudokuPrefilledLevelsDataProvider puzzles;
    // The first half marks the given cells with 1, the second holds the solution row by row. Open
    // are the cells with 0: 6, 7, 14 and 15, whose answers are 1, 2, 2 and 1.
    puzzles.SetData({{.level_type = record->pt_level_type, .layouts = {{"1111110011111100:1234341221434321"}}}});
    // Puts the small puzzle on the board that was made for level_001, so the test knows each
    // answer.
    level->SudokuGameLevelView().Initialize(record, puzzles, services.Get<level_data::SudokuGameModuleDataProvider>());
    level->StartGame(0);
    const auto boosters = services.Get<ISudokuModuleFacade>().CreateSudokuGameBoostersController(level);
    const std::string board = level->SudokuGameLevelView().Serialize();

    // One waits for the animation of the wrong number that it takes away, the other for that of the revealed cell.
    for (const bool has_wrong_number : {true, false}) {
        // Cell 14 needs 2 and cell 15 needs 1, so entering them the other way round gives the hint
        // a wrong number to take away. In the second round it reveals a cell instead.
        if (has_wrong_number) {
            Enter(*level, 14, 1);
            Enter(*level, 15, 2);
        }
        const auto hint = boosters->RunBooster(BoosterType::Hint);
        // Four steps of 1/64 second: long enough for the hint to begin, too short for its
        // animation to end. The restart below must fall into that gap.
        Run(0.05);
        EXPECT_FALSE(hint.IsDone());
        EXPECT_EQ(Cell(*level, 14).Number() == 1, has_wrong_number);
        level->RestartGame();
        Enter(*level, 14, 2);
        // The hint outlives the restart and has to finish by itself, without writing to the board
        // of the new game.
        Run(3);
        EXPECT_TRUE(hint.IsDone());
        EXPECT_FALSE(boosters->IsBoosterRunning().Value());
        // The 2 in cell 14 is the one action since the restart. If the old hint had changed the
        // board or added a command, the board would differ from its start or a command would be
        // left after this undo.
        EXPECT_TRUE(level->UndoPreviousAction().Result());
        EXPECT_EQ(level->SudokuGameLevelView().Serialize(), board);
        EXPECT_FALSE(level->CommandsExecutor().HasCommands());
    }

    // The level goes away while the booster still runs. Its operation must end all the same, or
    // whoever waits for it would wait forever.
    const auto lamp = boosters->RunBooster(BoosterType::MagicLamp);
    level->Destroy();
    Run(3);
    EXPECT_TRUE(lamp.IsDone());
}

} // namespace
} // namespace sudoku::level
