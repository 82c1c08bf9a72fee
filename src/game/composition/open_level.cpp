/*
 * Opens one campaign level directly, without the loading or menu screens. OpenLevel creates the
 * flow and the level controller, attaches keyboard input, and leaves the intro to the detached
 * coroutine Begin. Begin keeps the level blocked from the start of the game until the opening
 * animation is over.
 */
#include "game/composition/open_level.h"

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/render/api/location_camera.h"
#include "game/render/api/render_manager.h"
#include "game/sudoku/api/module.h"
#include "game/sudoku/board/board.h"

namespace composition {

using engine::Vector2;
using engine::application::Application;
using engine::input::Key;
using Level = std::shared_ptr<sudoku::level::ISudokuGameLevelController>;

namespace {

struct Keyboard final : engine::scene::Component {
    Level level;
    void Update(float) override {
        const auto& input = GetWorld().Part<engine::input::Input>();
        // Ten is entered with the 0 key: 10 % 10 is 0, while 1 to 9 map to their own digits.
        for (int number = 1; number <= 10; ++number)
            if (input.WentDown(Key('0' + number % 10))) level->HandleNumberClicked(number);
        if (input.WentDown(Key('n'))) level->ChangeDraftMode();
        if (input.WentDown(Key('u'))) level->UndoPreviousAction().Detach();
        if (input.WentDown(Key('c'))) level->ChangeColoredCellsState();
    }
};

// Leaves the panel's edge beside the cells, and makes those of small boards no larger than they have to be.
void Place(const sudoku::board::SudokuGameLevelView& board, engine::graphics::Camera& camera) {
    const Vector2 screen = board.GetWorld().Part<engine::graphics::Screen>().Size();
    // Counts the columns from the last cell's distance to the middle: at 4 cell sizes, 4 * 2 + 1
    // gives 9.
    const float cells = board.GridView().LastCell().Position().x * 2 / sudoku::board::cell_size + 1;
    // Four columns take 0.72 of the screen's width. From six on, 0.18 each would be more than
    // 0.92, so the limit applies.
    const float width = std::min(0.92f, cells * 0.18f) * screen.x;
    camera.GetObject().Get<render::LocationCameraView>()->UpdateSize({width, 0.6f * screen.y});
    board.GridView().SetWithScreenOffset((screen.x - width) / 2, (screen.x + width) / 2);
    board.GridView().UpdateScrollRectForBanner(false);
    board.GridView().SetStartPosition();
}

// The level is taken by value so that the coroutine keeps it alive across its waits. The camera is
// only a reference, and is not used after the first wait.
engine::Task<> Begin(Level level, engine::graphics::Camera& camera) {
    const engine::Ref board(level->SudokuGameLevelView());
    board->GetObject().SetActive(false);
    level->StartGame(0);
    level->BlockGameLevel("intro");
    Place(*board, camera);
    co_await engine::NextFrame();
    // The board may have gone during the wait, so it is checked again before use.
    if (!board) co_return;
    board->GetObject().SetActive(true);
    co_await board->GetObject().Get<sudoku::board::SudokuGameLevelTransformStartAnimationView>()->StartAnimation();
    // The text must be the same as in the call that blocked the level.
    if (board) level->UnblockGameLevel("intro");
}

} // namespace

Level OpenLevel(Application& application, const std::string& level_id) {
    auto& services = application.services;
    auto& camera = services.Get<render::IGameRenderManager>().LocationCamera();
    const auto flow = services.Get<sudoku::campaign::IGameFlowModuleFacade>().CreateGameFlowController(
        sudoku::campaign::GameModeType::Campaign, level_id, 0);
    auto& sudoku_game = services.Get<sudoku::ISudokuModuleFacade>();
    const Level level = sudoku_game.CreateSudokuGameLevelController(*flow).Result();
    application.world.New("Keyboard").Add<Keyboard>().level = level;
    Begin(level, camera).Detach();
    // All cells are lit up until a level gets its boosters.
    sudoku_game.CreateSudokuGameBoostersController(level);
    return level;
}

} // namespace composition
