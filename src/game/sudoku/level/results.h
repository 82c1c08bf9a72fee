// What a level brings when it ends: stars, points and the time it took.
#pragma once

#include "game/events/api/daily_sudoku.h"
#include "game/sudoku/api/level.h"

namespace sudoku::level {

class IGameResultsController {
public:
    virtual ~IGameResultsController() = default;

    // The countdown counts from its last start: a restored level and bought time begin anew.
    virtual SudokuGameLevelResultDataModel CalculateResults(const board::SudokuGameLevelView& board,
                                                            SudokuGameLevelTimerController& countdown,
                                                            int time_additions_count) const = 0;
};

class CampaignGameResultsController final : public IGameResultsController {
public:
    SudokuGameLevelResultDataModel CalculateResults(const board::SudokuGameLevelView& board,
                                                    SudokuGameLevelTimerController& countdown,
                                                    int time_additions_count) const override;
};

class DailySudokuGameResultsController final : public IGameResultsController {
public:
    explicit DailySudokuGameResultsController(const events::daily_sudoku::IDailySudokuFacade& daily_sudoku)
        : daily_sudoku_(daily_sudoku) {}
    SudokuGameLevelResultDataModel CalculateResults(const board::SudokuGameLevelView& board,
                                                    SudokuGameLevelTimerController& countdown,
                                                    int time_additions_count) const override;

private:
    const events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
};

} // namespace sudoku::level
