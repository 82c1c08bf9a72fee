/*
 * Works out stars and points from the state of the board and the countdown. The campaign rates the
 * share of the countdown that was spent, while the daily mode compares the time with the
 * thresholds of its rewards and gives no points.
 */
#include "game/sudoku/level/results.h"

#include "engine/base/numbers.h"
#include "game/sudoku/board/board.h"

namespace sudoku::level {

SudokuGameLevelResultDataModel CampaignGameResultsController::CalculateResults(
    const board::SudokuGameLevelView& board, SudokuGameLevelTimerController& countdown,
    int time_additions_count) const {
    const double total = countdown.TotalTime().TotalSeconds();
    const double left = countdown.TimeToPlay().TotalSeconds();
    const double spent = total - left;
    int open = 0, filled = 0, hinted = 0;
    for (const SudokuPuzzleCellView* const cell : board.Cells()) {
        open += !cell->IsPrefilled();
        filled += !cell->IsPrefilled() && cell->IsFilled();
        hinted += cell->IsHinted();
    }

    const auto& level = board.GameLevelData();
    SudokuGameLevelResultDataModel result;
    // With a total of 600 seconds, less than 420 spent gives three stars, less than 540 two, and
    // anything from 540 on one.
    result.stars_count = spent < 0.7 * total ? 3 : spent < 0.9 * total ? 2 : 1;
    result.score = level.points_per_cell * (filled - hinted);
    // With 300 seconds left of a max_time of 600, 40 open cells and 10 points per cell, the bonus
    // is 0.5 * 400 = 200. Buying time forfeits it.
    if (result.score > 0 && time_additions_count == 0)
        result.time_bonus = engine::Saturated<int>(
            std::ceil(float(left) / float(level.max_time) * float(open * level.points_per_cell)));
    result.time_spent = engine::Saturated<int>(spent);
    return result;
}

SudokuGameLevelResultDataModel DailySudokuGameResultsController::CalculateResults(
    const board::SudokuGameLevelView& board, SudokuGameLevelTimerController& countdown, int) const {
    SudokuGameLevelResultDataModel result;
    result.time_spent = engine::Saturated<int>((countdown.TotalTime() - countdown.TimeToPlay()).TotalSeconds());
    result.stars_count = 3;
    // Each threshold missed costs a star, so the rewards must be ordered from the shortest time to
    // the longest. With a max_time of 600 and thresholds 0.5 and 0.8, a time of 400 misses 300 but
    // meets 480: two stars.
    for (const auto& reward : daily_sudoku_.Rewards()) {
        if (reward.time_multiplier_threshold * float(board.GameLevelData().max_time) >= float(result.time_spent))
            return result;
        --result.stars_count;
    }
    // Slower than every threshold still earns one star, however many rewards there are.
    result.stars_count = 1;
    return result;
}

} // namespace sudoku::level
