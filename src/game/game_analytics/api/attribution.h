#pragma once

#include <optional>

#include "engine/base/event.h"
#include "engine/data/value.h"

namespace apps_flyer {
class IAppsFlyerDecorator;
}

namespace game_analytics::attribution {

// What the attribution service knows about the install: the conversion data, such as the advertisement that led to it.
class IAppsFlyerDataProvider {
public:
    virtual ~IAppsFlyerDataProvider() = default;

    // Takes over the module's conversion data and follows its changes from now on. Throws `NullError` for a null
    // module.
    virtual void Initialize(std::shared_ptr<apps_flyer::IAppsFlyerDecorator> module) = 0;
    // The service's id of this install; empty before `Initialize`.
    virtual std::string GetId() const = 0;
    // The conversion data received last; none before the first.
    virtual std::optional<engine::Dictionary> AppsFlyerConversionData() const = 0;
    // Raised with an empty dictionary when the service has no data.
    engine::Event<const engine::Dictionary&> ConversionDataReceived;
};

} // namespace game_analytics::attribution
