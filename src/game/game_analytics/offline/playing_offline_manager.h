// Notices when the player goes on playing without an internet connection, and measures for how long. A period that is
// open when the program ends is closed in a later run.
#pragma once

#include "game/app/api/library_modules.h"
#include "game/app/api/quit.h"
#include "game/app/api/versions.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"

namespace game_analytics::offline {

struct PlayingOfflineData {
    std::int64_t time_when_offline_started = 0; // ticks of a date in UTC
    std::int64_t time_in_game_offline = 0;      // whole seconds with the focus
    std::string version_was_online;
    std::int32_t build_number_was_online = 0;
};

// The open period, as the profile stores it. Values that can't be read count as missing.
struct PlayingOfflineStatisticData {
    bool is_offline = false;
    PlayingOfflineData period;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// The repeated check whether a lost connection stays lost.
struct OnlineCheck {
    bool checking_for_online = false;
    int wait_counter = 0; // failed checks in a row
    float wait_timer = 0; // seconds into the present one
};

struct PlayingOfflineInfoData : PlayingOfflineStatisticData, OnlineCheck {};

// Asks the backend client's network observer; without a backend client no period begins or ends.
class PlayingOfflineManager final : public core::serialize::IMementoController {
public:
    // Active time is added in steps of more than this many seconds, so that the profile is seldom written.
    static constexpr double UpdateInterval = 60;
    // A period begins after `MaxWaitCounter` checks without internet, each `WaitTime` seconds long.
    static constexpr int MaxWaitCounter = 3;
    static constexpr float WaitTime = 30;

    PlayingOfflineManager(app::library_modules::IMasterModuleController& registry,
                          app::quit::IApplicationQuitManager& quit,
                          game_foundation::engine_events::IEngineEventRaiser& frames,
                          app::versions::IVersionManager& versions);

    // Raised with the period that has ended, when the internet is back.
    engine::Event<const PlayingOfflineData&> PlayingOfflineEnded;
    PlayingOfflineInfoData GetOfflineInfo() const { return {data_, check_}; }

    std::string MementoName() const override {
        return game_foundation::saving::SaveUtils::PlayingOfflineAnalyticsSaveKey;
    }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::IDataRepository::Of(data_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override { data_.DeSerialize(memento); }
    void Run() override;
    void Stop() override { running_ = {}; }

private:
    void Update(float seconds);
    void StartCheck();
    void FinishCheck();
    void StartPeriod();
    void CountActiveTime();
    void EndPeriod(std::int64_t last_stretch);
    std::int64_t UncountedSeconds() const;

    app::library_modules::IMasterModuleController& registry_;
    game_foundation::engine_events::IEngineEventRaiser& frames_;
    app::versions::IVersionManager& versions_;

    PlayingOfflineStatisticData data_;
    OnlineCheck check_;
    // The moment up to which active time has been counted, in real seconds since the program's start.
    double last_interval_;
    bool has_focus_ = true;
    engine::Subscriptions always_, running_;
};

} // namespace game_analytics::offline
