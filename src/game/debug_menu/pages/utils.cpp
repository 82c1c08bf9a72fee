#include "game/debug_menu/pages/utils.h"

#include "engine/base/errors.h"
#include "game/debug_menu/api/gui_layout_helper.h"
#include "library/analytics_clients/firebase/crash_tester.h"

namespace debug_menu {

using firebase::CrashTester;

void UtilsDebugMenu::Draw() {
    gui::DrawLabelField("Exceptions:");
    if (gui::DrawButton("Crashlytics ThrowNonFatal")) throw engine::NullError("a null reference, on purpose");
    if (gui::DrawButton("Throw Simple Exception")) throw engine::Error("Test SimpleException from CheatMenu");
    if (gui::DrawButton("Throw Null Reference Exception"))
        throw engine::NullError("Test NullReferenceException from CheatMenu");
    gui::Space(10);
    gui::DrawLabelField("Crashes:");
    if (gui::DrawButton("Crash Abort")) CrashTester::ForceCrash(CrashTester::Kind::Abort);
    if (gui::DrawButton("Crash Fatal Error")) CrashTester::ForceCrash(CrashTester::Kind::FatalError);
    if (gui::DrawButton("Crash Access Violation")) CrashTester::ForceCrash(CrashTester::Kind::AccessViolation);
}

} // namespace debug_menu
