// The window that opens when the level's time is up. The player gets more time for an advertisement or for gems, or
// gives up.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/level_end.h"
#include "game/sudoku/api/module.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::time_expired {

using namespace window_layer;

// The three services are held by reference and not owned, so they must outlive the scenario.
class TimerExpiredWindowScenario final : public BaseWindowScenario {
public:
    TimerExpiredWindowScenario(ads::IAdManager& ads, game_foundation::user_data::IUserProfileDataProvider& wallet,
                               sudoku::ISudokuModuleFacade& sudoku)
        : BaseWindowScenario(ScenarioType::TimeExpired), ads_(ads), wallet_(wallet), sudoku_(sudoku) {}

    void Resume(const ResumeScenarioModel& model) override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // Nothing of the scenario's state goes into this result; each call makes a new default one.
    ScenarioResult ClosedResult() const override { return TimerExpiredWindowScenarioResult{}; }

    // The return type is deduced from the body, so the body has to stay where callers can see it.
    const auto& Config() const { return sudoku_.SudokuGameModuleDataProvider(); }
    int GemsCostAfter(int time_additions_count) const;
    bool IsAdReady() const;
    void ShowAd();
    void BuyTimeForGems();
    void GoOnWith(int seconds);

    ads::IAdManager& ads_;
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    sudoku::ISudokuModuleFacade& sudoku_;
    // TimerExpiredWindowViewModel refers to a value of this kind without owning it, so a view
    // bound to this one must not outlive the scenario.
    ui_framework::values::DynamicValueModel<int> gems_count_;
    // Declared after gems_count_ and therefore destroyed before it.
    engine::Subscription balance_;
    int gems_cost_ = 0;
};

} // namespace screens::time_expired
