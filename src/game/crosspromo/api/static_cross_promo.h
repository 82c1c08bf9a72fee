// Cards in the settings that tell of the maker's other games.
#pragma once

namespace crosspromo {

class IStaticCrossPromoManager {
public:
    virtual ~IStaticCrossPromoManager() = default;

    // Once the condition has held, its badges are there for good.
    virtual void ValidateFeature() = 0;
    virtual void UpdateCampaigns() = 0;
};

} // namespace crosspromo
