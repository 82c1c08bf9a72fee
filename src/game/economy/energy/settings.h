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

// Null when the wallet holds no energy.
game_foundation::user_data::UserProfileItemInt* EnergyIn(game_foundation::user_data::IUserProfileDataProvider& wallet);

} // namespace economy::energy
