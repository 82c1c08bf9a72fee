/*
 * Hands stored crashes to a callback, front first.
 */
#include "library/diagnostics/glitches/stored_crashes.h"

namespace diagnostics::glitches {

void IosGlitchesController::Run(std::vector<StoredCrash>& stored, engine::files::Preferences& preferences) const {
    constexpr std::string_view has_run = "DiagnosticCenter_iOSCrashGeneratorLaunched";
    if (preferences.Int(has_run) == 0) stored.clear();
    preferences.Set(has_run, 1);
    // An entry is erased after its call returns, so it stays listed if the callback throws.
    // Without a callback the list is kept.
    for (; callback_ && !stored.empty(); stored.erase(stored.begin())) callback_(stored[0].time, stored[0].text);
}

} // namespace diagnostics::glitches
