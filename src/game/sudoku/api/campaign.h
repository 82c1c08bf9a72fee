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
    int previous_score = 0, previous_stars = 0, previous_time = 0; // 0 when the level had never been won before
    int score = 0, stars = 0, time = 0;                            // the best results, as the campaign stores them now
};

// A game mode that stores the results of its levels.
class IGameModeFacade {
public:
    virtual ~IGameModeFacade() = default;

    // Raised after the result has been stored.
    engine::Event<const LevelCompletedEventArgs&> LevelCompleted;
    virtual campaign::GameModeType GameModeType() const = 0;
    // Stores a result; the time is in seconds. For an unknown level it only logs an error.
    virtual void CompleteLevel(std::string_view level_id, int score, int stars, int time) = 0;
};

class IGameModesModuleFacade {
public:
    virtual ~IGameModesModuleFacade() = default;

    // Raised when any game mode has stored a result. The daily puzzle stores none, so a win there is not told here.
    engine::Event<const LevelCompletedEventArgs&> LevelCompleted;
    // Throws `KeyError` for a game mode that stores no results.
    virtual IGameModeFacade& GetGameModeFacade(GameModeType type) const = 0;
};

// --- the campaign ---

struct LevelChangedEventArgs {
    int level_index = 0;
    std::string level_id;
};

// Every operation that takes a level index throws when the campaign has no such level.
class ICampaignGameModeFacade : public IGameModeFacade, public core::serialize::IMementoController {
public:
    // Throws `ArgumentError` when the list of levels is empty.
    virtual void Initialize(CampaignGameModeDataProvider levels) = 0;
    virtual const std::vector<GameLevelIdDataModel>& Levels() const = 0;
    // Whether every level has been won.
    virtual bool IsCompleted() const = 0;

    // The highest unlocked level, which is the next one to win. After the last level it stays the last.
    virtual int MaxLevelIndex() const = 0;
    virtual std::string MaxLevelId() const = 0;
    // The level that is selected on the map. At the start of the program it is the highest unlocked level.
    virtual int CurrentLevelIndex() const = 0;
    virtual std::string CurrentLevelId() const = 0;
    // Selects a level on the map. For a locked level, the highest unlocked one is selected instead.
    virtual void SetCurrentLeveIndex(int level_index) = 0;
    // Raised when a level was won, selected or reset, or has become the highest unlocked one. A call of
    // `SetCurrentLeveIndex` is reported with the index that it was given, also when that level is locked.
    engine::Event<const LevelChangedEventArgs&> LevelChanged;

    // Null when the player has never reached this level.
    virtual const CampaignGameModeLevelUserDataModel* TryGetLevelUserData(int level_index) const = 0;
    virtual std::vector<CampaignGameModeLevelUserDataModel> GetAllExistingLevelUserData() const = 0;
    // The highest level that the player reached in the game's previous edition.
    virtual int CocosMaxMsNo() const = 0;

    // Stores the values as they are, even if an earlier result was better.
    using IGameModeFacade::CompleteLevel;
    virtual void CompleteLevel(int level_index, int score, int stars, int time) = 0;
    // Completes the highest unlocked level.
    virtual void CompleteCurrentLevel(int score, int stars, int time) = 0;
    // Whether the last win since the program started was of a level that had not been won before.
    virtual bool IsFirstWin() const = 0;
    virtual void IncAttemptsCount(int level_index) = 0;
    virtual int GetAttemptsCount(int level_index) const = 0;
    // Makes this level the highest unlocked one, forwards or back, and selects it. An index beyond the campaign means
    // its last level.
    virtual void ResetToLevel(int level_index) = 0;

    // Saves the campaign level that the player is in the middle of.
    virtual level::ICampaignGameProgressController& CampaignGameProgressController() const = 0;
};

// --- the flow around a level ---

// What a game mode does around a level. It lives as long as the screen on which the level is played.
class IGameFlowController {
public:
    virtual ~IGameFlowController() = default;

    virtual campaign::GameModeType GameModeType() const = 0;
    virtual std::string LevelId() const = 0;
    // The level's index in the campaign; -1 for the daily puzzle.
    virtual int LevelIndex() const = 0;
    virtual int AttemptNumber() const = 0;
    virtual level::IGameProgressController& GameProgressController() = 0;

    // Call this after every start and restart of the level.
    virtual void StartLevel() = 0;
    // Call this when the level is won. The time is in seconds.
    virtual void CompleteLevel(int score, int stars, int time_spent) = 0;
};

class IGameFlowModuleFacade {
public:
    virtual ~IGameFlowModuleFacade() = default;
    // The index is ignored for the daily puzzle. Throws `ArgumentError` for an unknown game mode.
    virtual std::shared_ptr<IGameFlowController> CreateGameFlowController(GameModeType type, std::string level_id,
                                                                          int level_index) = 0;
};

} // namespace sudoku::campaign
