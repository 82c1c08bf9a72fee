// One drawing of the menu, from its first control to its last.
#pragma once

#include "game/debug_menu/api/gui_layout_helper.h"

namespace debug_menu {

// Something that was drawn, for whoever works the menu without eyes.
struct DrawnControl {
    enum class Kind { Label, Button, DisabledButton, Field };
    Kind kind;
    std::string text;
    // Of its middle, from the screen's lower left corner.
    engine::Vector2 place;
    bool is_scrolled_away;
};

// Gives the layout helper its look, and has it list what it draws. There is one at a time.
class Pass : gui::Scope {
public:
    Pass(int font_size, std::vector<DrawnControl>& drawn);
    ~Pass();
};

// A window without a frame, at a place counted from the screen's upper left corner.
struct Area : gui::Scope {
    Area(const char* name, const engine::Rectangle& place, float margin, float shade);
    ~Area();
};

enum class Decoration { None, Button };
// Fills its area.
bool DrawAreaButton(std::string_view text, Decoration decoration);

} // namespace debug_menu
