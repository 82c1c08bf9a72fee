#include "game/economy/energy/settings.h"

namespace economy::energy {

using namespace game_foundation::user_data;

UserProfileItemInt* EnergyIn(IUserProfileDataProvider& wallet) {
    return dynamic_cast<UserProfileItemInt*>(wallet.GetItemByType(UserProfileItemType::Energy));
}

} // namespace economy::energy
