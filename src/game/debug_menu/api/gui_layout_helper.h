// Controls for debug pages, which draw them anew in every frame. Controls stand one below the other. Those that the
// tester can change return their new value:
//
//     gui::DrawLabelField(fmt::format("Coins: {}", coins));
//     const gui::Row row;
//     if (gui::DrawFlexibleButton("Set to 0")) coins = 0;
//
// Sizes are pixels of the screen. Nothing is wider than the panel: long texts and long rows go on in the next line.
#pragma once

#include <fmt/format.h>

#include "engine/base/geometry.h"

namespace engine::graphics {
class Texture;
}

namespace debug_menu::GuiLayoutHelper {

using engine::Vector2;
using engine::graphics::Texture;
using Texts = std::vector<std::string>;

// --- sizes ---

constexpr float flexible = 0; // as wide as its text
constexpr float full_width = std::numeric_limits<float>::max();
float ScreenWidth();
Vector2 CalcContentSize(std::string_view text);
float GetMaxContentXSize(const Texts& texts);
float GetMaxContentYSize(const Texts& texts);
void Space(float size);

// --- these hold until the end of their scope, also when a page throws ---

struct Scope {
    Scope() = default;
    Scope(const Scope&) = delete;
};
// Puts controls side by side.
struct Row : Scope {
    Row();
    ~Row();
};
struct DisabledIf : Scope {
    explicit DisabledIf(bool is_disabled);
    ~DisabledIf();
};
// Changes the colour of texts.
struct Tint : Scope {
    explicit Tint(engine::Color colour);
    ~Tint();
};
// Changes the size of texts. 1 is the usual size of the menu.
struct FontScale : Scope {
    explicit FontScale(float scale);
    ~FontScale();
};
// An area that the tester scrolls with a finger. Its position is remembered by its name. A negative height is the room
// that is left free below the area.
struct ScrollView : Scope {
    explicit ScrollView(std::string_view name, float height = 0);
    ~ScrollView();
    void ScrollToTop() const;
};

// --- labels ---

void DrawLabelField(std::string_view text, float width = flexible);
// The image must not be destroyed before the frame has ended.
void DrawTexturedLabelField(const Texture& image, std::string_view text, std::string_view tooltip,
                            float width = flexible);
std::shared_ptr<Texture> GenerateTexture(Vector2 size, engine::Color colour);

// --- buttons: true in the frame in which they are pressed ---

// The button gets wider when its text needs that.
bool DrawButton(std::string_view text, float width = full_width);
inline bool DrawFlexibleButton(std::string_view text) { return DrawButton(text, flexible); }
// Draws a button for an entry of a list, with the first two lines of the text.
bool DrawEntryButton(std::string_view text);

// --- choices ---

bool DrawToggle(bool value, std::string_view label, float width);
inline bool DrawFlexibleToggle(bool value, std::string_view text) { return DrawToggle(value, text, flexible); }
// The value is the index of the selected text; -1 when none is selected.
int DrawSelectingGrid(int value, int columns, const Texts& texts);
// Sets `is_visible` to false when the tester selects another text.
int DrawSelectingGrid(int value, int columns, bool& is_visible, const Texts& texts);
float DrawHorizontalSlider(float value, float left, float right);

// --- fields; what is no number counts as 0 ---

std::string DrawTextField(std::string value, float width);
std::string DrawTextArea(std::string value, float width, float height);
std::string DrawFlexibleTextArea(std::string value);
std::int64_t DrawIntArea(std::int64_t value, float width = flexible);
float DrawFloatArea(float value, float width = flexible);
// Each step is a button that adds it to the value. Buttons with negative steps are left of the field, the others right
// of it.
std::int64_t DrawIntFieldWithIncDecButtons(std::int64_t value, std::string_view label, float width,
                                           std::initializer_list<std::int64_t> steps);
float DrawFloatFieldWithIncDecButtons(float value, std::string_view label, float width,
                                      std::initializer_list<float> steps);

void CopyToClipboard(const std::string& text);

} // namespace debug_menu::GuiLayoutHelper

namespace gui = debug_menu::GuiLayoutHelper;
