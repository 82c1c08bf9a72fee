// A unit is one place in the game where advertisements are shown, with limits of its own.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "engine/base/time.h"

namespace ads {

NAMED_ENUM(AdTypes, std::int32_t, Unknown, Rewarded, Interstitial, Banner)

struct AdNames {
    // --- the ids of units ---
    static constexpr std::string_view GameBannerAdKey = "game_banner";
    static constexpr std::string_view GameExitInterstitialAdKey = "game_exit_interstitial";
    static constexpr std::string_view GameRestartInterstitialAdKey = "game_restart_interstitial";
    static constexpr std::string_view LevelStartAdditionalTimeKey = "level_start_additional_time";
    static constexpr std::string_view LevelStartAdditionalBoosterKey = "level_start_additional_booster";
    static constexpr std::string_view TimerExpiredAdditionalTimeKey = "timer_expired_additional_time";
    static constexpr std::string_view DailySpinAdKey = "daily_spin";
    static constexpr std::string_view LadderedOfferAdKey = "laddered_offer";
    static constexpr std::string_view DailySudokuAdKey = "daily_sudoku";

    // --- placements ---
    static constexpr const char* DebugMenuPlacementKey = "debug_menu";
    static constexpr const char* LevelStartFromMainMenuPlacementKey = "level_start_from_main_menu";
    static constexpr const char* LevelRestartKey = "level_restart";
    static constexpr const char* LevelQuitKey = "level_quit";
    static constexpr const char* LevelWinQuitKey = "level_win_quit";
    static constexpr const char* LevelWinNextKey = "level_win_next";
    static constexpr const char* LevelNextKey = "level_next";
    static constexpr const char* DailySpinPlacementKey = "daily_spin";
};

// Travels with a request to the events of its advertisement.
struct AdMetaInfoModel {
    std::string placement, info;

    static AdMetaInfoModel DebugMenuMetaInfoModel() { return {AdNames::DebugMenuPlacementKey}; }
    static AdMetaInfoModel LevelStartedFromMainMenuMetaInfoModel() {
        return {AdNames::LevelStartFromMainMenuPlacementKey};
    }
    static AdMetaInfoModel LevelRestartMetaInfoModel() { return {AdNames::LevelRestartKey}; }
    static AdMetaInfoModel LevelQuitMetaInfoModel() { return {AdNames::LevelQuitKey}; }
    static AdMetaInfoModel LevelWinQuitMetaInfoModel() { return {AdNames::LevelWinQuitKey}; }
    static AdMetaInfoModel LevelWinNextMetaInfoModel() { return {AdNames::LevelWinNextKey}; }
    static AdMetaInfoModel LevelNextMetaInfoModel() { return {AdNames::LevelNextKey}; }
};

struct ImpressionDataModel {
    std::string NetworkName, NetworkPlacement;
    // In US dollars.
    double Revenue = 0;
    std::string AdUnit, CreativeIdentifier;
};

struct AdEventArgs {
    std::optional<ImpressionDataModel> ImpressionData;
    AdMetaInfoModel Meta;
    // The group of the unit that asked for the show.
    std::string Group;
};

// What becomes of a show. All units of a format tell of every show of that format, whichever of them asked for it.
struct AdEvents {
    // Raised at the request, before anything is on the screen.
    engine::Event<const AdEventArgs&> Started;
    engine::Event<const AdEventArgs&> Displayed;
    // The view counts: a reward was earned, an interstitial closed or a banner tapped.
    engine::Event<const AdEventArgs&> Success;
    engine::Event<> FailedToDisplay, Dismissed;
    // Raised with whether an advertisement is loaded now.
    engine::Event<bool> ReadyStateChanged;
};

// A rewarded advertisement that is watched answers true while it is still on the screen, and false when it closes: take
// the first answer only, and expect the second after you are gone. An interstitial answers false, a banner never.
using ShowCallback = std::function<void(bool is_rewarded)>;

class IAdUnitController : public AdEvents {
public:
    virtual ~IAdUnitController() = default;

    virtual std::string Id() const = 0;
    virtual std::string Group() const = 0;
    virtual AdTypes AdType() const = 0;

    // Whether the unit's condition and limits allow an advertisement now.
    virtual bool IsAvailable() const = 0;
    // Whether an advertisement is loaded.
    virtual bool IsAdReady() const = 0;
    // Does not ask `IsAvailable`: the caller does. Answers false at once when no advertisement is loaded, or when the
    // attempts cooldown holds the request back. The call-back may be left out.
    virtual void ShowAd(const AdMetaInfoModel& meta, ShowCallback callback) = 0;
    virtual void HideAd() = 0;
    // Holds the next requests back, as after a show.
    virtual void ForceActivateRuntimeCooldown() = 0;

    // --- its limits; a time that is past is zero ---
    virtual int GetViewsCount() const = 0;
    virtual int GetMaxViewsCount() const = 0;
    virtual engine::TimeSpan GetTimeBeforeLimitsReset() const = 0;
    virtual engine::TimeSpan GetGroupCooldown() const = 0;
    // `GetGroupCooldown` while views are left, else `GetTimeBeforeLimitsReset`.
    virtual engine::TimeSpan GetCooldown() const = 0;
    // The count of views has changed.
    engine::Event<> LimitsChanged;
    // Raised once a second, for views that show a cooldown.
    engine::Event<> TimeChanged;
};

} // namespace ads
