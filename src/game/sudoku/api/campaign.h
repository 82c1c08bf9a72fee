// The campaign and the player's place in it, and the flow around a level that is played. Levels count from 0.
#pragma once

#include <memory>

#include "game/sudoku/api/campaign_data.h"
#include "library/core/serialize/memento.h"

namespace sudoku::level {
class IGameProgressController;
class ICampaignGameProgressController;
} // namespace sudoku::level

namespace sudoku::campaign {

NAMED_ENUM(GameModeType, std::int32_t, Campaign, DailySudoku)

struct LevelCompletedEventArgs {
    campaign::GameModeType game_mode_type = GameModeType::Campaign;
    int level_index = 0;
    std::string level_id;
    int previous_score = 0, previous_stars = 0, previous_time = 0; // 0 when it was never won before
    int score = 0, stars = 0, time = 0;                            // as they are stored now
};

// A mode that keeps the results of its levels.
class IGameModeFacade {
public:
    virtual ~IGameModeFacade() = default;

    // After the result was stored.
    engine::Event<const LevelCompletedEventArgs&> LevelCompleted;
    virtual campaign::GameModeType GameModeType() const = 0;
    // Nothing happens, but for a log line, when the mode has no such level. The time is in seconds.
    virtual void CompleteLevel(std::string_view level_id, int score, int stars, int time) = 0;
};

class IGameModesModuleFacade {
public:
    virtual ~IGameModesModuleFacade() = default;

    // In any mode.
    engine::Event<const LevelCompletedEventArgs&> LevelCompleted;
    // Throws `KeyError` for a mode that keeps no results.
    virtual IGameModeFacade& GetGameModeFacade(GameModeType type) const = 0;
};

// --- the campaign ---

struct LevelChangedEventArgs {
    int level_index = 0;
    std::string level_id;
};

// An index outside the campaign throws.
class ICampaignGameModeFacade : public IGameModeFacade, public core::serialize::IMementoController {
public:
    // Throws `ArgumentError` when there are no levels.
    virtual void Initialize(CampaignGameModeDataProvider levels) = 0;
    virtual const std::vector<GameLevelIdDataModel>& Levels() const = 0;
    // Every level was won. From then on no result is stored any more.
    virtual bool IsCompleted() const = 0;

    // The level that comes next, the highest one that is open. After the last one it stays the last.
    virtual int MaxLevelIndex() const = 0;
    virtual std::string MaxLevelId() const = 0;
    // The one that is selected on the map. Every run of the program begins with the next one.
    virtual int CurrentLevelIndex() const = 0;
    virtual std::string CurrentLevelId() const = 0;
    // Selects the next level instead of one that is not open yet.
    virtual void SetCurrentLeveIndex(int level_index) = 0;
    // A level was won, selected or reset, or is the next one now. Who selects a level that is not open yet hears of
    // that one.
    engine::Event<const LevelChangedEventArgs&> LevelChanged;

    // Null when the player never came to this level.
    virtual const CampaignGameModeLevelUserDataModel* TryGetLevelUserData(int level_index) const = 0;
    virtual std::vector<CampaignGameModeLevelUserDataModel> GetAllExistingLevelUserData() const = 0;
    // The highest level that the player reached in the game's previous edition.
    virtual int CocosMaxMsNo() const = 0;

    // Stores the values as they are, also when an earlier win was better.
    using IGameModeFacade::CompleteLevel;
    virtual void CompleteLevel(int level_index, int score, int stars, int time) = 0;
    // The next one.
    virtual void CompleteCurrentLevel(int score, int stars, int time) = 0;
    // The last win of this run was of a level that had not been won before.
    virtual bool IsFirstWin() const = 0;
    virtual void IncAttemptsCount(int level_index) = 0;
    virtual int GetAttemptsCount(int level_index) const = 0;
    // Makes this level the next one, forwards or back, and selects it; beyond the campaign it is the last one.
    virtual void ResetToLevel(int level_index) = 0;

    // Keeps the level that the player is in the middle of.
    virtual level::ICampaignGameProgressController& CampaignGameProgressController() const = 0;
};

// --- the flow around a level ---

// Lives as long as the screen on which its level is played.
class IGameFlowController {
public:
    virtual ~IGameFlowController() = default;

    virtual campaign::GameModeType GameModeType() const = 0;
    virtual std::string LevelId() const = 0;
    // Its place in the campaign; -1 for the daily puzzle.
    virtual int LevelIndex() const = 0;
    virtual int AttemptNumber() const = 0;
    virtual level::IGameProgressController& GameProgressController() = 0;

    // After every start and restart of the level.
    virtual void StartLevel() = 0;
    // When it is won; the time is in seconds.
    virtual void CompleteLevel(int score, int stars, int time_spent) = 0;
};

class IGameFlowModuleFacade {
public:
    virtual ~IGameFlowModuleFacade() = default;
    // The daily puzzle needs no index. Throws `ArgumentError` for an unknown mode.
    virtual std::shared_ptr<IGameFlowController> CreateGameFlowController(GameModeType type, std::string level_id,
                                                                          int level_index) = 0;
};

} // namespace sudoku::campaign
