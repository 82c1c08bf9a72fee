#include "game/sudoku/debug/game_page.h"

#include "engine/base/container.h"
#include "engine/scene/world.h"
#include "engine/waiting/waits.h"
#include "game/debug_menu/api/blocks.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/debug/shortcuts.h"
#include "game/sudoku/level_data/levels.h"
#include "library/bundles/references/loading.h"

namespace sudoku::debug {
namespace {

using namespace debug_menu;
using namespace level_data;
using Board = board::SudokuGameLevelView;
using Trigger = game_foundation::custom_events::CustomEventTriggerType;

class SudokuGameDebugMenu final : public BaseDebugMenu {
public:
    SudokuGameDebugMenu(IDebugMenuHolder& holder, engine::scene::World& world,
                        engine::Later<SudokuPrefilledLevelsDataProvider> puzzles, GameLevelsDataProvider& levels,
                        SudokuGameLevelDataProvider& records, campaign::ICampaignGameModeFacade& campaign,
                        game_foundation::custom_events::ICustomEventsManager& events)
        : BaseDebugMenu(holder, "Sudoku game"),
          world_(world),
          puzzles_(puzzles),
          levels_(levels),
          records_(records),
          campaign_(campaign),
          events_(events),
          shortcuts_(campaign, events) {}

    void Draw() override {
        const std::string scenario = CurrentScenarioToken();
        if (scenario == "Game") DrawLevel();
        if (scenario == "MainMenu") DrawLevelsByType();
    }

private:
    // --- on the puzzle screen ---

    void DrawLevel() {
        if (!board_ || !board_->IsActiveAndEnabled()) board_ = world_.FindAnywhere<Board>();
        if (!board_) return;
        int layouts_count = 0;
        if (board_->HasGameLevelData()) {
            const SudokuGameLevelDataModel& level = board_->GameLevelData();
            DrawFact("Level id", level.name);
            DrawFact("Level pt id", level.pt_level_id);
            DrawFact("Level pt type", level.pt_level_type);
            if (const auto* const puzzles = puzzles_->TryGetPrefilledLevelDataByType(level.pt_level_type))
                layouts_count = int(puzzles->layouts.size());
        }
        gui::Space(20);
        if (gui::DrawFlexibleButton("Complete level")) board_->ForceComplete();
        gui::Space(20);
        if (gui::DrawFlexibleButton("Quit level")) events_.ThrowEvent(Trigger::SudokuGameStopRequest);
        gui::Space(20);
        if (layouts_count > 0) DrawLayouts(layouts_count);
    }

    void DrawLayouts(int count) {
        Board::SpecificLayoutMode = gui::DrawFlexibleToggle(Board::SpecificLayoutMode, "Specific layout mode");
        if (!Board::SpecificLayoutMode) return;
        gui::Texts labels;
        for (int i = 0; i < count; ++i) labels.push_back(fmt::format("{}", i));
        const int chosen = gui::DrawSelectingGrid(Board::SpecificLayoutIndex, 8, labels);
        if (std::exchange(Board::SpecificLayoutIndex, chosen) != chosen)
            events_.ThrowEvent(Trigger::SudokuGameRestartRequest);
    }

    // --- on the main menu ---

    void DrawLevelsByType() {
        if (!sorting_) {
            if (gui::DrawFlexibleButton("Initialize level types grid")) sorting_ = SortLevels();
            return;
        }
        if (!sorting_->IsDone())
            return gui::DrawLabelField(fmt::format("Game levels are initializing... progress {}/{}", sorted_count_,
                                                   levels_.game_levels_data.size()));
        gui::Texts types;
        for (const auto& puzzles : puzzles_->PrefilledLevelsData()) types.push_back(puzzles.level_type);
        is_choosing_type_ = gui::DrawFlexibleToggle(is_choosing_type_, "Select level type");
        type_ = gui::DrawSelectingGrid(type_, 3, is_choosing_type_, types);
        if (type_ < 0 || type_ >= int(types.size())) return;

        gui::DrawLabelField(fmt::format("Selected level type: '{}'", types[type_]));
        const std::vector<int>& indices = levels_by_type_[types[type_]];
        gui::Texts numbers;
        for (const int index : indices) numbers.push_back(fmt::format("{}", index + 1));
        if (const int chosen = gui::DrawSelectingGrid(-1, 8, numbers); chosen >= 0)
            shortcuts_.StartLevel(indices[chosen]);
    }

    // Sorts all levels by type. Only a level's record holds the type, so every record is loaded once, a few in each
    // frame.
    engine::Task<> SortLevels() {
        constexpr int levels_in_a_frame = 21;
        for (const GameLevelDataModel& level : levels_.game_levels_data) {
            const auto record = co_await records_.GetLevelData(level.level_id);
            const auto& campaign = campaign_.Levels();
            const auto place = std::ranges::find(campaign, level.level_id, &campaign::GameLevelIdDataModel::id);
            if (record && place != campaign.end())
                levels_by_type_[record->pt_level_type].push_back(int(place - campaign.begin()));
            records_.DeleteCachedLevelData(level.level_id);
            UnloadResource(level.level_config_reference);
            if (++sorted_count_ % levels_in_a_frame == 0) co_await engine::NextFrame();
        }
    }

    engine::scene::World& world_;
    engine::Later<SudokuPrefilledLevelsDataProvider> puzzles_;
    const GameLevelsDataProvider& levels_;
    SudokuGameLevelDataProvider& records_;
    campaign::ICampaignGameModeFacade& campaign_;
    game_foundation::custom_events::ICustomEventsManager& events_;
    Shortcuts shortcuts_;

    engine::Ref<Board> board_;
    std::optional<engine::Task<>> sorting_;
    int sorted_count_ = 0;
    std::map<std::string, std::vector<int>> levels_by_type_;
    bool is_choosing_type_ = false;
    int type_ = -1;
};

} // namespace

void AddGamePage(engine::Container& services) { services.Add<SudokuGameDebugMenu>().As<IDebugMenu>(); }

} // namespace sudoku::debug
