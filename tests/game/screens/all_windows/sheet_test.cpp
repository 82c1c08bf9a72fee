// What `tools/draw_windows` and `tools/draw_readme` run. They prove nothing, so the usual run leaves them out.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/all_windows/steps.h"
#include "tests/game/screens/all_windows/window_states.h"

namespace screens {
namespace {

using engine::graphics::Image;

// In pixels of the sheet. The three pictures of a state stand side by side.
constexpr int picture_height = 480, gap = 8, state_width = 850, state_height = 510, states_in_a_row = 3;

// A variable that is set but empty counts as not set.
std::string Setting(const char* name, const char* otherwise) {
    const char* const value = std::getenv(name);
    return value && *value ? value : otherwise;
}

void AddCaption(ShownWindow& game, const std::string& caption) {
    auto& object = game.World().New("Caption");
    // High enough to lie above the window's own canvases.
    object.Add<engine::ui::Canvas>().sorting_order = 30000;
    game.Step();
    auto& label = game.World().New("Name");
    label.SetParent(&object);
    auto& text = label.Add<engine::ui::Text>();
    text.Rect().Cover(16);
    // The font is borrowed from the window, which must therefore hold at least one text.
    text.font = game.Root().Find<engine::ui::Text>()->font;
    text.font_size = 56;
    text.outline = 0.1f;
    text.vertical = engine::graphics::VerticalAlignment::Bottom;
    text.SetText(caption);
}

// Each pixel is the mean of those that it stands for. Gives the width that the picture took.
int PasteSmaller(PlayedGame& game, Image& sheet, int left, int bottom, int height) {
    if (!game.TakePicture()) throw engine::StateError("nothing can be drawn here");
    const Image picture = game.World().Part<engine::graphics::Screen>().Picture();
    // The width follows from the picture's own proportions, rounded down, so the caller has to
    // leave enough room on the sheet.
    const int width = picture.width * height / picture.height;
    const std::uint8_t* const source = picture.pixels.data();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            int sums[3] = {}, count = 0;
            // Both bounds are rounded the same way, so neighbouring pixels neither share a row nor
            // skip one: from 2340 to 480 rows, row 0 takes 0 to 3 and row 1 takes 4 to 8. The
            // picture must be at least as large as the piece, or there would be nothing to divide
            // by.
            for (int row = y * picture.height / height; row < (y + 1) * picture.height / height; ++row)
                for (int column = x * picture.width / width; column < (x + 1) * picture.width / width;
                     ++column, ++count)
                    for (int channel = 0; channel < 3; ++channel)
                        sums[channel] += source[(row * picture.width + column) * 4 + channel];
            // Only the three colours are written. The fourth channel keeps the 255 of the white
            // sheet, so the result stays opaque.
            for (int channel = 0; channel < 3; ++channel)
                sheet.pixels[((bottom + y) * sheet.width + left + x) * 4 + channel] = sums[channel] / count;
        }
    }
    return width;
}

Image WhiteSheet(int width, int height) {
    Image sheet{.width = width, .height = height};
    sheet.pixels.assign(width * height * 4, 255);
    return sheet;
}

void Save(const Image& sheet, const std::string& name) {
    // The folder stands beside the content folder and is made when needed. An earlier picture of
    // the same name is overwritten.
    const auto folder = std::filesystem::path(CONTENT_FOLDER).parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    const auto png = engine::graphics::WritePng(sheet);
    std::ofstream file(folder / name, std::ios::binary);
    EXPECT_TRUE(file.write(reinterpret_cast<const char*>(png.data()), std::ssize(png)));
}

TEST(AllWindows, DISABLED_Sheet) {
    std::vector<WindowState> states = WindowStates();
    // WINDOWS picks the states by a part of their name.
    std::erase_if(states,
                  [word = Setting("WINDOWS", "")](const auto& state) { return state.name.find(word) == word.npos; });
    ASSERT_FALSE(states.empty()) << "no window has such a name";

    // Rounds up, so that a last row that is not full gets its place: 7 states take (7 + 2) / 3 = 3
    // rows. Fewer than three states make a narrower sheet.
    const int count = int(states.size()), rows = (count + states_in_a_row - 1) / states_in_a_row;
    Image sheet = WhiteSheet(std::min(count, states_in_a_row) * state_width, rows * state_height);
    for (int place = 0; place < count; ++place) {
        int left = place % states_in_a_row * state_width + 2 * gap;
        // Rows of pixels count from the bottom, so the first states go to the highest row. With
        // three rows, place 4 is the middle one of the second: left is 850 + 16 = 866 and bottom
        // is 510 + 16 = 526.
        const int bottom = (rows - 1 - place / states_in_a_row) * state_height + 2 * gap;
        for (const Phone& phone : phones) {
            ShownWindow game(states[place], phone, Setting("WINDOWS_LANGUAGE", "English"));
            if (&phone == &phones.front()) {
                // Saved before the caption is added, so that the single picture shows the window
                // alone. The caption then stands only on the first phone of each state.
                game.SavePicture("windows/" + states[place].name);
                AddCaption(game, states[place].name);
            }
            left += PasteSmaller(game, sheet, left, bottom, picture_height) + gap;
        }
    }

    Save(sheet, "windows.png");
}

// One player on his way through a level.
TEST(AllWindows, DISABLED_Readme) {
    using namespace steps;
    // The width of 450 is that of a 9 to 16 picture at a height of 800. PasteSmaller takes the
    // real width from the picture, so another shape of phone needs another number here.
    // screens_count must equal the number of calls of add_screen, as the sheet has no room for
    // more.
    constexpr int level_index = 13, width = 450, height = 800, between = 16, screens_count = 5;
    Image sheet = WhiteSheet(screens_count * (width + between) - between, height);
    PlayedGame game;
    int left = 0;
    const auto add_screen = [&](float after_seconds) {
        game.Run(after_seconds);
        left += PasteSmaller(game, sheet, left, 0, height) + between;
    };
    add_screen(2);

    // Completes 13 levels, so the player stands at the one with index 13. Passing 2 at the indices
    // 0, 3, 6, 9 and 12 and 3 at the others makes the results vary.
    for (int index = 0; index < level_index; ++index)
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().CompleteCurrentLevel(500, index % 3 ? 3 : 2, 100);
    for (const BoosterType booster : {BoosterType::Hint, BoosterType::CellCheck, BoosterType::QuickPick})
        Unlock(booster)(game);
    SkipPresent(game);
    SkipLoginReminder(game);
    game.TapOn("StartGame/Play");
    add_screen(2);

    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    SolveLevel(game, /*cells_left=*/34);
    game.TapOn("Game/Notes");
    // Listed once, before anything is entered, so the indices below keep pointing at the same
    // cells. The highest is 17, well within the 34 cells left open.
    const std::vector<int> open = UnsolvedCells(game);
    for (const int cell : {open[5], open[6], open[11], open[17]})
        for (int number = 1; number <= 9; ++number) EnterNumber(game, cell, number);
    // The second tap leaves the notes again, so that the next number is entered as an answer. Its
    // cell, 14 in the list, is none of those that got notes.
    game.TapOn("Game/Notes");
    EnterNumber(game, open[14], SolutionOf(game, open[14]));
    add_screen(3);

    SolveLevel(game);
    game.RunUntil([&] { return game.Sees("WinLevel"); });
    add_screen(5);

    // A board of joined grids.
    game.Start();
    // The game has been started anew, but `left` and the sheet live on outside it, so this screen
    // lands to the right of the other four.
    OpenLevel(game, 16);
    SolveLevel(game, /*cells_left=*/14);
    add_screen(3);
    Save(sheet, "screens.png");
}

} // namespace
} // namespace screens
