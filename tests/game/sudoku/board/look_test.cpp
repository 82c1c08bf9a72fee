// Tests of the boards and cells in the game's own content.
#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "game/composition/composition.h"
#include "game/game_foundation/touches/touches.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/board/cell_views.h"

namespace {

using namespace sudoku::board;
using namespace sudoku::level_data;
using enum SudokuLevelGridType;
using enum SudokuLevelGridOverlapType;
using engine::graphics::SpriteRenderer;
using engine::graphics::TextRenderer;

struct Look : testing::Test {
    // Runs once before the first test of the suite, so the types are registered before a fixture
    // opens any content.
    static void SetUpTestSuite() { composition::RegisterTypes(); }

    Look() {
        // The bundles are opened before the config is asked for, and the fixture keeps them for
        // the whole test.
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            if (file.path().extension() != ".json") bundles.push_back(assets.Open(file.path()));
        config = assets.Resource<SudokuGameModuleDataProvider>("Configs/Game/SudokuGameModuleConfig");
    }
    // Builds a board the way the content describes it: the entry's reference leads to a template,
    // and a copy of that is placed in the world. The world owns the board, so the returned
    // reference is valid as long as the fixture's world keeps it.
    SudokuGameLevelView& NewBoard(const SudokuGameLevelViewTemplateDataModel& entry) {
        const auto pattern =
            std::dynamic_pointer_cast<engine::scene::Template>(assets.FindAsset(entry.grid_template_reference.Guid()));
        auto& board = *world.Copy(*pattern)->Get<SudokuGameLevelView>();
        const auto level = std::make_shared<SudokuGameLevelDataModel>();
        level->prefilled_cells_count = 10;
        board.Initialize(level, puzzles, *config);
        return board;
    }

    engine::assets::Assets assets{CONTENT_FOLDER};
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
    std::shared_ptr<SudokuGameModuleDataProvider> config;
    SudokuPrefilledLevelsDataProvider puzzles;
    // Declared last and so destroyed first. Boards in it are gone before the config, the bundles
    // and the assets they were made from.
    engine::scene::World world;
};

// Reaches a component by the path of its object below the cell. The path and the component must
// exist, because both results are used unchecked.
template <class T>
T& Part(const SudokuPuzzleCellView& cell, std::string_view path) {
    return *cell.GetObject().FindChild(path)->Get<T>();
}

TEST_F(Look, EveryBoardHasATemplate) {
    // Equal counts, together with the lookup for each shape below, leave no room for a missing
    // template or a surplus entry.
    EXPECT_EQ(config->level_templates.size(), sudoku::shapes::AllShapes().size());
    for (const auto& shape : sudoku::shapes::AllShapes()) {
        const auto* const entry = config->GetSudokuGameLevelViewTemplateData(shape.grid_type, shape.overlap_type);
        ASSERT_TRUE(entry) << shape.group_size;
        const SudokuGameLevelView& board = NewBoard(*entry);
        EXPECT_EQ(board.GridType(), shape.grid_type);
        EXPECT_EQ(board.GridOverlapType(), shape.overlap_type);
        // The number of distinct horizontal positions is the number of columns, by which the camera is adjusted.
        std::set<int> columns;
        // Positions are compared in whole tenths, as floats would be a poor key for a set. Cells
        // below each other then fall into one entry.
        for (const auto* cell : board.Cells()) columns.insert(int(cell->GetObject().Position().x * 10));
        EXPECT_EQ(int(columns.size()), shape.side);
        const engine::Vector3 first = board.Cells().front()->GetObject().Position();
        // The last cell mirrors the first one, so the board is centred on the origin. The next
        // line adds that the first cell is in the upper half.
        EXPECT_EQ(board.Cells().back()->GetObject().Position(), -first);
        EXPECT_GT(first.y, 0);
    }
}

TEST_F(Look, TheConfigCoversEveryNumberOfNotesAndPurchases) {
    // Ten is the most notes a cell can hold, reached in the grid with numbers up to 10.
    for (int notes = 1; notes <= 10; ++notes) EXPECT_NO_THROW(config->GetCellNumbersAlignmentData(notes));
    for (int number = 1; number <= 10; ++number) EXPECT_TRUE(config->NumberColor(number)) << number;
    // Starts at 0, the state before the first purchase, unlike the numbers and notes above.
    for (int purchases = 0; purchases < 10; ++purchases) EXPECT_TRUE(config->GetAdditionalTimeCostData(purchases));
}

TEST_F(Look, AFingerFindsACellUnlessTheBoardIsBlocked) {
    auto& board = NewBoard(*config->GetSudokuGameLevelViewTemplateData(Grid9, None));
    auto& camera = world.New("Camera").Add<engine::graphics::Camera>();
    auto& touches = world.Part<game_foundation::touches::TouchController>();
    touches.SetStrategy(std::make_unique<game_foundation::touches::Touch2DStrategy>(camera));
    std::vector<int> clicked;
    const auto clicks = board.CellClicked.Subscribe([&](auto& cell) { clicked.push_back(cell.Index()); });
    // A tap is a press and a release at the same place. The list is emptied on return, so each tap
    // reports just its own clicks.
    const auto tap = [&](engine::Vector3 place) {
        touches.TouchDown(place);
        touches.TouchUp(place);
        return std::exchange(clicked, {});
    };
    const engine::Vector3 left = board.Cells()[3]->GetObject().Position();
    const engine::Vector3 right = board.Cells()[4]->GetObject().Position();
    EXPECT_THAT(tap(left), testing::ElementsAre(3));
    const engine::Vector3 below = board.Cells()[12]->GetObject().Position();
    // A point on the shared edge could belong to both cells or to neither. Exactly one click must
    // come out.
    EXPECT_EQ(tap((left + right) * 0.5f).size(), 1u) << "on the edge between two cells";
    // Cell 4 is the fifth of the first row and cell 12 the fourth of the second. They touch
    // diagonally, so halfway between their centres is a corner shared with cells 3 and 13.
    EXPECT_EQ(tap((right + below) * 0.5f).size(), 1u) << "on the corner of four";
    board.Block(this);
    EXPECT_THAT(tap(left), testing::IsEmpty());
    // Removes the block without naming its holder, after which the board takes touches again.
    board.ClearBlockers();
    EXPECT_THAT(tap(right), testing::ElementsAre(4));
}

TEST_F(Look, NumbersAndNotesAreShownAsText) {
    // Replaces the symbols of the loaded config before the board is made, so that 10 has a symbol
    // that differs from its digits.
    config->cell_number_symbols = {{10, "X"}};
    auto& cell = *NewBoard(*config->GetSudokuGameLevelViewTemplateData(Grid10, None)).Cells()[0];
    const auto number = [&] { return Part<TextRenderer>(cell, "Monochrome/Number").text; };
    cell.SetNumber(10);
    EXPECT_EQ(number(), "X");
    cell.ResetNumber(10);
    EXPECT_EQ(number(), "");

    cell.SetDraftState(true);
    // Notes and number are separate objects, and the one for the number is hidden while notes are
    // shown.
    EXPECT_FALSE(cell.GetObject().FindChild("Monochrome")->IsActive());
    for (const int note : {5, 2, 8}) cell.SetNumber(note);
    const auto shown = [&] {
        std::string texts;
        for (const auto* text : cell.GetObject().FindChild("Notes")->FindAll<TextRenderer>()) texts += text->text;
        return texts;
    };
    // Notes appear in the order in which they were entered and are not sorted.
    EXPECT_EQ(shown(), "528");
    cell.ResetNumber(2);
    EXPECT_EQ(shown(), "58");
    // The 8 has moved up to the second place after the 2 was removed. Its position must come from
    // the arrangement for two notes, not from the one for three that was used before.
    EXPECT_EQ(cell.GetObject().FindChild("Notes/Number/Second")->LocalPosition(),
              engine::Vector3(config->GetCellNumbersAlignmentData(2).positions[1]));
    // The 5 and the 8 are already there and keep their places. The others follow in order, with
    // the 10 shown as X.
    for (int note = 1; note <= 10; ++note) cell.SetNumber(note);
    EXPECT_EQ(shown(), "581234679X");
}

TEST_F(Look, ColoursShowTheStateOfACell) {
    auto& cell = *NewBoard(*config->GetSudokuGameLevelViewTemplateData(Grid4, None)).Cells()[0];
    const auto background = [&] { return Part<SpriteRenderer>(cell, "Colored").color; };
    // An empty coloured cell has the background of its box, and the first box is a dark one.
    const engine::Color plain = config->BackgroundColor(SudokuPuzzleCellBackgroundColorType::Dark);
    cell.SetColoredState(true);
    EXPECT_EQ(background(), plain);
    cell.SetNumber(3);
    EXPECT_EQ(background(), *config->NumberColor(3));
    cell.SetMutedState(true);
    // Muting takes the number's colour away but not the number. The colour is back as soon as the
    // mute ends.
    EXPECT_EQ(background(), plain);
    cell.SetMutedState(false);
    EXPECT_EQ(background(), *config->NumberColor(3));

    // The three colours differ so that a test can tell which entry was chosen. The first value
    // separates coloured cells from plain ones.
    config->cell_symbol_colors = {{true, SudokuGameCellSymbolColorType::Highlighted, engine::Color::Hex(1)},
                                  {false, SudokuGameCellSymbolColorType::Muted, engine::Color::Hex(2)},
                                  {false, SudokuGameCellSymbolColorType::Highlighted, engine::Color::Hex(3)}};
    cell.SetColoredState(false);
    cell.SetMutedState(true);
    // The cell is highlighted and muted at once. Highlighting wins, although the entry for muted
    // cells comes earlier in the list.
    EXPECT_EQ(Part<TextRenderer>(cell, "Monochrome/Number").color, engine::Color::Hex(3));
    cell.SetHighlightedState(false);
    EXPECT_EQ(Part<TextRenderer>(cell, "Monochrome/Number").color, engine::Color::Hex(2));
    EXPECT_FALSE(cell.GetObject().FindChild("Monochrome/Highlight")->IsActive());
}

TEST_F(Look, ANewAnimationReplacesTheRunningOne) {
    auto& cell = *NewBoard(*config->GetSudokuGameLevelViewTemplateData(Grid4, None)).Cells()[0];
    const engine::scene::SceneObject& view = *cell.GetObject().FindChild("Monochrome/Number");
    const auto wrong = cell.PlayWrongAnimation();
    // Part of the way into the first animation the number is displaced sideways. The second one
    // therefore starts from a disturbed state.
    world.Step(0.05f);
    EXPECT_NE(view.LocalPosition().x, 0);
    const auto success = cell.PlaySuccessAnimation();
    // Eight frames of 1/64 make 0.125 seconds, a point at which the second animation is still
    // enlarging the number.
    for (int frame = 0; frame < 8; ++frame) world.Step(1.f / 64);
    EXPECT_FALSE(success.IsDone());
    EXPECT_GT(view.LocalScale().x, 1);
    world.Step(1);
    world.Step(1);
    EXPECT_TRUE(wrong.IsDone() && success.IsDone());
    // The replaced animation must leave no offset behind, and the new one must end at the normal
    // size. Otherwise the number would stay crooked.
    EXPECT_EQ(view.LocalPosition(), engine::Vector3());
    EXPECT_EQ(view.LocalScale(), engine::Vector3(1, 1, 1));
}

} // namespace
