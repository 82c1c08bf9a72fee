#pragma once

namespace screens {

// What the scenario "DailySudokuStartLevel" leaves.
struct DailySudokuStartLevelWindowScenarioResult {
    bool launch_level_needed = false;
};

} // namespace screens
