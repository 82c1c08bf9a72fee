/*
 * Keeps the latest placement of each type in memory: setting one replaces the former, and reading
 * gives a copy, or nothing for a type not yet set, so callers hold no reference into the map.
 */
#pragma once

#include <map>

#include "game/app/api/navigation.h"

namespace app::navigation {

class NavigationModuleFacade final : public INavigationModuleFacade {
public:
    void SetPlacement(NavigationPlacementType type, NavigationPlacementModel model) override {
        placements_[type] = std::move(model);
    }
    std::optional<NavigationPlacementModel> GetPlacement(NavigationPlacementType type) const override {
        const auto found = placements_.find(type);
        return found == placements_.end() ? std::nullopt : std::optional(found->second);
    }

private:
    std::map<NavigationPlacementType, NavigationPlacementModel> placements_;
};

} // namespace app::navigation
