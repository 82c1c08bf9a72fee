// Stands in for the attribution service until it is built.
#pragma once

#include "game/game_analytics/api/attribution.h"

namespace not_yet {

class Attribution final : public game_analytics::attribution::IAppsFlyerDataProvider {
public:
    std::optional<engine::Dictionary> AppsFlyerConversionData() const override { return std::nullopt; }
};

} // namespace not_yet
