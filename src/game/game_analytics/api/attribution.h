#pragma once

#include <optional>

#include "engine/base/event.h"
#include "engine/data/value.h"

namespace game_analytics::attribution {

// What the attribution service knows of how the game came to this device.
class IAppsFlyerDataProvider {
public:
    virtual ~IAppsFlyerDataProvider() = default;

    // The last that came; none before.
    virtual std::optional<engine::Dictionary> AppsFlyerConversionData() const = 0;
    engine::Event<const engine::Dictionary&> ConversionDataReceived;
};

} // namespace game_analytics::attribution
