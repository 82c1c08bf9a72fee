/*
 * Looks up the player's advertisement records, adding one on first request, and loads them whole
 * from the repository.
 */
#include "game/ads/manager/user_data.h"

namespace ads::manager {

AdUnitDataModel& AdUserDataProvider::GetOrCreate(const std::string& id) {
    const auto found = std::ranges::find(model_.ad_units, id, &AdUnitDataModel::id);
    // An unknown id gets a record with 0 views, which is saved with the others from then on.
    return found != model_.ad_units.end() ? *found : model_.ad_units.emplace_back(AdUnitDataModel{.id = id});
}

bool AdUserDataProvider::DeSerialize(const core::serialize::IDataRepository& repository) {
    model_ = repository.Get<AdUserDataModel>("ad");
    return true;
}

engine::DateTime AdUserDataProvider::GetGroupLastViewTime(const std::string& group) const {
    const auto found = groups_view_time_.find(group);
    return found == groups_view_time_.end() ? engine::DateTime() : found->second;
}

} // namespace ads::manager
