#pragma once

#include "game/economy/api/energy.h"

namespace economy::energy {

class EnergyRefillSettingsProvider final : public IEnergyRefillSettingsProvider {
public:
    void Initialize(const EnergyRefillDataModel& settings) override { settings_ = settings; }
    const std::optional<EnergyRefillDataModel>& EnergyRefillData() const override { return settings_; }

private:
    std::optional<EnergyRefillDataModel> settings_;
};

// The wallet's energy; null when the wallet holds none.
game_foundation::user_data::UserProfileItemInt* EnergyIn(game_foundation::user_data::IUserProfileDataProvider& wallet);

} // namespace economy::energy
