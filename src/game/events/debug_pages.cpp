/*
 * Draws the two pages from the facades' current values, and a pressed button acts on the facade
 * within the same draw. A spin outlasts the draw, so it runs as a detached coroutine that grants
 * the prize at its end. The daily puzzle's page instead keeps its task for the level id and looks
 * at it again in later draws.
 */
#include "game/events/debug_pages.h"

#include "game/debug_menu/api/blocks.h"
#include "game/events/daily_spin/facade.h"

namespace events {

using debug_menu::DrawFact;

// Shows parts, not totals: 26 hours, 3 minutes and 4 seconds give "01.02:03:04". Without a timer
// the line is left out.
static void DrawTimeBeforeReset(const ResetTimer& timer) {
    if (!timer) return;
    const engine::TimeSpan left = timer->TimeLeftToken().Value();
    DrawFact("Time before reset", fmt::format("{:02}.{:02}:{:02}:{:02}", left.DaysPart(), left.HoursPart(),
                                              left.MinutesPart(), left.SecondsPart()));
}

void DailySpinDebugMenu::Draw() {
    debug_menu::DrawDebugClock(clock_);
    gui::Space(30);
    DrawFact("Is feature available", wheel_.IsFeatureAvailableToken().Value());
    DrawFact("Is notifications enabled", wheel_.IsNotificationsEnabled());
    if (gui::DrawButton("Validate feature")) wheel_.ValidateFeature();
    // The button for validation stands above this return, so it can be reached while the feature
    // is off.
    if (!wheel_.IsFeatureAvailableToken().Value()) return;

    gui::Space(20);
    gui::DrawLabelField("Spin Controllers:");
    for (const auto type : daily_spin::all_price_types)
        if (auto* const controller = wheel_.GetSpinController(type)) DrawController(*controller);
    gui::Space(20);
    if (gui::DrawButton("Reset all ")) wheel_.Reset();
}

void DailySpinDebugMenu::DrawController(daily_spin::ISpinController& controller) {
    // The prefix brings its own space: a count of 3 gives "3 " before the type, and a count of 1
    // gives the type alone.
    const std::string count = controller.PriceCount() > 1 ? fmt::format("{} ", controller.PriceCount()) : "";
    DrawFact("Spin price", count + engine::ToText(controller.PriceType()));
    const bool is_available = controller.IsSpinAvailableToken().Value();
    DrawFact("Is spin available", is_available);
    DrawTimeBeforeReset(controller.ResetSpinsCountTimer().Value());
    {
        // The braces end the disabled state right after the button, so what follows is drawn as
        // usual.
        const gui::DisabledIf disabled(!is_available || !controller.IsEnoughResourcesForSpinToken().Value());
        if (gui::DrawButton("Spin")) SpinAndGrant(controller).Detach();
    }
    gui::DrawLabelField(std::string(40, '='));
    gui::Space(10);
}

engine::Task<> DailySpinDebugMenu::SpinAndGrant(daily_spin::ISpinController& controller) {
    // The local copy lives in the coroutine's frame, so it stays valid while the spin is awaited.
    const daily_spin::SpinRewardsModel wheel = wheel_.GetPossibleSpinRewards();
    const auto* const prize = co_await controller.Spin(wheel);
    if (!prize) co_return;
    rewards_.ProcessReward(prize->reward_model, {economy::rewards::RewardModificationReason::CheatMenu, "daily_spin"});
    deferred_.ClearAll();
}

void DailySudokuDebugMenu::Draw() {
    // Starts a task in the first draw, and another only when the last one is done and the id is
    // still empty, so a pending task is not replaced. This comes before the check of availability,
    // so an id is requested even while the feature is off.
    if (!generate_level_id_task_ || (puzzle_.CachedLevelId().empty() && generate_level_id_task_->IsDone()))
        generate_level_id_task_.emplace(puzzle_.GenerateLevelId());

    debug_menu::DrawDebugClock(clock_);
    gui::Space(30);
    if (!debug_menu::DrawFeatureAvailability(puzzle_)) return;

    gui::Space(20);
    // Read once, so that the fact, the button's caption and the value it sets agree within one
    // draw: with `reminds` true, the button says "Disable notifications" and passes false.
    const bool reminds = puzzle_.IsNotificationsEnabled(), is_available = puzzle_.IsLevelTodayAvailableToken().Value();
    DrawFact("Is notifications enabled", reminds);
    DrawFact("Is level available", is_available);
    if (generate_level_id_task_->IsDone()) DrawFact("Level Id", puzzle_.CachedLevelId());
    DrawTimeBeforeReset(puzzle_.ResetTimerToken().Value());
    {
        const gui::DisabledIf disabled(!is_available);
        if (gui::DrawButton("Mark level as launched")) puzzle_.LaunchLevel();
    }
    if (gui::DrawButton(reminds ? "Disable notifications" : "Enable notifications"))
        puzzle_.SetIsNotificationsEnabled(!reminds);
    gui::Space(20);
    if (gui::DrawButton("Reset all ")) puzzle_.Reset();
}

} // namespace events
