/*
 * Finds cells on the screen and enters numbers by dragging, tapping and using the tray, as a
 * finger would. What to enter is read from the board itself, through `LevelOnScreen`, which the
 * other helpers go through. `WaitForBoard` has to come before the first tap, and `OpenLevel`,
 * `SolveLevel` and `RunOutOfTime` call it themselves, while `TapCell` and `EnterNumber` leave it
 * to the caller.
 */
#include "tests/game/played_level.h"

#include "engine/ui/rect_transform.h"
#include "game/render/api/render_manager.h"
#include "game/screens/puzzle/game_scenario.h"
#include "game/sudoku/board/board.h"
#include "game/window_layer/api/open_windows.h"

using engine::Rectangle;
using engine::Vector2;
using screens::puzzle::GameWindowScenario;

static const sudoku::board::CellsGroup& Cells(PlayedGame& game) {
    return LevelOnScreen(game).SudokuGameLevelView().Cells();
}

void OpenLevel(PlayedGame& game, int level_index) {
    using namespace sudoku::campaign;
    auto& campaign = game.Get<ICampaignGameModeFacade>();
    campaign.ResetToLevel(level_index);
    const auto flow = game.Get<IGameFlowModuleFacade>().CreateGameFlowController(
        GameModeType::Campaign, campaign.Levels().at(level_index).id, level_index);
    game.Open(window_layer::ScenarioType::Game, screens::GameWindowScenarioModel{flow});
    WaitForBoard(game);
}

bool BoardTakesTaps(PlayedGame& game) {
    auto& screen = game.Get<GameWindowScenario>();
    const auto& level = screen.SudokuGameLevelController();
    return screen.IsRunning() && level && level->HasProgress() && !level->IsPauseToken().Value() &&
           !screen.IsChangingWindows() && !screen.IsCurrentWindowBlocked() && !game.World().FindRoot("StandInPanel");
}

void WaitForBoard(PlayedGame& game) {
    // This condition also acts: at each look it goes back from an explanation or a panel that
    // covers the board. `PressBack` settles first, so game time can pass inside the check.
    const auto is_ready = [&] {
        if (game.Sees("TutorialOverlap") || game.Sees("StandInPanel")) game.PressBack();
        return BoardTakesTaps(game);
    };
    EXPECT_TRUE(game.RunUntil(is_ready, 20)) << "no board takes a tap; on top is the window '"
                                             << game.Get<window_layer::IOpenWindows>().CurrentWindowToken() << "'";
}

sudoku::level::ISudokuGameLevelController& LevelOnScreen(PlayedGame& game) {
    const auto& level = game.Get<GameWindowScenario>().SudokuGameLevelController();
    if (!level) throw engine::StateError("no level is on the screen");
    return *level;
}

std::vector<int> UnsolvedCells(PlayedGame& game) {
    std::vector<int> unsolved;
    // Empty cells and wrong numbers both count. The number is read only from a cell that holds
    // one.
    for (const auto* const cell : Cells(game))
        if (!cell->HoldsNumber() || cell->Number() != cell->TargetNumber()) unsolved.push_back(cell->Index());
    return unsolved;
}

int SolutionOf(PlayedGame& game, int cell) { return Cells(game).at(cell)->TargetNumber(); }

Vector2 PlaceOfCell(PlayedGame& game, int cell) { return game.PlaceOf(Cells(game).at(cell)->GetObject()); }

// Turns the board's free area from world to screen coordinates by two opposite corners. Corners
// that land on (100, 300) and (900, 1100) give a rectangle of 800 by 800 at (100, 300).
static Rectangle RoomOnScreen(PlayedGame& game) {
    const auto& camera = game.Get<render::IGameRenderManager>().LocationCamera();
    const Rectangle room = LevelOnScreen(game).SudokuGameLevelView().GridView().FreeArea();
    const Vector2 low = camera.WorldToScreen(room.Corner()).XY();
    const Vector2 high = camera.WorldToScreen(room.Corner() + room.Size()).XY();
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void TapCell(PlayedGame& game, int cell) {
    const Rectangle room = RoomOnScreen(game);
    // A fiftieth of the width, also for the height: 16 in a room 800 wide. The cell's middle must
    // keep that distance from all four edges.
    const Vector2 margin{room.width / 50, room.width / 50};
    const auto is_in_reach = [&] {
        return room.Contains(PlaceOfCell(game, cell) - margin) && room.Contains(PlaceOfCell(game, cell) + margin);
    };
    // Each drag asks for 0.6 of the way that brings the cell to the middle. From 1000 away, a
    // board that follows the finger fully leaves 400, then 160. The place is measured again after
    // each drag, as the board may move less than that.
    for (int drags = 0; drags < 5 && !is_in_reach(); ++drags) {
        // Only cells can be held.
        const auto* const held = std::ranges::min(Cells(game), {}, [&](const auto* one) {
            return (game.PlaceOf(one->GetObject()) - room.Centre()).Length();
        });
        // The held cell is the one nearest to the middle of the free area, so the finger comes
        // down on the board and not beside it.
        const Vector2 from = game.PlaceOf(held->GetObject());
        game.Drag(from, from + (room.Centre() - PlaceOfCell(game, cell)) * 0.6f, 0.1f);
    }
    EXPECT_TRUE(is_in_reach()) << "cell " << cell << " can't be reached";
    game.Hold(PlaceOfCell(game, cell), 0);
}

// Taps the cell only if it is not the selected one already.
void EnterNumber(PlayedGame& game, int cell, int number) {
    const auto& selected = LevelOnScreen(game).SelectedCell().Value();
    if (!selected || selected->Index() != cell) TapCell(game, cell);
    // If the button does not wake in time, the tap is still tried, and `TapOn` throws when the
    // number is not there at all.
    const std::string path = "Game/Tray/" + engine::ToText(number);
    // The tray follows the board a moment later.
    game.RunUntil([&] { return game.Sees(path) && game.Find(path)->Get<engine::ui::Button>()->IsInteractable(); }, 1);
    game.TapOn(path);
}

void SolveLevel(PlayedGame& game, int cells_left) {
    WaitForBoard(game);
    const std::vector<int> cells = UnsolvedCells(game);
    // The list is made once, before the first number goes in. With ten cells and `cells_left` 2,
    // the first eight are filled. When `cells_left` is more than there are, nothing is entered and
    // the count must stay as it was.
    for (int i = 0; i + cells_left < int(cells.size()); ++i) EnterNumber(game, cells[i], SolutionOf(game, cells[i]));
    EXPECT_EQ(int(UnsolvedCells(game).size()), std::min(cells_left, int(cells.size())));
}

void RunOutOfTime(PlayedGame& game) {
    WaitForBoard(game);
    LevelOnScreen(game).TimerController().Restart(engine::TimeSpan::Seconds(1));
    // The end shows as a level without progress, and settling then lets the window that follows
    // come to rest.
    EXPECT_TRUE(game.RunUntil([&] { return !LevelOnScreen(game).HasProgress(); }, 5)) << "the time does not run out";
    game.Settle();
}
