/*
 * Keeps the advertisement config and looks up keys and group limits in it. Initialize must come
 * before the look-ups, which until then search an empty or default config.
 */
#pragma once

#include "game/ads/api/ad_config.h"

namespace ads::manager {

class AdConfigProvider final : public IAdConfigProvider {
public:
    const AdConfigModel& ConfigModel() const override { return config_; }
    // Replaces the whole config. A reference from ConfigModel then shows the new content, but
    // pointers from GetAdUnitKeyModel must be fetched again.
    void Initialize(AdConfigModel config) override { config_ = std::move(config); }
    const AdUnitKeyModel* GetAdUnitKeyModel(std::string_view platform_key, AdTypes type) const override;
    AdGroupLimitationDataModel GetGroupLimitationData(std::string_view group_id) const override;
    std::vector<AdTypes> GetAdUnitKeys(std::string_view platform_key = {}) const override;

private:
    std::span<const AdUnitKeyModel> KeysOf(std::string_view platform_key) const;

    AdConfigModel config_;
};

} // namespace ads::manager
