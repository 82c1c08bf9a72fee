// Stands in for the cards about other games until they are built: there are none.
#pragma once

#include "game/crosspromo/api/static_cross_promo.h"

namespace not_yet {

class StaticCrossPromo : public crosspromo::IStaticCrossPromoManager {
public:
    void ValidateFeature() override {}
    void UpdateCampaigns() override {}
    Campaigns ActiveCampaigns() const override { return {}; }
};

} // namespace not_yet
