/*
 * Turns lost and restored connections into offline periods and adds up the time played in them. A
 * lost connection starts a check that `Update` drives frame by frame; after enough failed checks
 * `StartPeriod` opens a period, and the return of the internet closes it through `EndPeriod`. The
 * open period lives in `data_`, which is saved with the profile, while the running check in
 * `check_` is not. A stored period has to be loaded before `Run`, because `Run` decides whether to
 * close it.
 */
#include "game/game_analytics/offline/playing_offline_manager.h"

#include "engine/base/numbers.h"
#include "library/core/runtime/timers.h"
#include "library/server/http/connectivity/observers.h"

namespace game_analytics::offline {

using app::library_modules::NetworkObserver;
using core::serialize::IDataRepository;

static double Now() { return core::runtime::TimeInfo::RealtimeStartup().TotalSeconds(); }

// --- what is kept ---

template <class T>
static T Read(const IDataRepository& repository, std::string_view key) try {
    // A stored value of the wrong type makes `Get` throw, and the default is returned, so one bad
    // entry does not spoil the others.
    return repository.Get(key, T());
} catch (const std::exception&) {
    return T();
}

// Counterpart of the `ToText` calls in `Serialize`: the 64-bit numbers are stored as text, and
// both sides must agree on that. Missing or unreadable text gives 0.
static std::int64_t ReadLongNumber(const IDataRepository& repository, std::string_view key) {
    return engine::ParseNumber<std::int64_t>(Read<std::string>(repository, key)).value_or(0);
}

void PlayingOfflineStatisticData::Serialize(IDataRepository& repository) const {
    repository.Put("is_offline", is_offline);
    repository.Put("time_when_offline_started", engine::ToText(period.time_when_offline_started));
    repository.Put("time_in_game_offline", engine::ToText(period.time_in_game_offline));
    repository.Put("version_was_online", period.version_was_online);
    repository.Put("build_number_was_online", period.build_number_was_online);
}

bool PlayingOfflineStatisticData::DeSerialize(const IDataRepository& repository) {
    is_offline = Read<bool>(repository, "is_offline");
    period.time_when_offline_started = ReadLongNumber(repository, "time_when_offline_started");
    period.time_in_game_offline = ReadLongNumber(repository, "time_in_game_offline");
    period.version_was_online = Read<std::string>(repository, "version_was_online");
    period.build_number_was_online = Read<std::int32_t>(repository, "build_number_was_online");
    return true;
}

// --- listening ---

PlayingOfflineManager::PlayingOfflineManager(app::library_modules::IMasterModuleController& registry,
                                             app::quit::IApplicationQuitManager& quit,
                                             game_foundation::engine_events::IEngineEventRaiser& frames,
                                             app::versions::IVersionManager& versions)
    : registry_(registry), frames_(frames), versions_(versions), last_interval_(Now()) {
    // These subscriptions are in `always_`, so they outlive `Stop`. The quit handler saves the
    // seconds that `Update` has not counted yet.
    always_ += quit.ApplicationQuit.Subscribe(this, &PlayingOfflineManager::CountActiveTime);
    always_ += frames.EngineApplicationFocus.Subscribe([this](bool has_focus) {
        has_focus_ = has_focus;
        // When the focus returns, counting starts from this moment, so `Update` does not add the
        // time spent without it.
        last_interval_ = Now();
    });
}

void PlayingOfflineManager::Run() {
    // Drops the subscriptions of an earlier `Run`, so that a frame or a connection change is not
    // handled twice.
    Stop();
    server::http::INetworkObserver* const network = NetworkObserver(registry_);
    if (!network) return;
    running_ += network->Internet().LostConnection.Subscribe(this, &PlayingOfflineManager::StartCheck);
    running_ += network->Internet().RestoreConnection.Subscribe([this] {
        // Ends a check that is still running, so a short loss never becomes a period.
        check_ = {};
        EndPeriod(UncountedSeconds());
    });
    running_ += frames_.EngineLateUpdate.Subscribe(this, &PlayingOfflineManager::Update);
    // An open period here comes from the stored profile. With internet it is closed, and the
    // seconds since the program's start are added as its last stretch; 12.7 seconds count as 12.
    // Without internet it simply goes on, since `StartCheck` leaves an open period alone.
    network->IsInternet() ? EndPeriod(std::int64_t(Now())) : StartCheck();
}

void PlayingOfflineManager::Update(float seconds) {
    if (!has_focus_) return;
    if (data_.is_offline && Now() > last_interval_ + UpdateInterval) {
        CountActiveTime();
        last_interval_ = Now();
    }
    if (check_.checking_for_online && !data_.is_offline) {
        // Uses the frame time, and only frames with the focus get here, so a check pauses while
        // the game is in the background.
        check_.wait_timer += seconds;
        if (check_.wait_timer > WaitTime) FinishCheck();
    }
}

// --- checking ---

void PlayingOfflineManager::StartCheck() {
    // Replaces the whole state, so another loss during a check sets its counter and timer back to
    // zero.
    if (!data_.is_offline) check_ = {.checking_for_online = true};
}

void PlayingOfflineManager::FinishCheck() {
    check_.wait_timer = 0;
    server::http::INetworkObserver* const network = NetworkObserver(registry_);
    // One look that finds internet, or no observer, ends the check for good; only a new
    // `StartCheck` begins another. Otherwise the third failure in a row opens the period, a little
    // over 90 seconds after the loss.
    if (!network || network->IsInternet())
        check_ = {};
    else if (++check_.wait_counter == MaxWaitCounter)
        StartPeriod();
}

// --- the period ---

void PlayingOfflineManager::StartPeriod() {
    check_ = {};
    // Active time counts from here, so the seconds spent checking are not part of the period.
    last_interval_ = Now();
    data_ = {.is_offline = true,
             .period = {.time_when_offline_started = engine::Clock::UtcNow().Ticks(),
                        .version_was_online = versions_.CurrentVersionText(),
                        .build_number_was_online = versions_.CiBuildNumber()}};
    MementoChanged.Raise(*this);
}

void PlayingOfflineManager::CountActiveTime() {
    // Less than one whole second leaves nothing to add, and the profile is not written for it.
    if (!data_.is_offline || UncountedSeconds() <= 0) return;
    // Does not move `last_interval_`; `Update` does that right after the call, or the same seconds
    // would be added again. The sum stops at the limit of the type instead of overflowing.
    data_.period.time_in_game_offline = engine::SaturatedSum(data_.period.time_in_game_offline, UncountedSeconds());
    MementoChanged.Raise(*this);
}

void PlayingOfflineManager::EndPeriod(std::int64_t last_stretch) {
    if (!data_.is_offline) return;
    // The state is cleared before the events are raised: the profile is saved without the period,
    // a listener that asks `GetOfflineInfo` finds none open, and a second call returns above.
    PlayingOfflineData period = std::exchange(data_, {}).period;
    period.time_in_game_offline = engine::SaturatedSum(period.time_in_game_offline, last_stretch);
    MementoChanged.Raise(*this);
    PlayingOfflineEnded.Raise(period);
}

// Cuts off the fraction: 59.9 seconds give 59.
std::int64_t PlayingOfflineManager::UncountedSeconds() const { return std::int64_t(Now() - last_interval_); }

} // namespace game_analytics::offline
