#include "game/economy/energy/settings.h"

namespace economy::energy {

using core::serialize::IDataRepository;
using namespace game_foundation::user_data;

void EnergyRefillDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("refill_period_minutes", refill_period_minutes);
    repository.Put("energy_refill_period_amount", energy_refill_period_amount);
    repository.Put("refill_amount", energy_refill_amount);
    repository.Put("max_refilled_amount", max_refilled_energy_amount);
    repository.Put("max_all_sources_amount", max_all_sources_energy_amount);
    repository.Put("stack_amount", energy_stack_amount);
}
bool EnergyRefillDataModel::DeSerialize(const IDataRepository& repository) {
    refill_period_minutes = repository.Get("refill_period_minutes", std::int64_t(0));
    energy_refill_period_amount = repository.Get("energy_refill_period_amount", 0);
    energy_refill_amount = repository.Get("refill_amount", 0);
    max_refilled_energy_amount = repository.Get("max_refilled_amount", 0);
    max_all_sources_energy_amount = repository.Get("max_all_sources_amount", 0);
    energy_stack_amount = repository.Get("stack_amount", 0);
    return true;
}

UserProfileItemInt* EnergyIn(IUserProfileDataProvider& wallet) {
    return dynamic_cast<UserProfileItemInt*>(wallet.GetItemByType(UserProfileItemType::Energy));
}

} // namespace economy::energy
