/*
 * Saves and reads the entry of an uncompleted purchase, whose reason may be absent.
 */
#include "game/economy/ungiven_rewards/user_data.h"

namespace economy::ungiven_rewards {

using core::serialize::IDataRepository;
using rewards::ProcessRewardMetaModel;

void UncompletedPurchaseUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("product_id", product_id);
    // Left out when absent, so that reading gives none again and not an empty reason.
    if (meta) repository.Put("meta", *meta);
}
bool UncompletedPurchaseUserDataModel::DeSerialize(const IDataRepository& repository) {
    product_id = repository.Get("product_id", "");
    meta = repository.Get<ProcessRewardMetaModel>("meta");
    return true;
}

} // namespace economy::ungiven_rewards
