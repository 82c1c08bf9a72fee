// What conditions may ask about the application.
#pragma once

#include "game/app/api/navigation.h"
#include "game/app/api/versions.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties.h"

namespace app {

// The subgroup is a `NavigationPlacementType`.
inline std::string PlacementSourceDynamicProperty(navigation::INavigationModuleFacade& navigation,
                                                  std::string_view subgroup) {
    const auto type = engine::ParseEnum<navigation::NavigationPlacementType>(subgroup);
    // The two fallbacks differ: a subgroup that names no placement type gives empty text, while a
    // known type without a placement, or with an empty key, gives "Unknown".
    if (!type) return "";
    const auto placement = navigation.GetPlacement(*type);
    return placement && !placement->source_location_key.empty() ? placement->source_location_key : "Unknown";
}

inline std::string RegistrationDateDynamicProperty(versions::IVersionManager& versions) {
    // The month comes before the day and hours run from 00 to 23. The manager takes the date from
    // the UTC clock, and it is not converted here.
    return engine::Format(versions.RegistrationDate(), "MM/dd/yyyy HH:mm:ss");
}

inline engine::DateTime CurrentDateTimeDynamicProperty(game_foundation::clock::ITimeProvider& clock,
                                                       std::string_view subgroup) {
    // The subgroup picks the clock: local time where it asks for that, and UTC otherwise.
    const bool is_local = game_foundation::dynamic_properties::NeedLocalKindOfTime(subgroup);
    return is_local ? clock.GetNowDateTime() : clock.GetUtcNowDateTime();
}

} // namespace app
