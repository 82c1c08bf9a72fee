#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "engine/base/time.h"

namespace ads {

class IAdConfigProvider;
class IAdImplementationsStorage;

// The ids of the units that windows offer.
struct AdNames {
    static constexpr std::string_view DailySudokuAdKey = "daily_sudoku";
    static constexpr std::string_view LevelStartAdditionalTimeKey = "level_start_additional_time";
    static constexpr std::string_view LevelStartAdditionalBoosterKey = "level_start_additional_booster";
    static constexpr std::string_view TimerExpiredAdditionalTimeKey = "timer_expired_additional_time";
};

// Travels with a request to the events of its advertisement.
struct AdMetaInfoModel {
    std::string placement, info;
};

// One place in the game where advertisements are shown.
class IAdUnitController {
public:
    virtual ~IAdUnitController() = default;

    virtual std::string Id() const = 0;
    // Its conditions and limits allow one now.
    virtual bool IsAvailable() const = 0;
    // One is loaded.
    virtual bool IsAdReady() const = 0;
    engine::Event<bool> ReadyStateChanged;
    // Zero when that is past.
    virtual engine::TimeSpan GetTimeBeforeLimitsReset() const = 0;

    // The call-back may be left out.
    virtual void ShowAd(const AdMetaInfoModel& info, std::function<void(bool is_rewarded)> completed) = 0;
    virtual void HideAd() = 0;
};

class IAdManager {
public:
    virtual ~IAdManager() = default;

    // False for a player who has bought himself free of advertising.
    virtual void SetIsAvailable(bool is_available) = 0;
    virtual bool IsAvailable() const = 0;
    engine::Event<> AvailabilityStateChanged;
    // The advertising service has started.
    virtual bool IsReady() const = 0;
    engine::Event<> Ready;
    // Null for an id that the config does not have.
    virtual IAdUnitController* TryGetUnitController(std::string_view id) = 0;
    // Both are there once it is ready.
    virtual const IAdConfigProvider* AdConfigProvider() const = 0;
    virtual IAdImplementationsStorage* AdImplementationsStorage() = 0;
};

} // namespace ads
