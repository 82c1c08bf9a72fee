#pragma once

#include <optional>

#include "engine/base/event.h"
#include "engine/data/value.h"

namespace apps_flyer {
class IAppsFlyerDecorator;
}

namespace game_analytics::attribution {

// What the attribution service knows of how the game came to this device.
class IAppsFlyerDataProvider {
public:
    virtual ~IAppsFlyerDataProvider() = default;

    // From then on it follows the module, beginning with what that has heard so far. Null throws.
    virtual void Initialize(std::shared_ptr<apps_flyer::IAppsFlyerDecorator> module) = 0;
    // Empty before that.
    virtual std::string GetId() const = 0;
    // The last that came; none before.
    virtual std::optional<engine::Dictionary> AppsFlyerConversionData() const = 0;
    // With an empty dictionary when there is none.
    engine::Event<const engine::Dictionary&> ConversionDataReceived;
};

} // namespace game_analytics::attribution
