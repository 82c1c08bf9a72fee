#include "game/debug_menu/pages/utils.h"

#include <csignal>

#include "engine/base/errors.h"
#include "game/debug_menu/api/gui_layout_helper.h"

namespace debug_menu {

void UtilsDebugMenu::Draw() {
    gui::DrawLabelField("Exceptions:");
    if (gui::DrawButton("Crashlytics ThrowNonFatal")) throw engine::NullError("a null reference, on purpose");
    if (gui::DrawButton("Throw Simple Exception")) throw engine::Error("Test SimpleException from CheatMenu");
    if (gui::DrawButton("Throw Null Reference Exception"))
        throw engine::NullError("Test NullReferenceException from CheatMenu");
    gui::Space(10);
    gui::DrawLabelField("Crashes:");
    if (gui::DrawButton("Crash Abort")) std::abort();
    if (gui::DrawButton("Crash Fatal Error")) std::terminate();
    if (gui::DrawButton("Crash Access Violation")) std::raise(SIGSEGV);
}

} // namespace debug_menu
