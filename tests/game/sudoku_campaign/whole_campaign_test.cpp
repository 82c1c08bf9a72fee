// The whole campaign with the game's own content, from the first level to the last.
#include <gmock/gmock.h>

#include "engine/application/playtest.h"
#include "game/app/services.h"
#include "game/app/types.h"
#include "game/game_foundation/services.h"
#include "game/not_yet/services.h"
#include "game/sudoku/api/module.h"
#include "game/sudoku/campaign/campaign.h"
#include "game/sudoku/services.h"
#include "library/bundles/references/bundle_library.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace sudoku::campaign {
namespace {

using level::ISudokuGameLevelController;

// Has everything at once.
class Library final : public bundles::references::IBundleResourcesManager {
public:
    explicit Library(engine::assets::Assets& assets) : assets_(assets) {}

    using Operation = std::shared_ptr<core::tasks::IOperation>;
    Operation LoadResource(const bundles::references::ResourceOptions& options) override {
        // The data is set before the operation is returned, so the caller needn't wait for a later
        // step.
        const auto loading = std::make_shared<core::tasks::ManualOperation>(core::tasks::Begin::Now);
        loading->SetData(assets_.FindAsset(options.id));
        return loading;
    }
    // Nothing is loaded or unloaded by bundle here: these calls return null, as the test itself
    // opens all bundles beforehand.
    Operation UnloadResource(const bundles::references::ResourceOptions&) override { return nullptr; }
    Operation LoadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    Operation UnloadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    std::string GetMainBundleByAssetGuid(const std::string&) const override { return {}; }
    const bundles::references::BundleBuildDetails* GetBundleDetails(const std::string&) const override {
        return nullptr;
    }
    bool IsCached(const bundles::references::BundleBuildDetails&) const override { return true; }

private:
    // Not owned; the services that hold it must outlive the library.
    engine::assets::Assets& assets_;
};

// Sets up the services in the order they depend on each other. The assets must be added before the
// game's own services, which are handed them, and the campaign's init command runs last, since it
// is made from the filled container.
void Begin(engine::application::Application& program) {
    app::RegisterTypes();
    auto& services = program.services;
    services.Add<engine::assets::Assets>(
        [](auto&) { return std::make_unique<engine::assets::Assets>(CONTENT_FOLDER); });
    app::RegisterServices(services);
    game_foundation::RegisterServices(services, program.world);
    not_yet::RegisterServices(services);
    RegisterServices(services, services.Get<engine::assets::Assets>());
    engine::Container::Make<CampaignGameModeInitCommand>(services)->Execute();
}

// How much of the time limit the player takes, and the stars that are left then.
constexpr std::pair<double, int> paces[]{{0.3, 3}, {0.6, 3}, {0.8, 2}, {0.95, 1}};

} // namespace

// Plays each level as a player would, by clicks on cells and numbers while time passes, and
// compares the saved record with a score worked out here. A win must move the campaign on by
// exactly one level. At the end the saved state is loaded into a second campaign.
TEST(WholeCampaign, CanBeWon) {
    engine::application::Playtest play(Begin);
    engine::Container& services = play.Program().services;
    engine::scene::World& world = play.Program().world;
    auto& assets = services.Get<engine::assets::Assets>();
    // Keeps the opened bundles alive until the test ends.
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
    for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
        if (file.path().extension() != ".json") bundles.push_back(assets.Open(file.path()));
    const auto library = std::make_shared<Library>(assets);
    // Must come before the first level is created, which may ask the provider for resources.
    bundles::references::BundleResourcesManagerProvider::Init(library);
    ui_framework::pool::PoolManager pool;

    auto& campaign = services.Get<ICampaignGameModeFacade>();
    auto& module = services.Get<ISudokuModuleFacade>();
    ASSERT_EQ(campaign.Levels().size(), 300u);
    for (int index = 0; !campaign.IsCompleted(); ++index) {
        SCOPED_TRACE(campaign.MaxLevelId());
        ASSERT_EQ(campaign.MaxLevelIndex(), index);
        const auto flow = services.Get<IGameFlowModuleFacade>().CreateGameFlowController(GameModeType::Campaign,
                                                                                         campaign.MaxLevelId(), index);
        const auto creation = module.CreateSudokuGameLevelController(*flow);
        ASSERT_TRUE(play.RunUntil([&] { return creation.IsDone(); }));
        const std::shared_ptr<ISudokuGameLevelController> level = creation.Result();
        // Passes the result of a win on to the flow, which records it in the campaign. It is
        // subscribed before the game starts, and refers to `level` and `flow`, which outlive it
        // within the round.
        const auto win = level->WinLevel.Subscribe([&] {
            const auto& result = *level->Result();
            flow->CompleteLevel(result.TotalScore(), result.stars_count, result.time_spent);
        });
        level->StartGame(0);
        flow->StartLevel();

        // Gathered before the first move, because cells that get filled would no longer be found.
        std::vector<board::SudokuPuzzleCellView*> open;
        for (auto* const cell : level->SudokuGameLevelView().Cells())
            if (!cell->IsFilled()) open.push_back(cell);
        const auto& data = level->SudokuGameLevelView().GameLevelData();
        // Levels take the four paces in turn: index 6 gets the third, so it uses 80% of its time
        // and must earn 2 stars.
        const auto& [pace, stars] = paces[index % std::size(paces)];
        // Odd levels pick the number first and then the cell, even ones the other way round, so
        // both ways of playing are covered.
        const bool numbers_first = index % 2 == 1;
        level->ChangeEnterNumberFirstState(numbers_first);
        int seconds = 0;
        for (std::size_t i = 0; i < open.size(); ++i) {
            // Spreads the time evenly over the cells. With a limit of 600, a pace of 0.3 and 45
            // open cells, about 4 seconds pass before each one. The last cell is filled when the
            // pace's full share is used up.
            for (; seconds < int(pace * data.max_time * double(i + 1) / double(open.size())); ++seconds) world.Step(1);
            const int number = open[i]->TargetNumber();
            // The chosen number stays selected for the following cells, so it is clicked only when
            // the next cell needs another.
            if (numbers_first && level->SelectedNumber().Value() != number) level->HandleNumberClicked(number);
            open[i]->ExternalClick();
            if (!numbers_first) level->HandleNumberClicked(number);
        }

        // The last number must win at once, without another step of the world. The record read
        // below is written by the handler of that win.
        ASSERT_EQ(level->State(), level::SudokuGameLevelStateType::Win);
        const int points = int(open.size()) * data.points_per_cell;
        const float time_left = float(data.max_time - seconds) / float(data.max_time);
        const CampaignGameModeLevelUserDataModel& record = *campaign.TryGetLevelUserData(index);
        EXPECT_TRUE(record.is_completed);
        EXPECT_EQ(record.stars_count, stars);
        // The share of time left is paid again in points, rounded up: 400 points with half the
        // time left make 600.
        EXPECT_EQ(record.score, points + int(std::ceil(time_left * float(points))));
        EXPECT_EQ(record.time_spent, seconds);
        EXPECT_EQ(record.attempts_count, 1);
        // Ends this level before the next round creates another.
        level->Destroy();
    }

    // Stands for the next start of the game. The saved state goes in before the levels, and must
    // bring back all 300 records.
    CampaignGameModeFacade next_run;
    next_run.SetMemento(campaign.GetMemento());
    next_run.Initialize({campaign.Levels()});
    EXPECT_TRUE(next_run.IsCompleted());
    // A finished campaign stays at its last level and does not count beyond it.
    EXPECT_EQ(next_run.MaxLevelIndex(), 299);
    EXPECT_EQ(next_run.GetAllExistingLevelUserData().size(), 300u);
}

} // namespace sudoku::campaign
