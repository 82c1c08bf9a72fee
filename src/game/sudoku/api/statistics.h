// What is counted of a played level, for whoever studies how the game is played.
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
    int level_number = 0; // from 1
    campaign::GameModeType game_mode_type = campaign::GameModeType::Campaign;
    int attempt_number = 0;
    GameStartType game_start_type = GameStartType::New;
    GameResultType game_result_type = GameResultType::None;
    BoosterCounts boosters_on_start, boosters_on_end, boosters_used; // of every type
    Amounts user_profile_items_on_start, user_profile_items_on_end;
    int total_time = 0;  // the limit, in seconds
    int played_time = 0; // less than 0 while time is left that was given on top of the limit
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

    // Brought up to date.
    virtual std::shared_ptr<GameStatisticsDataModel> GetGameStatistics() = 0;

    // --- what happens to the level ---
    virtual void Start() = 0;
    // With what `DeSerialize` read, if anything.
    virtual void Continue() = 0;
    virtual void BeforeRestart() = 0;
    virtual void Restart() = 0;
    virtual void Pause() = 0;
    virtual void Complete() = 0;
    virtual void Quit() = 0;
    // Lets go of the level and forgets what was counted; only the statistics may be asked for from then on.
    virtual void Clear() = 0;

    // --- its record ---
    // As it was when it was last brought up to date.
    virtual std::string Serialize() const = 0;
    // False, with a log line and nothing changed, when the record can't be read.
    virtual bool DeSerialize(std::string_view record) = 0;
};

class IGameStatisticsModuleFacade {
public:
    virtual ~IGameStatisticsModuleFacade() = default;
    virtual std::shared_ptr<IGameStatisticsController> CreateGameStatisticsController(
        std::shared_ptr<campaign::IGameFlowController> flow, std::shared_ptr<ISudokuGameLevelController> level) = 0;
};

} // namespace sudoku::level
