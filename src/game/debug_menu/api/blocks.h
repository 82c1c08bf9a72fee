// Groups of controls that several debug pages show.
#pragma once

#include "engine/base/enumeration.h"
#include "game/debug_menu/api/gui_layout_helper.h"
#include "game/game_foundation/clock/clock.h"

namespace debug_menu {

// Draws a label such as "Is active: True".
void DrawFact(std::string_view name, std::string_view value);
void DrawFact(std::string_view name, engine::DateTime value);
template <class T>
    requires std::is_arithmetic_v<T> || std::is_enum_v<T>
void DrawFact(std::string_view name, T value) {
    if constexpr (std::is_same_v<T, bool>)
        DrawFact(name, value ? "True" : "False");
    else if constexpr (std::is_enum_v<T>)
        DrawFact(name, engine::ToText(value));
    else
        DrawFact(name, fmt::format("{}", value));
}

// Shows the time of the game clock, with buttons that move it.
void DrawDebugClock(game_foundation::clock::ITimeProvider& time);

// Shows whether the feature is available, and returns that.
bool DrawFeatureAvailability(auto& feature) {
    DrawFact("Is feature available", feature.IsFeatureAvailableToken().Value());
    if (gui::DrawButton("Validate feature")) feature.ValidateFeature();
    return feature.IsFeatureAvailableToken().Value();
}

} // namespace debug_menu
