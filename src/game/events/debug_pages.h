// The debug menu's pages of the wheel and of the daily puzzle.
#pragma once

#include "game/debug_menu/api/debug_menu.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/game_foundation/clock/clock.h"

namespace events {

// Keeps no values between draws. A spin started from `Draw` goes on after it and still uses
// `rewards_` and `deferred_`, so the page and what it refers to must outlive the spin.
class DailySpinDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    DailySpinDebugMenu(debug_menu::IDebugMenuHolder& holder, daily_spin::IDailySpinFacade& wheel,
                       economy::rewards::IRewardsManager& rewards, economy::rewards::IRewardDeferredStorage& deferred,
                       game_foundation::clock::ITimeProvider& clock)
        : BaseDebugMenu(holder, "DailySpin"), wheel_(wheel), rewards_(rewards), deferred_(deferred), clock_(clock) {}

    void Draw() override;

private:
    void DrawController(daily_spin::ISpinController& controller);
    // Holds `controller` by reference across the wait, so the controller must live until the spin
    // ends. A spin without a prize grants nothing.
    engine::Task<> SpinAndGrant(daily_spin::ISpinController& controller);

    daily_spin::IDailySpinFacade& wheel_;
    economy::rewards::IRewardsManager& rewards_;
    economy::rewards::IRewardDeferredStorage& deferred_;
    game_foundation::clock::ITimeProvider& clock_;
};

class DailySudokuDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    DailySudokuDebugMenu(debug_menu::IDebugMenuHolder& holder, daily_sudoku::IDailySudokuFacade& puzzle,
                         game_foundation::clock::ITimeProvider& clock)
        : BaseDebugMenu(holder, "DailySudoku"), puzzle_(puzzle), clock_(clock) {}

    void Draw() override;

private:
    daily_sudoku::IDailySudokuFacade& puzzle_;
    game_foundation::clock::ITimeProvider& clock_;
    // Empty until the first `Draw`, which starts the task. It is a member because the task may
    // need several draws to finish, and the level id is shown only once it is done.
    std::optional<engine::Task<std::string>> generate_level_id_task_;
};

} // namespace events
