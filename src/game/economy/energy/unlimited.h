#pragma once

#include "game/economy/api/energy.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::energy {

class UnlimitedEnergyManager final : public IUnlimitedEnergyManager {
public:
    UnlimitedEnergyManager(game_foundation::clock::ITimeProvider& clock, IEnergyFlowController& flow,
                           game_foundation::engine_events::IEngineEventRaiser& ticks)
        : clock_(clock), flow_(flow), ticks_(ticks) {}

    bool IsActive() const override { return is_active_; }
    engine::TimeSpan TimeLeft() const override {
        return std::max(engine::TimeSpan(), end_time_ - clock_.GetUtcNowDateTime());
    }
    void AddMinutes(int minutes, const game_foundation::user_data::UserProfileModificationContext& context) override;
    void Reset() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::UnlimitedEnergySaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override;

private:
    void Tick();
    void Activate();
    void MakePlayingFree();
    void Deactivate();
    void TellOfChange();

    game_foundation::clock::ITimeProvider& clock_;
    IEnergyFlowController& flow_;
    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    engine::DateTime end_time_;
    bool is_active_ = false;
    engine::Subscription tick_, flow_start_;
};

// Takes the place of `UnlimitedEnergyManager` in a game without periods of unlimited energy.
class StubUnlimitedEnergyManager final : public IUnlimitedEnergyManager {
public:
    bool IsActive() const override { return false; }
    engine::TimeSpan TimeLeft() const override { return {}; }
    void AddMinutes(int, const game_foundation::user_data::UserProfileModificationContext&) override {}
    void Reset() override {}

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::UnlimitedEnergySaveKey; }
    core::serialize::IDataRepository GetMemento() override { return {}; }
    void SetMemento(const core::serialize::IDataRepository&) override {}
    void Run() override {}
    void Stop() override {}
};

} // namespace economy::energy
