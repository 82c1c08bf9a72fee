// Tests of the position of boards on a screen, without the game's content.
#include "engine/graphics/screen.h"
#include "game/sudoku/board/build_board.h"

namespace sudoku::board {
namespace {

using engine::graphics::Camera;
using enum shapes::SudokuLevelGridType;
using enum shapes::SudokuLevelGridOverlapType;

// Places boards before a camera and measures them through the free area of their grid view, the
// part of the screen that is left for the board.
struct Placement : testing::Test {
    SudokuGameLevelView& Show(shapes::SudokuLevelGridType grid, shapes::SudokuLevelGridOverlapType overlap = None) {
        auto& board = BuildBoard(world, grid, overlap);
        board.ShowOn(camera);
        return board;
    }
    // The shares of the screen's height that are covered at the bottom and at the top.
    engine::Vector2 Covered(const SudokuGameLevelView& board) {
        const engine::Rectangle area = board.GridView().FreeArea();
        return {camera.WorldToViewport({0, area.y}).y, 1 - camera.WorldToViewport({0, area.Top()}).y};
    }
    engine::scene::World world;
    // Declared before the camera, so the screen exists in the world when the camera is added.
    engine::graphics::Screen& screen = world.Part<engine::graphics::Screen>();
    Camera& camera = world.New("camera").Add<Camera>();
};

TEST_F(Placement, LeavesRoomForHeaderAndNumberPad) {
    struct Case {
        int width, height;
        engine::Rectangle safe_area;
        bool has_banner;
        float bottom, top;
    };
    // On a longer screen of the same width a bar covers a smaller share of the height. For 1440 by
    // 3088 the factor is about 0.83, which turns 0.2096 into about 0.174.
    const float long_screen = 16.f / 9 / (3088.f / 1440);
    // Without the banner the bottom share falls by 220 of 1920, from 0.2096 to about 0.095, and
    // the top share stays as it was. In the last case the safe area leaves out 60 pixels at the
    // bottom and 3088 - 60 - 2928 = 100 at the top.
    for (const Case& c : {
             Case{1080, 1920, {0, 0, 1080, 1920}, true, 0.2096f, 0.1965f},
             Case{1080, 1920, {0, 0, 1080, 1920}, false, 0.2096f - 220.f / 1920, 0.1965f},
             Case{1440, 3088, {0, 0, 1440, 3088}, true, 0.2096f * long_screen, 0.1965f * long_screen},
             Case{1440,
                  3088,
                  {0, 60, 1440, 2928},
                  true,
                  (0.2096f + 70.f / 3088) * long_screen,
                  (0.1965f + 110.f / 3088) * long_screen},
         }) {
        screen.SetPhone(c.width, c.height);
        screen.SetSafeArea(c.safe_area);
        const SudokuGameLevelView& board = Show(Grid9);
        // The banner is applied after the board is shown and changes its free area, so the
        // measurement has to follow this call.
        board.GridView().UpdateScrollRectForBanner(c.has_banner);
        EXPECT_NEAR(Covered(board).x, c.bottom, 1e-5);
        EXPECT_NEAR(Covered(board).y, c.top, 1e-5);
    }
}

TEST_F(Placement, TheCameraShowsAsManyColumnsAsCanBeTouched) {
    const auto columns = [&](const SudokuGameLevelView& board) {
        // A cell is 2.64 wide. Rounding absorbs the small margins beside the columns.
        return int(std::lround(board.GridView().FreeArea().width / 2.64f));
    };
    EXPECT_EQ(columns(Show(Grid4)), 4);
    // Two overlapping 9x9 grids share one box, which makes 9 + 9 - 3 = 15 columns. The phone shows
    // just 9 of them, and the wider screen below has room for all 15.
    EXPECT_EQ(columns(Show(Grid9, Overlap2Grids)), 9);
    screen.SetPhone(1600, 2560);
    EXPECT_EQ(columns(Show(Grid9, Overlap2Grids)), 15);
}

TEST_F(Placement, ABoardThatReachesTooLowIsMovedUp) {
    const auto rise = [&](SudokuGameLevelView& board) {
        board.GridView().SetStartPosition();
        return board.GetObject().Position().y;
    };
    EXPECT_EQ(rise(Show(Grid9)), 0);
    SudokuGameLevelView& high = Show(Grid9, Overlap2Grids);
    EXPECT_GT(rise(high), 0);
    // The rise is just large enough: the lower edge of the last cell, half a cell of 1.32 below
    // its centre, meets the lower edge of the free area.
    EXPECT_NEAR(high.GridView().FreeArea().y, high.Cells().back()->GetObject().Position().y - 1.32f, 1e-4);
    // Showing the board again takes back the rise, so it cannot add up from level to level.
    high.ShowOn(camera);
    EXPECT_EQ(high.GetObject().Position(), engine::Vector3()) << "the next level begins anew";
}

TEST_F(Placement, ABoardCanBeDraggedOnlyWhilePartOfItIsHidden) {
    SudokuGameLevelView& board = Show(Grid9, Overlap2Grids);
    const auto &first = *board.Cells()[0], &second = *board.Cells()[1];
    const auto place = [&] { return board.GetObject().Position(); };
    // Plays a whole gesture on one cell: pressed at the origin, moved and released. The handlers
    // expect a cell that can be changed, so it is looked up again by its index.
    const auto drag = [&](const SudokuPuzzleCellView& cell, engine::Vector2 to) {
        cell.TouchDown.Raise(*board.Cells()[cell.Index()], {});
        cell.TouchDrag.Raise(*board.Cells()[cell.Index()], to);
        cell.TouchUp.Raise(*board.Cells()[cell.Index()], to);
    };
    drag(first, {1, -0.5f});
    EXPECT_EQ(place(), engine::Vector3(1, -0.5f));

    const engine::Rectangle room = board.GridView().FreeArea();
    // Far more than the board can move. It stops with its first cell just inside the upper left
    // corner of the free area.
    drag(first, {100, -100});
    EXPECT_NEAR(board.GridView().FirstCell().Position().x, room.x + 1.7f, 1e-4);
    EXPECT_NEAR(board.GridView().FirstCell().Position().y, room.Top() - 1.32f, 1e-4);
    // The opposite pull is stopped by the last cell at the lower right corner.
    drag(first, {-100, 100});
    EXPECT_NEAR(board.GridView().LastCell().Position().x, room.Right() - 1.7f, 1e-4);
    EXPECT_NEAR(board.GridView().LastCell().Position().y, room.y + 1.32f, 1e-4);

    const engine::Vector3 before = place();
    // The first finger stays down while a second one makes a complete gesture on another cell. The
    // second must neither move the board nor end the drag of the first.
    first.TouchDown.Raise(*board.Cells()[0], {});
    drag(second, {1, 0});
    EXPECT_EQ(place(), before) << "two fingers";
    first.TouchDrag.Raise(*board.Cells()[0], {1, 0});
    EXPECT_EQ(place(), before + engine::Vector3(1, 0));

    SudokuGameLevelView& small = Show(Grid6);
    small.Cells()[0]->TouchDown.Raise(*small.Cells()[0], {});
    small.Cells()[0]->TouchDrag.Raise(*small.Cells()[0], {3, 3});
    EXPECT_EQ(small.GetObject().Position(), engine::Vector3()) << "everything is seen already";
}

TEST_F(Placement, TheIntroOfAWideBoardBeginsAtItsRightEnd) {
    SudokuGameLevelView& board = Show(Grid9, Overlap2Grids);
    const engine::Rectangle room = board.GridView().FreeArea();
    const auto intro = board.GetObject().Add<SudokuGameLevelTransformStartAnimationView>().StartAnimation();
    float farthest_left = 0;
    // The time limit turns an intro that does not end into a failed expectation instead of an
    // endless loop.
    while (!intro.IsDone() && world.Time() < 10) {
        world.Step(1 / 64.f);
        farthest_left = std::min(farthest_left, board.GetObject().Position().x);
    }
    // The middle of 15 columns is at the board's centre, so the last one lies 7 * 2.64 = 18.48 to
    // its right. At the farthest point its outer edge is 0.6 inside the free area.
    EXPECT_NEAR(farthest_left, room.Right() - 1.32f - 0.6f - 7 * 2.64f, 1e-3);
    const engine::Vector3 corner = board.GridView().FirstCell().Position();
    // At the end the first cell is in the upper left corner, its outer edge 0.4 from the side of
    // the free area.
    EXPECT_NEAR(corner.x, room.x + 1.32f + 0.4f, 1e-3);
    EXPECT_NEAR(corner.y, room.Top() - 1.32f, 1e-3);

    const auto short_intro = Show(Grid6).GetObject().Add<SudokuGameLevelTransformStartAnimationView>().StartAnimation();
    world.Step(0.5f);
    EXPECT_TRUE(short_intro.IsDone()) << "nothing to show";
}

} // namespace
} // namespace sudoku::board
