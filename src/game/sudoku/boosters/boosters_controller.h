#pragma once

#include "game/sudoku/api/boosters.h"

namespace sudoku::boosters {

class SudokuGameBoosterController;

class SudokuGameBoostersController final : public ISudokuGameBoostersController,
                                           public std::enable_shared_from_this<SudokuGameBoostersController> {
public:
    SudokuGameBoostersController(std::shared_ptr<level::ISudokuGameLevelController> level,
                                 game_foundation::engine_events::IEngineEventRaiser& event_raiser,
                                 game_foundation::clock::ITimeProvider& clock);
    ~SudokuGameBoostersController() override;

    engine::Task<> RunBooster(BoosterType type) override;
    Observable<bool>& IsBoosterRunning() override { return is_booster_running_; }
    bool NeedToPurchaseBooster(BoosterType type) const override;
    bool IsBoosterUseless(BoosterType type) const override;
    ISudokuGameBoosterController* TryGetBoosterController(BoosterType type) override;
    void Clear() override;

private:
    SudokuGameBoosterController* Find(BoosterType type) const;

    std::vector<std::unique_ptr<SudokuGameBoosterController>> boosters_;
    ui_framework::values::DynamicValueModel<bool> is_booster_running_;
};

} // namespace sudoku::boosters
