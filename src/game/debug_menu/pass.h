// What is set up for drawing the menu once, from its first control to its last.
#pragma once

#include "game/debug_menu/api/gui_layout_helper.h"

namespace debug_menu {

// A control that was drawn, so that tests can find and press it.
struct DrawnControl {
    enum class Kind { Label, Button, DisabledButton, Field };
    Kind kind;
    std::string text;
    // The middle of the control, in pixels from the lower left corner of the screen.
    engine::Vector2 place;
    bool is_scrolled_away;
};

// While it lives, the functions of the layout helper draw in the look of the menu and list what they draw. There can
// only be one at a time.
class Pass : gui::Scope {
public:
    Pass(int font_size, std::vector<DrawnControl>& drawn);
    ~Pass();
};

// While it lives, controls are drawn into a window without a frame. Its place is in pixels from the upper left corner
// of the screen.
struct Area : gui::Scope {
    Area(const char* name, const engine::Rectangle& place, float margin, float shade);
    ~Area();
};

enum class Decoration { None, Button };
// Draws a button that fills the area. True in the frame in which it is pressed.
bool DrawAreaButton(std::string_view text, Decoration decoration);

} // namespace debug_menu
