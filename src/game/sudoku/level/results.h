// Calculates the result of a level: stars, points and the time that it took.
#pragma once

#include "game/events/api/daily_sudoku.h"
#include "game/sudoku/api/level.h"

namespace sudoku::level {

class IGameResultsController {
public:
    virtual ~IGameResultsController() = default;

    // Only the time since the last start of the countdown counts. Continuing a saved level and buying time both restart
    // it.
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
