#pragma once

namespace screens {

// The result of the scenario "DailySudokuStartLevel".
struct DailySudokuStartLevelWindowScenarioResult {
    bool launch_level_needed = false;
};

} // namespace screens
