// From where the player came to certain places, such as the shop.
#pragma once

#include <optional>
#include <string>

#include "engine/base/enumeration.h"

namespace app::navigation {

NAMED_ENUM(NavigationPlacementType, std::int32_t, Unknown, PurchasingPlace)

struct NavigationPlacementModel {
    std::string location_key, source_location_key;
};

class INavigationModuleFacade {
public:
    virtual ~INavigationModuleFacade() = default;

    virtual void SetPlacement(NavigationPlacementType type, NavigationPlacementModel model) = 0;
    // None before the player was there.
    virtual std::optional<NavigationPlacementModel> GetPlacement(NavigationPlacementType type) const = 0;
};

} // namespace app::navigation
