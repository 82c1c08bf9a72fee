// Statistics of one played level, for the analytics.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/level.h"

namespace sudoku::level {

NAMED_ENUM(GameStartType, int, New, Continue, Restart)
NAMED_ENUM(GameResultType, int, None, Completed, Quit, Restart)

struct GameStatisticsDataModel {
    using BoosterCounts = std::map<economy::boosters::BoosterType, int>;
    using Amounts = std::map<game_foundation::user_data::UserProfileItemType, int>;

    std::string level_id;
    int level_number = 0; // the first level is 1
    campaign::GameModeType game_mode_type = campaign::GameModeType::Campaign;
    int attempt_number = 0;
    GameStartType game_start_type = GameStartType::New;
    GameResultType game_result_type = GameResultType::None;
    BoosterCounts boosters_on_start, boosters_on_end, boosters_used; // each map has an entry for every booster
    Amounts user_profile_items_on_start, user_profile_items_on_end;
    int total_time = 0;  // the level's time limit in seconds
    int played_time = 0; // in seconds; negative until the extra time from before the start is used up
    bool is_color = false;
    bool pause_used = false;
    int actions_undo_count = 0;
    int draft_numbers_set_count = 0;
    int stars = 0;
    int score = 0; // without the time bonus
};

class IGameStatisticsController {
public:
    virtual ~IGameStatisticsController() = default;

    // Returns the statistics after updating times, boosters and currencies.
    virtual std::shared_ptr<GameStatisticsDataModel> GetGameStatistics() = 0;

    // --- what happens to the level ---
    virtual void Start() = 0;
    // Continues with the statistics that `DeSerialize` has read, if any.
    virtual void Continue() = 0;
    virtual void BeforeRestart() = 0;
    virtual void Restart() = 0;
    virtual void Pause() = 0;
    virtual void Complete() = 0;
    virtual void Quit() = 0;
    // Releases the level and deletes the statistics. From then on only `GetGameStatistics` may be called.
    virtual void Clear() = 0;

    // --- its record ---
    // Writes the statistics as they were at the last call of `GetGameStatistics`.
    virtual std::string Serialize() const = 0;
    // Returns false, logs an error and changes nothing when the record can't be read.
    virtual bool DeSerialize(std::string_view record) = 0;
};

class IGameStatisticsModuleFacade {
public:
    virtual ~IGameStatisticsModuleFacade() = default;
    virtual std::shared_ptr<IGameStatisticsController> CreateGameStatisticsController(
        std::shared_ptr<campaign::IGameFlowController> flow, std::shared_ptr<ISudokuGameLevelController> level) = 0;
};

} // namespace sudoku::level
