// What debug pages draw with, anew in every frame. Controls stand one below the other, and answer with what the tester
// has made of them:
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
// Side by side.
struct Row : Scope {
    Row();
    ~Row();
};
struct DisabledIf : Scope {
    explicit DisabledIf(bool is_disabled);
    ~DisabledIf();
};
// Of texts.
struct Tint : Scope {
    explicit Tint(engine::Color colour);
    ~Tint();
};
// Times the menu's own size.
struct FontScale : Scope {
    explicit FontScale(float scale);
    ~FontScale();
};
// Follows the finger, and keeps its position by its name. A negative height leaves so much below it.
struct ScrollView : Scope {
    explicit ScrollView(std::string_view name, float height = 0);
    ~ScrollView();
    void ScrollToTop() const;
};

// --- labels ---

void DrawLabelField(std::string_view text, float width = flexible);
// The image has to outlive the frame.
void DrawTexturedLabelField(const Texture& image, std::string_view text, std::string_view tooltip,
                            float width = flexible);
std::shared_ptr<Texture> GenerateTexture(Vector2 size, engine::Color colour);

// --- buttons: true in the frame in which they are pressed ---

// Grows when its text needs more.
bool DrawButton(std::string_view text, float width = full_width);
inline bool DrawFlexibleButton(std::string_view text) { return DrawButton(text, flexible); }
// Of a list: shows the first two lines of its text.
bool DrawEntryButton(std::string_view text);

// --- choices ---

bool DrawToggle(bool value, std::string_view label, float width);
inline bool DrawFlexibleToggle(bool value, std::string_view text) { return DrawToggle(value, text, flexible); }
// -1 is none.
int DrawSelectingGrid(int value, int columns, const Texts& texts);
// Hides itself once another one is chosen.
int DrawSelectingGrid(int value, int columns, bool& is_visible, const Texts& texts);
float DrawHorizontalSlider(float value, float left, float right);

// --- fields; what is no number counts as 0 ---

std::string DrawTextField(std::string value, float width);
std::string DrawTextArea(std::string value, float width, float height);
std::string DrawFlexibleTextArea(std::string value);
std::int64_t DrawIntArea(std::int64_t value, float width = flexible);
float DrawFloatArea(float value, float width = flexible);
// The steps below 0 stand before the field, the others behind it.
std::int64_t DrawIntFieldWithIncDecButtons(std::int64_t value, std::string_view label, float width,
                                           std::initializer_list<std::int64_t> steps);
float DrawFloatFieldWithIncDecButtons(float value, std::string_view label, float width,
                                      std::initializer_list<float> steps);

void CopyToClipboard(const std::string& text);

} // namespace debug_menu::GuiLayoutHelper

namespace gui = debug_menu::GuiLayoutHelper;
