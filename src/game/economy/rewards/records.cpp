/*
 * Joins a grant's reason, description and type into one line of quoted text.
 */
#include "game/economy/api/rewards.h"

namespace economy::rewards {

std::string ProcessRewardMetaModel::ToString() const {
    return "Reason '" + engine::ToText(reason) + "'; Description '" + description + "'; Type '" + type + "'";
}

} // namespace economy::rewards
