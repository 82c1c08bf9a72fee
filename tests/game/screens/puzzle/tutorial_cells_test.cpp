/*
 * Checks the panel that lays tutorial views over cells of the board and registers them by id with
 * the game window. A view has to match its cell in place and size, let taps through, and vanish
 * both from the screen and from the registry. Calls with no level, a wrong index or an unknown id
 * must only report an error.
 */
#include "game/screens/api/tutorial_cells.h"

#include <gtest/gtest.h>

#include "engine/graphics/screen.h"
#include "engine/ui/rect_transform.h"
#include "game/sudoku/api/board.h"
#include "game/window_layer/api/window_infrastructure.h"
#include "library/ui_framework/windows/registered_elements.h"
#include "tests/game/played_level.h"

namespace screens::puzzle {
namespace {

bool IsRegistered(PlayedGame& game, const std::string& id) {
    return game.Get<window_layer::WindowInfrastructure>().registered_elements.TryGetElement("Game", id) != nullptr;
}

TEST(TutorialCells, LieOverTheirCellsAndPassTapsOnToThem) {
    PlayedGame game(
        [](auto& application) { application.world.template Part<engine::graphics::Screen>().SetPhone(1440, 3088); });
    OpenLevel(game, 93);
    auto& panel = game.Get<IGameWindowTutorialPanel>();
    const int cell = UnsolvedCells(game).back();
    const std::string id = "Tutorial_Cell_View_" + engine::ToText(cell);
    TapCell(game, UnsolvedCells(game).front());
    panel.RegisterTutorialCellView(cell);
    // The second call for the same cell must not add another view: a single removal below has to
    // clear the id.
    panel.RegisterTutorialCellView(cell);
    EXPECT_TRUE(IsRegistered(game, id));

    TapCell(game, cell);
    EXPECT_EQ(LevelOnScreen(game).Board().SelectedCell()->index, cell);
    EXPECT_LT((game.PlaceOf(*game.Find(id)) - PlaceOfCell(game, cell)).Length(), 1);
    const float cell_width = PlaceOfCell(game, 1).x - PlaceOfCell(game, 0).x;
    // Sizes are in units of a screen 1080 wide, while this phone has 1440 pixels: 90 units make
    // 120 pixels.
    EXPECT_NEAR(game.Find(id)->Get<engine::ui::RectTransform>()->Size().x * 1440 / 1080, cell_width, 3);

    panel.UnregisterTutorialCellView(cell);
    EXPECT_FALSE(game.Sees(id));
    EXPECT_FALSE(IsRegistered(game, id));
}

TEST(TutorialCells, AreRemovedOneByOneOrWithTheirWindow) {
    PlayedGame game;
    auto& panel = game.Get<IGameWindowTutorialPanel>();
    for (const auto* const error : {"Instance is not set", "Cell index 16 is out of bounds", "Range: (0, 16)",
                                    "Cell with id none not found", "SudokuGameLevelController is not ready"})
        game.ExpectError(error);
    panel.RegisterTutorialCellView(0);
    OpenLevel(game, 0);
    panel.RegisterTutorialCellView(16);
    panel.RegisterRandomFilledCellView("given", {0, 16});
    panel.UnregisterTutorialCellView("none");

    const auto count = [&] { return int(game.Find("Game/Tutorial")->Children().size()); };
    // Counts the filled cells among the first 15. With 9 of them unsolved, 6 views are expected.
    // The end of the range is exclusive, which is why 16 fits a board of 16 cells but is no valid
    // index.
    const int given = 15 - int(std::ranges::count_if(UnsolvedCells(game), [](int cell) { return cell < 15; }));
    panel.RegisterRandomFilledCellView("given", {0, 15});
    EXPECT_EQ(count(), given);
    panel.UnregisterTutorialCellView("given");
    game.Step();
    EXPECT_EQ(count(), given - 1);

    SolveLevel(game);
    // Left registered on purpose, so that the change to the next level has something to clear
    // away.
    panel.RegisterTutorialCellView(0);
    game.TapOn("WinLevel/Next");
    WaitForBoard(game);
    EXPECT_EQ(count(), 0);
    EXPECT_FALSE(IsRegistered(game, "given"));
}

} // namespace
} // namespace screens::puzzle
