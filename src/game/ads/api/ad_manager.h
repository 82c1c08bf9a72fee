#pragma once

#include <string_view>

namespace ads {

// The ids of the units that windows offer.
struct AdNames {
    static constexpr std::string_view DailySudokuAdKey = "daily_sudoku";
    static constexpr std::string_view LevelStartAdditionalTimeKey = "level_start_additional_time";
    static constexpr std::string_view LevelStartAdditionalBoosterKey = "level_start_additional_booster";
    static constexpr std::string_view TimerExpiredAdditionalTimeKey = "timer_expired_additional_time";
};

// One place in the game where advertisements are shown.
class IAdUnitController {
public:
    virtual ~IAdUnitController() = default;

    // Its conditions and limits allow one now.
    virtual bool IsAvailable() const = 0;
    // One is loaded.
    virtual bool IsAdReady() const = 0;
};

class IAdManager {
public:
    virtual ~IAdManager() = default;

    // False for a player who has bought himself free of advertising.
    virtual void SetIsAvailable(bool is_available) = 0;
    // The advertising service has started.
    virtual bool IsReady() const = 0;
    // Null for an id that the config does not have.
    virtual IAdUnitController* TryGetUnitController(std::string_view id) = 0;
};

} // namespace ads
