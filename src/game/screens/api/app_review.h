#pragma once

namespace screens {

// What the scenario "AppReview" is opened with.
struct AppReviewWindowScenarioModel {
    // The window after it waits in the queue of popups, instead of taking its place.
    bool self_acting_scenario = false;
};

// The rating dialog that other platforms have built in. This one has none.
struct NativeRateUs {
    static bool IsNativeRateUsPossible() { return false; }
    static void ShowRateUs() {}
};

} // namespace screens
