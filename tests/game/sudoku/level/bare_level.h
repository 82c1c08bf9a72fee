// Everything that a level needs to run in a test, without the game's content and with simulated time.
#pragma once

#include "engine/base/log.h"
#include "game/app/api/versions.h"
#include "game/economy/boosters/storage.h"
#include "game/game_foundation/clock/time_provider.h"
#include "game/game_foundation/engine_events/engine_event_raiser.h"
#include "game/game_foundation/user_data/user_profile_data_provider.h"
#include "game/render/render_manager.h"
#include "game/sudoku/board/build_board.h"
#include "game/sudoku/level/module_facade.h"
#include "game/tutorial/api/graph_scenarios.h"
#include "tests/game/events/bare_daily_sudoku.h"

namespace sudoku::level {

using enum level_data::SudokuLevelGridType;
using enum level_data::SudokuLevelGridOverlapType;
using economy::boosters::BoosterType;

// A test plays the tutorial by hand. Start and Complete set the flag before they raise their
// event, so a listener that asks HasActiveScenario already gets the new answer.
struct Tutorial final : tutorial::graph::ITutorialGraphScenarioController {
    bool HasActiveScenario() const override { return is_playing; }
    bool IsStepCompleted(std::string_view) const override { return false; }
    std::optional<window_layer::ScenarioType> CheckNavigationOverride(window_layer::ScenarioType) const override {
        return {};
    }
    void Start() {
        is_playing = true;
        ScenarioStarted.Raise("step");
    }
    void Complete() {
        is_playing = false;
        ScenarioCompleted.Raise("step");
    }
    bool is_playing = false;
};

// The player's boosters. At first there are none.
struct Boosters final : economy::boosters::BoosterStorageFacade, economy::boosters::IBoostersUnlockModuleFacade {
    Boosters() { Init({}); }
    void Initialize(const economy::boosters::BoostersUnlockDataProvider&) override {}
    const std::vector<economy::boosters::BoosterUnlockDataModel>& BoostersUnlockData() const override { return none; }
    const economy::boosters::BoosterUnlockDataModel* GetBoosterUnlockData(BoosterType) const override {
        return nullptr;
    }
    // Only UnlockBooster adds to this set. UnlockBoostersBelow does nothing, so a test has to
    // unlock each type that it needs.
    bool IsBoosterUnlocked(BoosterType type) const override { return unlocked.contains(type); }
    void UnlockBooster(BoosterType type) override { unlocked.insert(type); }
    void UnlockBoostersBelow(int) override {}
    // Stays empty. It is a member because BoostersUnlockData returns a reference, which must
    // remain valid after the call.
    std::vector<economy::boosters::BoosterUnlockDataModel> none;
    std::set<BoosterType> unlocked;
};

// Of a profile that is not loaded until it has a date.
struct Versions final : app::versions::IVersionManager {
    int CiBuildNumber() const override { return 0; }
    engine::Version CurrentVersion() const override { return {}; }
    std::string CurrentVersionText() const override { return ""; }
    std::int32_t CurrentVersionCode() const override { return 0; }
    engine::Version InstalledVersion() const override { return {}; }
    std::int32_t InstalledVersionCode() const override { return 0; }
    engine::DateTime RegistrationDate() const override { return registration_date; }
    bool IsVersionWasInstalled(std::string_view) const override { return false; }
    engine::Version MigrationVersion() const override { return {}; }
    void MigrationCompleted() override {}
    engine::DateTime registration_date;
};

// Describes a second attempt at a campaign level and ignores its start and its result. The index
// counts from 0, so 12 goes with the id "level_013".
struct Flow final : campaign::IGameFlowController {
    explicit Flow(std::string id = "level_013") : id(std::move(id)) {}
    // Inside this struct the plain name GameModeType means the method, so the type needs its
    // namespace.
    campaign::GameModeType GameModeType() const override { return campaign::GameModeType::Campaign; }
    std::string LevelId() const override { return id; }
    int LevelIndex() const override { return 12; }
    int AttemptNumber() const override { return 2; }
    // Throws so that a level which unexpectedly asks for the autosave fails the test.
    IGameProgressController& GameProgressController() override { throw engine::StateError("not asked for"); }
    void StartLevel() override {}
    void CompleteLevel(int, int, int) override {}
    const std::string id;
};

// Owns the whole surroundings of a level and replaces the engine's clock by its own time. The
// clock is shared by the whole program, so two of these must not be alive at once: the later one
// would take over the time of the first, and its end would remove the clock for both.
struct Game {
    Game() {
        // Reads the member at each call, so the time stands still until Run or the test changes
        // it.
        engine::Clock::Set([this] { return now; });
        module.Run();
    }
    // The clock's function points into this object and must be gone before the object is.
    ~Game() { engine::Clock::Set({}); }
    // A copy would not be the object that the clock reads. Declaring this also rules out moving,
    // so a Game stays where it was created.
    Game(const Game&) = delete;

    // Rounds up to whole steps: Run(1) makes 64 steps, Run(0.1) makes 7. A 64th has an exact
    // binary form, so the sum collects no rounding errors. The clock moves before the world does,
    // so whatever runs in a step already sees the new time.
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1 / 64.) {
            now = now + engine::TimeSpan::Seconds(1 / 64.);
            world.Step(1 / 64.f);
        }
    }

    std::unique_ptr<SudokuGameLevelTimerController> NewTimer() {
        auto timer = std::make_unique<SudokuGameLevelTimerController>(ticks, clock, tutorial);
        timer->PauseWhileOutOfFocus().DontAddTimeSpentOutOfFocus();
        return timer;
    }
    // Creates a campaign level of ten minutes in which half of the cells are given.
    std::shared_ptr<SudokuGameLevelController> NewLevel(level_data::SudokuLevelGridType grid_type,
                                                        level_data::SudokuLevelGridOverlapType overlap_type = None) {
        // The board is created in this world and only referred to here, so a level must not be
        // used after its Game has ended.
        auto& board = board::BuildBoard(world, grid_type, overlap_type);
        // The puzzle is the same in every run of the test.
        board.random.Initialize(++seed_);
        return std::make_shared<SudokuGameLevelController>(board, module, NewTimer(),
                                                           std::make_unique<CampaignGameResultsController>(),
                                                           SudokuGameLevelController::OnTimeOut::Lose);
    }

    // From now on the level always uses this puzzle. The text is described in shapes/layout_text.h.
    void SetPuzzle(const ISudokuGameLevelController& level, const std::string& layout) {
        const auto data = std::make_shared<level_data::SudokuGameLevelDataModel>();
        // Has to equal the level_type of the entry below, because that is how the level finds its
        // layouts. The entry has a single layout, which leaves no choice.
        data->pt_level_type = "test";
        data->max_time = 600;
        puzzles.SetData({{.level_type = "test", .layouts = {{layout}}}});
        // Sets up the board anew, so call StartGame afterwards, as the tests do.
        level.SudokuGameLevelView().Initialize(data, puzzles, config);
    }

    // A fixed start keeps the tests independent of the day on which they run.
    engine::DateTime now = *engine::DateTime::From(2026, 6, 1, 10);
    // The order of the members matters from here on: many are built from those above them, such as
    // the ticks from the world and the module from the factory.
    engine::scene::World world;
    game_foundation::engine_events::EngineEventRaiser& ticks =
        world.New("ticks").Add<game_foundation::engine_events::EngineEventRaiser>();
    game_foundation::clock::TimeProvider clock;
    Tutorial tutorial;
    events::daily_sudoku::BareDailySudoku daily_sudoku;
    Versions versions;
    Boosters boosters;
    game_foundation::user_data::UserProfileDataProvider currencies;

    level_data::GameLevelsDataProvider level_list;
    level_data::SudokuPrefilledLevelsDataProvider puzzles;
    level_data::SudokuGameModuleDataProvider config;
    level_data::SudokuGameLevelDataProvider level_data{level_list};
    render::RenderPipelineObject no_cameras;
    render::GameRenderManager cameras{world, no_cameras};
    // Has no entries. The factory gets this instead of puzzles, while SetPuzzle passes its own
    // puzzles straight to the board.
    engine::Container no_puzzles;
    SudokuGameLevelControllerFactory factory{
        level_data,   engine::Later<level_data::SudokuPrefilledLevelsDataProvider>(no_puzzles),
        config,       ticks,
        clock,        tutorial,
        daily_sudoku, cameras};
    SudokuModuleFacade module{factory, config, ticks, clock, tutorial, boosters};

private:
    // The first board gets seed 1, the second seed 2, so the seeds differ within a test but repeat
    // in every run.
    int seed_ = 0;
};

// --- playing ---

inline board::SudokuPuzzleCellView& Cell(const ISudokuGameLevelController& level, int index) {
    // The index is not checked and must lie on the board.
    return *level.SudokuGameLevelView().Cells()[index];
}
// Enters a number like a player who chooses the cell first.
inline void Enter(ISudokuGameLevelController& level, int cell, int number) {
    // The number goes through the level's queue. While another command is running it waits there,
    // so the cell can still be empty when this returns.
    Cell(level, cell).ExternalClick();
    level.HandleNumberClicked(number);
}
inline std::vector<int> EmptyCells(const ISudokuGameLevelController& level) {
    // Holds indices in the order of the board, as they are now; later entries do not change the
    // list.
    std::vector<int> empty;
    for (const auto* const cell : level.SudokuGameLevelView().Cells())
        if (!cell->IsFilled()) empty.push_back(cell->Index());
    return empty;
}
// Fills the empty cells in order and leaves the last cells_left of them open, which must not be
// negative. With 40 empty cells and 1 left it enters 39 numbers.
inline void Solve(ISudokuGameLevelController& level, int cells_left = 0) {
    const std::vector<int> empty = EmptyCells(level);
    // Adding on the left avoids an unsigned subtraction. With 3 empty cells and 5 to be left, 0 +
    // 5 < 3 is false and nothing is entered, whereas 3 - 5 would wrap to a huge number.
    for (std::size_t i = 0; i + cells_left < empty.size(); ++i)
        Enter(level, empty[i], Cell(level, empty[i]).TargetNumber());
}

} // namespace sudoku::level
