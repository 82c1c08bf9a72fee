// The debug page that throws errors and crashes the program on purpose, to try the error and crash reports.
#pragma once

#include "game/debug_menu/api/debug_menu.h"

namespace debug_menu {

class UtilsDebugMenu final : public BaseDebugMenu {
public:
    explicit UtilsDebugMenu(IDebugMenuHolder& holder) : BaseDebugMenu(holder, "Utils") {}
    void Draw() override;
};

} // namespace debug_menu
