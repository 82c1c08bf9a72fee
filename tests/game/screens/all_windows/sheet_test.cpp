// What `tools/draw_windows` runs. It takes a while and proves nothing, so the usual run leaves it out.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "tests/game/screens/all_windows/window_states.h"

namespace screens {
namespace {

using engine::graphics::Image;

// In pixels of the sheet. The three pictures of a state stand side by side.
constexpr int picture_height = 480, gap = 8, state_width = 850, state_height = 510, states_in_a_row = 3;

std::string Setting(const char* name, const char* otherwise) {
    const char* const value = std::getenv(name);
    return value && *value ? value : otherwise;
}

void AddCaption(ShownWindow& game, const std::string& caption) {
    auto& object = game.World().New("Caption");
    object.Add<engine::ui::Canvas>().sorting_order = 30000;
    game.Step();
    auto& label = game.World().New("Name");
    label.SetParent(&object);
    auto& text = label.Add<engine::ui::Text>();
    text.Rect().Cover(16);
    text.font = game.Root().Find<engine::ui::Text>()->font;
    text.font_size = 56;
    text.outline = 0.1f;
    text.vertical = engine::graphics::VerticalAlignment::Bottom;
    text.SetText(caption);
}

// Each pixel is the mean of those that it stands for. Gives the width that the picture took.
int PasteSmaller(const Image& picture, Image& sheet, int left, int bottom) {
    const int width = picture.width * picture_height / picture.height;
    const std::uint8_t* const source = picture.pixels.data();
    for (int y = 0; y < picture_height; ++y) {
        for (int x = 0; x < width; ++x) {
            int sums[3] = {}, count = 0;
            for (int row = y * picture.height / picture_height; row < (y + 1) * picture.height / picture_height; ++row)
                for (int column = x * picture.width / width; column < (x + 1) * picture.width / width;
                     ++column, ++count)
                    for (int channel = 0; channel < 3; ++channel)
                        sums[channel] += source[(row * picture.width + column) * 4 + channel];
            for (int channel = 0; channel < 3; ++channel)
                sheet.pixels[((bottom + y) * sheet.width + left + x) * 4 + channel] = sums[channel] / count;
        }
    }
    return width;
}

TEST(AllWindows, DISABLED_Sheet) {
    std::vector<WindowState> states = WindowStates();
    std::erase_if(states,
                  [word = Setting("WINDOWS", "")](const auto& state) { return state.name.find(word) == word.npos; });
    ASSERT_FALSE(states.empty()) << "no window has such a name";

    const int count = int(states.size()), rows = (count + states_in_a_row - 1) / states_in_a_row;
    Image sheet{.width = std::min(count, states_in_a_row) * state_width, .height = rows * state_height};
    sheet.pixels.assign(sheet.width * sheet.height * 4, 255);
    for (int place = 0; place < count; ++place) {
        int left = place % states_in_a_row * state_width + 2 * gap;
        const int bottom = (rows - 1 - place / states_in_a_row) * state_height + 2 * gap;
        for (const Phone& phone : phones) {
            ShownWindow game(states[place], phone, Setting("WINDOWS_LANGUAGE", "English"));
            if (&phone == &phones.front()) {
                game.SavePicture("windows/" + states[place].name);
                AddCaption(game, states[place].name);
            }
            ASSERT_TRUE(game.TakePicture());
            left += PasteSmaller(game.World().Part<engine::graphics::Screen>().Picture(), sheet, left, bottom) + gap;
        }
    }

    const auto png = engine::graphics::WritePng(sheet);
    std::ofstream file(std::filesystem::path(CONTENT_FOLDER).parent_path() / "pictures/windows.png", std::ios::binary);
    EXPECT_TRUE(file.write(reinterpret_cast<const char*>(png.data()), std::ssize(png)));
}

} // namespace
} // namespace screens
