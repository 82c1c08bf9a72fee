/*
 * Lays out, draws and records the controls of debug pages with Dear ImGui. A Pass must be alive
 * meanwhile: its constructor resets the shared state `pass` and sets the style, and its destructor
 * restores the style. A typical control asks Place for its width and position, submits an ImGui
 * item, then writes its text over that item with Write and records it with Note. The order
 * matters, because Write and Note read the item submitted last.
 */
#include "game/debug_menu/api/gui_layout_helper.h"

#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

#include <charconv>

#include "engine/graphics/resources/texture.h"
#include "game/debug_menu/pass.h"

namespace debug_menu {
namespace {

using Kind = DrawnControl::Kind;

constexpr ImU32 leaf = IM_COL32(46, 110, 78, 255), pressed_leaf = IM_COL32(78, 160, 116, 255),
                slate = IM_COL32(48, 56, 64, 255);

// The counters start again at 0 in each pass. So the third control of a frame has the same
// identity as the third one of the frame before, and a press that lasts several frames stays with
// it.
struct PassState {
    std::vector<DrawnControl>* drawn = nullptr;
    ImGuiStyle style_before;
    // The number of a control is its identity, because texts change and several controls can have the same. Fields are
    // counted apart: the one that is being edited must not hand its identity to a button when a control before it goes.
    int controls_count = 0, fields_count = 0, areas_count = 0;
    // Rows can be opened within rows. The inner ones belong to the same line.
    int open_rows = 0;
    bool is_row_empty = true;
    bool is_drag_taken = false;
} pass;

float PanelWidth() { return ImGui::GetWindowContentRegionMax().x - ImGui::GetWindowContentRegionMin().x; }

ImVec2 SizeOf(std::string_view text, float wrap_width = -1) {
    return text.empty() ? ImVec2(0, ImGui::GetFontSize())
                        : ImGui::CalcTextSize(text.data(), text.data() + text.size(), false, wrap_width);
}

// Places the next control in the line, or in a new one, and returns the width that it gets.
float Place(float width) {
    width = std::min(width, PanelWidth());
    if (pass.open_rows > 0 && !std::exchange(pass.is_row_empty, false)) {
        ImGui::SameLine();
        // One pixel of tolerance absorbs rounding: with 150 pixels left, a control of 151 stays in
        // the line and one of 152 goes to the next.
        if (ImGui::GetContentRegionAvail().x + 1 < width) ImGui::NewLine();
    }
    return width;
}

// ImGui shows nothing of a label from ## on, so this is only an identity. The visible text is
// written separately.
std::string NextId() { return fmt::format("##{}", ++pass.controls_count); }

void Note(Kind kind, std::string_view text) {
    if (kind == Kind::Button && (ImGui::GetItemFlags() & ImGuiItemFlags_Disabled)) kind = Kind::DisabledButton;
    const ImVec2 middle = ImRect(ImGui::GetItemRectMin(), ImGui::GetItemRectMax()).GetCenter();
    // The height is counted from the bottom here: on a display of 1000 pixels, a middle 300 below
    // the top is noted as 700. The last value is true when the middle is clipped, as for a control
    // scrolled out of view.
    pass.drawn->push_back({kind,
                           std::string(text),
                           {middle.x, ImGui::GetIO().DisplaySize.y - middle.y},
                           !ImGui::GetCurrentWindow()->ClipRect.Contains(middle)});
}

// Writes a text on top of the control that was drawn last, and cuts it at its border.
void Write(std::string_view text, ImVec2 offset, float wrap_width, ImU32 colour = ImGui::GetColorU32(ImGuiCol_Text)) {
    if (text.empty() || !ImGui::IsItemVisible()) return;
    const ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax();
    const ImVec4 clip{from.x, from.y, to.x, to.y};
    ImGui::GetWindowDrawList()->AddText(ImGui::GetFont(), ImGui::GetFontSize(), {from.x + offset.x, from.y + offset.y},
                                        colour, text.data(), text.data() + text.size(), wrap_width, &clip);
}

bool Press(ImVec2 size, ImU32 ground, std::string_view text) {
    // All states have the same colour, because a finger does not hover.
    ImGui::PushStyleColor(ImGuiCol_Button, ground);
    ImGui::PushStyleColor(ImGuiCol_ButtonHovered, ground);
    const bool is_pressed = ImGui::Button(NextId().c_str(), size);
    ImGui::PopStyleColor(2);
    Note(Kind::Button, text);
    return is_pressed;
}

enum class Face { Button, Off, On };

// Draws a button of exactly this width, which is as high as its text needs.
bool Button(std::string_view text, float width, Face face) {
    const ImVec2 padding = ImGui::GetStyle().FramePadding;
    width = Place(width);
    // Uses the width that Place allowed, so a button that the panel makes narrower breaks its text
    // and grows in height. With a width of 200 and a text of 120, the text starts 40 from the
    // left.
    const float wrap_width = width - padding.x / 2;
    const ImVec2 size = SizeOf(text, wrap_width);
    const ImU32 ground = face == Face::Button ? leaf : face == Face::On ? IM_COL32_WHITE : slate;
    const bool is_pressed = Press({width, size.y + 2 * padding.y}, ground, text);
    Write(text, {(width - size.x) / 2, padding.y}, wrap_width,
          face == Face::On ? IM_COL32_BLACK : ImGui::GetColorU32(ImGuiCol_Text));
    return is_pressed;
}

// `flexible` is 0, so the text decides then: a text of 80 with a padding of 10 on each side gives
// 100, while a width of 300 stays 300.
float AtLeastItsText(float width, std::string_view text) {
    return std::max(width, SizeOf(text).x + 2 * ImGui::GetStyle().FramePadding.x);
}

template <class Number>
Number NumberArea(Number value, const std::string& shown, float width) {
    const std::string text = gui::DrawTextField(shown, width);
    // An untouched field returns the value itself and not its text read back, which can be less
    // exact: the float 1234567 is shown as 1.23457e+06.
    if (text == shown) return value;
    Number typed{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), typed);
    // No field needs larger numbers, and the sum of two of these can't overflow.
    constexpr double largest = 1e11;
    // The number must reach to the end of the text, so "12a" gives 0 and not 12. The comparison
    // with `largest` also turns "inf" and "nan" into 0.
    return error == std::errc() && end == text.data() + text.size() && std::abs(double(typed)) < largest ? typed : 0;
}

template <class Number>
Number FieldWithSteps(Number value, std::string_view label, float width, std::initializer_list<Number> steps,
                      Number (*area)(Number, float)) {
    gui::DrawLabelField(label);
    const gui::Row row;
    // The pressed step is added after the field has been drawn, so the field still shows the old
    // value in this frame. With 100, a press on +10 returns 110. A step of 0 gets no button.
    Number change = 0;
    for (const Number step : steps)
        if (step < 0 && gui::DrawFlexibleButton(fmt::format("{}", step))) change = step;
    value = area(value, width);
    gui::Space(10);
    for (const Number step : steps)
        if (step > 0 && gui::DrawFlexibleButton(fmt::format("+{}", step))) change = step;
    return value + change;
}

// Scrolls with the finger: the innermost scroll view that has something to scroll. A finger that drags presses no
// button.
void FollowFinger() {
    ImGuiContext& context = *ImGui::GetCurrentContext();
    const ImGuiIO& io = context.IO;
    if (pass.is_drag_taken || ImGui::GetScrollMaxY() <= 0 || !ImGui::IsMouseDragging(0)) return;
    if (!ImGui::GetCurrentWindow()->InnerRect.Contains(io.MouseClickedPos[0])) return;
    // Taken before the direction is checked, so a sideways drag on a slider does not scroll an
    // outer view either.
    pass.is_drag_taken = true;
    // Sideways a finger moves a slider or selects text, and scrolls nothing.
    const ImVec2 way = ImGui::GetMouseDragDelta(0);
    if (context.ActiveId && std::abs(way.x) > std::abs(way.y)) return;
    // Without this, the button under the finger could count as pressed when the finger is lifted.
    ImGui::ClearActiveID();
    ImGui::SetScrollY(ImGui::GetScrollY() - io.MouseDelta.y);
}

} // namespace

Pass::Pass(int font_size, std::vector<DrawnControl>& drawn) {
    drawn.clear();
    ImGuiStyle& style = ImGui::GetStyle();
    // The style is copied before the changes below. What is not named here goes back to its
    // initial value, the counters included.
    pass = {.drawn = &drawn, .style_before = style};
    const auto size = float(font_size);
    style.FramePadding = {size * 0.55f, size * 0.55f};
    style.ItemSpacing = {size * 0.3f, size * 0.3f};
    style.FrameRounding = style.GrabRounding = style.ScrollbarRounding = size * 0.4f;
    style.ScrollbarSize = style.GrabMinSize = gui::ScreenWidth() * 0.05f;
    style.WindowBorderSize = style.WindowRounding = 0;
    style.DisabledAlpha = 0.4f;
    for (const auto& [part, colour] : {std::pair{ImGuiCol_ButtonActive, pressed_leaf},
                                       {ImGuiCol_SliderGrab, pressed_leaf},
                                       {ImGuiCol_FrameBg, slate},
                                       {ImGuiCol_ScrollbarBg, 0}})
        style.Colors[part] = ImColor(colour);
}
Pass::~Pass() { ImGui::GetStyle() = pass.style_before; }

Area::Area(const char* name, const engine::Rectangle& place, float margin, float shade) {
    ImGui::SetNextWindowPos({place.x, place.y});
    ImGui::SetNextWindowSize({place.width, place.height});
    ImGui::SetNextWindowBgAlpha(shade);
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {margin, margin});
    // A shaded area must not come to the front when it is touched, or it would cover the area
    // drawn over it.
    ImGui::Begin(name, nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoScrollWithMouse |
                     (shade > 0 ? ImGuiWindowFlags_NoBringToFrontOnFocus : 0));
    ImGui::PopStyleVar();
}
Area::~Area() { ImGui::End(); }

bool DrawAreaButton(std::string_view text, Decoration decoration) {
    const ImVec2 size = ImGui::GetWindowSize(), text_size = SizeOf(text);
    const bool is_pressed = Press(size, decoration == Decoration::Button ? leaf : 0, text);
    Write(text, {(size.x - text_size.x) / 2, (size.y - text_size.y) / 2}, 0);
    return is_pressed;
}

namespace GuiLayoutHelper {

// --- sizes ---

float ScreenWidth() { return ImGui::GetIO().DisplaySize.x; }

Vector2 CalcContentSize(std::string_view text) {
    const ImVec2 size = SizeOf(text);
    return {size.x + 10, size.y};
}

float GetMaxContentXSize(const Texts& texts) {
    float largest = 0;
    for (const std::string& text : texts) largest = std::max(largest, CalcContentSize(text).x);
    return largest;
}

float GetMaxContentYSize(const Texts& texts) {
    float largest = 0;
    for (const std::string& text : texts) largest = std::max(largest, CalcContentSize(text).y);
    return largest;
}

void Space(float size) { ImGui::Dummy(pass.open_rows > 0 ? ImVec2(Place(size), 0) : ImVec2(0, size)); }

// --- scopes ---

Row::Row() {
    // Only the outermost row starts a line; an inner one goes on in the line that is already
    // begun.
    if (pass.open_rows++ == 0) pass.is_row_empty = true;
}
Row::~Row() { --pass.open_rows; }

DisabledIf::DisabledIf(bool is_disabled) { ImGui::BeginDisabled(is_disabled); }
DisabledIf::~DisabledIf() { ImGui::EndDisabled(); }

Tint::Tint(engine::Color colour) { ImGui::PushStyleColor(ImGuiCol_Text, {colour.r, colour.g, colour.b, colour.a}); }
Tint::~Tint() { ImGui::PopStyleColor(); }

// The scale belongs to the current ImGui window, so this scope must end inside the window in which
// it began.
FontScale::FontScale(float scale) { ImGui::SetWindowFontScale(scale); }
FontScale::~FontScale() { ImGui::SetWindowFontScale(1); }

// The child becomes the current window, so PanelWidth, and with it the wrapping of controls, then
// follows the width of the view.
ScrollView::ScrollView(std::string_view name, float height) {
    ImGui::BeginChild(std::string(name).c_str(), {0, height});
}
ScrollView::~ScrollView() {
    // Must come before EndChild, because it reads and scrolls the current window. Inner views end
    // first and so get the drag first.
    FollowFinger();
    ImGui::EndChild();
}
void ScrollView::ScrollToTop() const { ImGui::SetScrollY(0); }

// --- labels ---

void DrawLabelField(std::string_view text, float width) {
    width = Place(width == flexible ? CalcContentSize(text).x : width);
    // In a row, the text is on the same height as those of the buttons.
    const float padding = pass.open_rows > 0 ? ImGui::GetStyle().FramePadding.y : 0;
    // Measured with the wrap width that Write uses, so that the lines fit. In a row, a font size
    // of 40 and a padding of 22 give 84, as high as a button with one line.
    ImGui::Dummy({width, SizeOf(text, width).y + 2 * padding});
    Write(text, {0, padding}, width);
    Note(Kind::Label, text);
}

void DrawTexturedLabelField(const Texture& image, std::string_view text, std::string_view tooltip, float width) {
    const Row row;
    const float side = Place(ImGui::GetFrameHeight());
    ImGui::Image(const_cast<Texture*>(&image), {side, side});
    DrawLabelField(text, width);
    // The item asked about is the label, which was drawn last, so touching the image shows no
    // tooltip.
    if (!tooltip.empty() && ImGui::IsItemHovered()) ImGui::SetTooltip("%s", std::string(tooltip).c_str());
}

std::shared_ptr<Texture> GenerateTexture(Vector2 size, engine::Color colour) {
    engine::graphics::Image image;
    image.width = int(size.x);
    image.height = int(size.y);
    // The colour is multiplied by its alpha, and the 1 in fourth place yields the alpha itself:
    // {1, 0.5, 0, 0.5} becomes 127, 63, 0, 127.
    for (int i = 0; i < image.width * image.height; ++i)
        for (const float channel : {colour.r, colour.g, colour.b, 1.f})
            image.pixels.push_back(std::uint8_t(std::clamp(channel * colour.a, 0.f, 1.f) * 255));
    return std::make_shared<Texture>(std::move(image), "debug colour");
}

// --- buttons ---

bool DrawButton(std::string_view text, float width) { return Button(text, AtLeastItsText(width, text), Face::Button); }

bool DrawEntryButton(std::string_view text) {
    const float width = Place(full_width), margin = ImGui::GetStyle().ItemSpacing.x;
    const bool is_pressed = Press({width, 2 * ImGui::GetFontSize()}, IM_COL32_BLACK, text);
    Write(text, {margin, 0}, width - 2 * margin);
    return is_pressed;
}

// --- choices ---

bool DrawToggle(bool value, std::string_view label, float width) {
    // A press flips the value: true and pressed gives false.
    return value != Button(label, AtLeastItsText(width, label), value ? Face::On : Face::Off);
}

int DrawSelectingGrid(int value, int columns, const Texts& texts) {
    // One gap is added because n columns have n - 1 gaps: a panel of 410 with gaps of 10 gives two
    // columns of 200. Rounded down, so that the last column still fits. `columns` must not be 0.
    const float gap = ImGui::GetStyle().ItemSpacing.x, width = std::floor((PanelWidth() + gap) / float(columns) - gap);
    const Row row;
    int chosen = value;
    for (int i = 0; i < int(texts.size()); ++i)
        if (Button(texts[i], width, i == value ? Face::On : Face::Button)) chosen = i;
    return chosen;
}

int DrawSelectingGrid(int value, int columns, bool& is_visible, const Texts& texts) {
    if (!is_visible) return value;
    const int chosen = DrawSelectingGrid(value, columns, texts);
    // A press on the text that is already selected leaves the grid open.
    is_visible = chosen == value;
    return chosen;
}

float DrawHorizontalSlider(float value, float left, float right) {
    ImGui::SetNextItemWidth(Place(full_width));
    ImGui::SliderFloat(NextId().c_str(), &value, left, right, "%.2f");
    return value;
}

// --- fields ---

std::string DrawTextField(std::string value, float width) {
    ImGui::SetNextItemWidth(Place(AtLeastItsText(width, value)));
    ImGui::InputText(fmt::format("##field{}", ++pass.fields_count).c_str(), &value, ImGuiInputTextFlags_AutoSelectAll);
    Note(Kind::Field, value);
    return value;
}

std::string DrawTextArea(std::string value, float width, float height) {
    ImGui::InputTextMultiline(fmt::format("##area{}", ++pass.areas_count).c_str(), &value, {Place(width), height});
    Note(Kind::Field, value);
    return value;
}

std::string DrawFlexibleTextArea(std::string value) {
    // Both sizes are taken before the text is moved away. The frame height adds room for another
    // line.
    const float width = AtLeastItsText(flexible, value), height = SizeOf(value).y + ImGui::GetFrameHeight();
    return DrawTextArea(std::move(value), width, height);
}

std::int64_t DrawIntArea(std::int64_t value, float width) { return NumberArea(value, fmt::format("{}", value), width); }

float DrawFloatArea(float value, float width) { return NumberArea(value, fmt::format("{:g}", value), width); }

std::int64_t DrawIntFieldWithIncDecButtons(std::int64_t value, std::string_view label, float width,
                                           std::initializer_list<std::int64_t> steps) {
    return FieldWithSteps(value, label, width, steps, DrawIntArea);
}

float DrawFloatFieldWithIncDecButtons(float value, std::string_view label, float width,
                                      std::initializer_list<float> steps) {
    // An unchanged value is returned as it is, so decimals beyond the fourth are not lost just by
    // being shown.
    const float result = FieldWithSteps(value, label, width, steps, DrawFloatArea);
    // Rounded, so that ten steps of 0.1 down from 1 give exactly 0.
    return result == value ? value : std::round(result * 10000) / 10000;
}

void CopyToClipboard(const std::string& text) { ImGui::SetClipboardText(text.c_str()); }

} // namespace GuiLayoutHelper
} // namespace debug_menu
