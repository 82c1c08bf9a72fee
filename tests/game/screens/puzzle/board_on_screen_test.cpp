// Levels as players see them. The pictures are in the folder "pictures" beside this program.
#include <fmt/format.h>

#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/level_data/levels.h"
#include "tests/game/played_level.h"

namespace sudoku::level {
namespace {

using engine::Vector2;
using engine::application::Application;

// Holds one running game and its open level. A test may call Open several times; each call
// replaces the game, so pointers to cells or boards of the earlier one must not be kept.
struct Player : testing::Test {
    void Open(int level_index, Vector2 screen_size = {1080, 1920}) {
        // The screen gets its size in the setup function handed to the game, not after the level
        // is open. emplace destroys the previous game first, so `level` dangles until it is set
        // again below.
        play.emplace([=](Application& application) {
            application.world.Part<engine::graphics::Screen>().SetPhone(int(screen_size.x), int(screen_size.y));
        });
        play->CloseStartWindow();
        OpenLevel(*play, level_index);
        level = &LevelOnScreen(*play);
    }

    engine::scene::World& World() { return play->Program().world; }
    engine::graphics::Camera& Camera() { return *World().Part<engine::graphics::Stage>().MainCamera(); }
    board::SudokuPuzzleCellView& Cell(int index) { return *level->SudokuGameLevelView().Cells()[index]; }
    Vector2 PlaceOf(int cell) { return PlaceOfCell(*play, cell); }
    engine::graphics::Image Picture() {
        play->TakePicture();
        return World().Part<engine::graphics::Screen>().Picture();
    }

    // Points into the game that `play` owns. It stays null in a test that fills `play` without
    // calling Open.
    ISudokuGameLevelController* level = nullptr;
    std::optional<PlayedGame> play;
};

// The first level of each board.
std::map<std::string, int> LevelsByBoard() {
    // The key is the number of the grid type, repeated for each joined grid. A grid type of 9 with
    // an overlap type of 2 runs the inner loop once and gives "9+9"; an overlap type of 0 or 1
    // gives "9".
    std::map<std::string, int> levels;
    PlayedGame game;
    auto& data = game.Get<level_data::SudokuGameLevelDataProvider>();
    for (int index = 0; const auto& entry : game.Get<campaign::ICampaignGameModeFacade>().Levels()) {
        const auto record = data.GetLevelData(entry.id).Result();
        std::string board = engine::ToText(int(record->grid_type));
        for (int grid = 1; grid < int(record->overlap_type); ++grid)
            board += "+" + engine::ToText(int(record->grid_type));
        // emplace keeps the first level found for a board and ignores later ones, but the index
        // moves on in either case, so it stays the position in the campaign.
        levels.emplace(board, index++);
    }
    return levels;
}

TEST_F(Player, SeesEveryBoardOnEveryScreen) {
    const auto levels = LevelsByBoard();
    // If a shape had no level in the campaign, the loops below would pass it over in silence.
    EXPECT_EQ(levels.size(), shapes::AllShapes().size());
    constexpr Vector2 phone{1080, 1920}, long_phone{1440, 3088}, tablet{1600, 2560};
    for (const Vector2 size : {phone, long_phone, tablet})
        for (const auto& [name, level_index] : levels) {
            Open(level_index, size);
            const board::SudokuGameLevelView& board = level->SudokuGameLevelView();
            const auto& shape = shapes::ShapeOf(board.GridType(), board.GridOverlapType());
            // In the viewport the screen reaches from 0 to 1. Both values start at the opposite
            // side, so the edges of the board pull them outwards; a right value above 1 means that
            // the board runs off the screen.
            float left = 1, right = 0;
            for (const auto* const part : board.GetObject().FindAll<engine::graphics::SpriteRenderer>()) {
                if (part->GetObject().name != "Edge") continue;
                const auto [low, high] = part->Bounds();
                left = std::min(left, Camera().WorldToViewport(low).x);
                right = std::max(right, Camera().WorldToViewport(high).x);
            }
            EXPECT_GE(left, 0) << name;
            // Both sides are bools, so a board that fits unexpectedly fails as well. A side of 9
            // has to fit everywhere, while a side above 10 has to fit on the tablet and run over
            // the edge of both phones.
            EXPECT_EQ(right <= 1, shape.side <= 10 || size == tablet) << name << ": others are dragged";
            EXPECT_EQ(play->Sees("Game/Shelf"), right > 1) << name;
            // The outermost cells take a tap.
            for (auto* const cell : {board.Cells().back(), board.Cells().front()}) {
                // The cell may be one that the level fills in, so it is made an ordinary one. The
                // selection is cleared as well, so that a cell selected earlier can not pass for
                // one that took the tap.
                cell->SetPrefilled(false);
                level->SelectCell(nullptr);
                TapCell(*play, cell->Index());
                EXPECT_TRUE(cell->IsSelected()) << name;
            }

            // The rest only prepares a varied picture. Cell 8 is even and gets the notes 1 to 3 (8
            // % 5), cell 5 gets its right number (5 % 4 is 1), and cell 7 stays empty.
            if (!LONG_RUNS) continue;
            for (const int cell : UnsolvedCells(*play)) {
                Cell(cell).SetDraftState(cell % 2 == 0);
                if (cell % 4 == 1) Cell(cell).SetNumber(Cell(cell).TargetNumber());
                for (int note = 1; cell % 2 == 0 && note <= cell % 5; ++note) Cell(cell).SetNumber(note);
            }
            play->Run(1);
            play->SavePicture(fmt::format("{}x{}/{}", size.x, size.y, name));
        }
}

TEST_F(Player, SeesAWholeBoardBelowANotch) {
    for (const int level_index : {13, 33}) {
        // The safe area is 1782 high and leaves out 48 at one end of the screen and 90 at the
        // other. Open is not used here, so `level` is not set and the test keeps to helpers that
        // need `play` alone.
        play.emplace([](Application& application) {
            application.world.Part<engine::graphics::Screen>().SetSafeArea({0, 48, 1080, 1920 - 48 - 90});
        });
        OpenLevel(*play, level_index);
        EXPECT_FALSE(play->Sees("Game/Shelf"));
        // Places grow upwards, so a smaller y is lower: the first cell lies more than 100 below
        // the title.
        EXPECT_LT(PlaceOf(0).y, play->PlaceOf(*play->Find("Game/Title")).y - 100);
    }
}

TEST_F(Player, ReachesNoCellThroughAPanel) {
    Open(93);
    // Without the shelves, which take touches themselves.
    while (auto* const shelf = play->Find("Game/Shelf")) shelf->SetActive(false);
    play->Run(0.6f);
    level->SelectCell(nullptr);
    const int cell = UnsolvedCells(*play).front();
    auto& board = level->SudokuGameLevelView().GetObject();
    // Beside the title, between two rows of buttons, and in the open.
    for (const Vector2 place : {Vector2{200, 1740}, Vector2{540, 280}, Vector2{540, 1100}}) {
        // Moves the whole board so that the same cell lies under each place in turn. The open
        // place comes last; a cell selected there first would still be selected when the panels
        // are tried.
        const Vector2 way = Camera().ScreenToWorld(place).XY() - Cell(cell).GetObject().Position().XY();
        board.SetPosition(board.Position() + way);
        play->Tap(place);
        EXPECT_EQ(Cell(cell).IsSelected(), place.y == 1100) << place.y;
    }
}

TEST_F(Player, SolvesALevelNumberByNumber) {
    Open(13, {540, 960});
    level->ChangeColoredCellsState();
    SolveLevel(*play);
    play->SavePicture("solved");
    EXPECT_EQ(level->State(), SudokuGameLevelStateType::Win);
}

TEST_F(Player, SeesATapInTheNextFrame) {
    Open(13);
    auto& input = World().Part<engine::input::Input>();
    const int cell = UnsolvedCells(*play).back();
    // A running clock would change the picture by itself, and the comparisons below could not tell
    // that from the tap.
    level->TimerController().Pause("the picture");
    play->Run(0.25f);
    const auto before = Picture();
    input.Press(PlaceOf(cell));
    // Pressing alone must change no pixel. The cell is selected on the release, and the very next
    // picture has to show it.
    EXPECT_EQ(Picture().pixels, before.pixels);
    input.Release();
    const auto selected = Picture();
    EXPECT_NE(selected.pixels, before.pixels);

    const int number = Cell(cell).TargetNumber();
    input.Press(play->PlaceOf(*play->Find("Game/Tray/" + engine::ToText(number))));
    play->Step();
    input.Release();
    play->Step();
    EXPECT_EQ(play->TextOf("Cell " + engine::ToText(cell)), engine::ToText(number));
}

TEST_F(Player, SelectsACellWithAFingerThatSlips) {
    Open(13);
    const int cell = UnsolvedCells(*play).back();
    // The finger moves 12 to the side and 12 down, about 17 in all, which still has to count as a
    // tap.
    play->Drag(PlaceOf(cell), PlaceOf(cell) + Vector2{12, -12}, 0.1f);
    EXPECT_EQ(level->SelectedCell().Value()->Index(), cell);
}

// Empty cells of a white box, and the place where four boxes meet.
TEST_F(Player, SeesLinesBetweenEmptyCellsAndNoHoleBetweenBoxes) {
    Open(13);
    const auto& cells = level->SudokuGameLevelView().Cells();
    // Cells whose index is a multiple of 8 keep their content. Those that get notes below, 49, 50,
    // 51, 53, 57 and 58, are all among the cleared ones.
    for (auto* const cell : cells)
        if (cell->Index() % 8 != 0) cell->Clear();
    for (const int count : {1, 2, 3, 5, 9, 10}) {
        cells[count + 48]->SetDraftState(true);
        for (int note = 1; note <= count; ++note) cells[count + 48]->SetNumber(note);
    }
    play->SavePicture("almost_empty");
    const auto picture = Picture();
    const auto green_between = [&](int cell, int other) {
        const Vector2 place = (PlaceOf(cell) + PlaceOf(other)) / 2;
        // Four bytes make a pixel and the second is read. The row is taken from y without turning
        // it over, so picture and places count from the same edge.
        return picture.pixels[std::size_t(int(place.y) * picture.width + int(place.x)) * 4 + 1];
    };
    EXPECT_LT(green_between(3, 4), 210);
    EXPECT_LT(green_between(2, 3), 150);
    // On a board nine cells wide, 20 is the third cell of the third row and 30 the fourth of the
    // fourth. Halfway between them four boxes meet, and the colour there has to be that of the
    // line between two boxes.
    EXPECT_EQ(green_between(20, 30), green_between(2, 3));
}

// Digits are darker than anything around them.
TEST_F(Player, FindsDigitsInTheMiddleOfTheirCells) {
    for (const Vector2 size : {Vector2{1080, 1920}, Vector2{1440, 3088}}) {
        Open(13, size);
        const auto picture = Picture();
        for (const auto* const cell : level->SudokuGameLevelView().Cells()) {
            if (!cell->IsPrefilled()) continue;
            const Vector2 middle = PlaceOf(cell->Index());
            // A 27th of the width: 40 pixels to each side on the smaller screen, 53 on the larger.
            const int reach = int(size.x) / 27;
            Vector2 low{1e9, 1e9}, high;
            for (int y = int(middle.y) - reach; y < int(middle.y) + reach; ++y)
                for (int x = int(middle.x) - reach; x < int(middle.x) + reach; ++x) {
                    // Brighter pixels are background and are skipped. If nothing dark is found,
                    // `low` stays at 1e9 and the checks below fail.
                    if (picture.pixels[std::size_t(y * picture.width + x) * 4 + 1] > 70) continue;
                    low = {std::min(low.x, float(x)), std::min(low.y, float(y))};
                    // One is added to reach the far side of the pixel. A digit in the columns 500
                    // to 519 then spans 500 to 520, and its middle is 510 instead of 509.5.
                    high = {std::max(high.x, float(x + 1)), std::max(high.y, float(y + 1))};
                }
            EXPECT_NEAR((low.x + high.x) / 2, middle.x, 1) << cell->Number();
            EXPECT_NEAR((low.y + high.y) / 2, middle.y, 1) << cell->Number();
        }
    }
}

} // namespace
} // namespace sudoku::level
