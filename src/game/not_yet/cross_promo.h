// Stands in for the cards about other games until they are built: there are none.
#pragma once

#include "game/crosspromo/api/static_cross_promo.h"

namespace not_yet {

class StaticCrossPromo final : public crosspromo::IStaticCrossPromoManager {
public:
    void ValidateFeature() override {}
    void UpdateCampaigns() override {}
};

} // namespace not_yet
