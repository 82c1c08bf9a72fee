/*
 * Answers questions about the config by searching its lists: keys by platform and type, limits by
 * group. KeysOf narrows the search to one platform, and an unknown platform gives an empty span,
 * so the callers need no case of their own for it.
 */
#include "game/ads/manager/config_provider.h"

#include "game/game_foundation/helpers/platform.h"

namespace ads::manager {

const AdUnitKeyModel* AdConfigProvider::GetAdUnitKeyModel(std::string_view platform_key, AdTypes type) const {
    const auto keys = KeysOf(platform_key);
    // The pointer leads into `config_` and not into the local span, so it outlives this call,
    // until Initialize brings another config.
    const auto found = std::ranges::find(keys, type, &AdUnitKeyModel::ad_type);
    return found == keys.end() ? nullptr : &*found;
}

// A copy, so it survives a new config. An unknown group gets the Empty limits.
AdGroupLimitationDataModel AdConfigProvider::GetGroupLimitationData(std::string_view group_id) const {
    const auto& groups = config_.ad_group_limitations;
    const auto found = std::ranges::find(groups, group_id, &AdGroupLimitationDataModel::group_id);
    return found == groups.end() ? AdGroupLimitationDataModel::Empty() : *found;
}

std::vector<AdTypes> AdConfigProvider::GetAdUnitKeys(std::string_view platform_key) const {
    if (platform_key.empty()) platform_key = game_foundation::helpers::PlatformConsts::platform_id;
    std::vector<AdTypes> types;
    for (const AdUnitKeyModel& keys : KeysOf(platform_key)) types.push_back(keys.ad_type);
    return types;
}

std::span<const AdUnitKeyModel> AdConfigProvider::KeysOf(std::string_view platform_key) const {
    const auto& platforms = config_.platform_unit_keys;
    const auto found = std::ranges::find(platforms, platform_key, &PlatformAdUnitKeyModel::platform_id);
    if (found == platforms.end()) return {};
    return found->unit_key_models;
}

} // namespace ads::manager
