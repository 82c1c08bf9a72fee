#pragma once

namespace screens {

// The model for opening the scenario "AppReview".
struct AppReviewWindowScenarioModel {
    // Whether the window that thanks the player goes into the queue of popups, instead of opening at once.
    bool self_acting_scenario = false;
};

// The rating dialog that is built into some platforms. This platform has none.
struct NativeRateUs {
    static bool IsNativeRateUsPossible() { return false; }
    static void ShowRateUs() {}
};

} // namespace screens
