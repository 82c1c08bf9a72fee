// The properties of open windows that conditions in configs can ask for.
#pragma once

#include "engine/base/errors.h"
#include "engine/base/text.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/window_layer/api/open_windows.h"

namespace window_layer {

inline WindowType WindowTypeOf(std::string_view name) {
    if (const auto type = engine::ParseEnum<WindowType>(name)) return *type;
    throw engine::ArgumentError("Wrong window type '" + std::string(name) + "'!");
}

// `subgroup` is the name of a window, a comma and the id of an element, as in "MainMenu,DailySpin".
inline bool IsUiElementRegisteredDynamicProperty(IOpenWindows& windows, std::string_view subgroup) {
    const auto pieces = engine::Split(subgroup, ',');
    if (pieces.size() == 2) return windows.IsUiElementRegistered(WindowTypeOf(pieces[0]), pieces[1]);
    game_foundation::logger::ProjectLogger::LogError("Invalid property parameters");
    return false;
}

inline bool IsWindowOpenedDynamicProperty(IOpenWindows& windows, std::string_view subgroup) {
    const IBaseWindowScenario* const scenario = windows.CurrentScenario();
    return scenario && scenario->IsWindowOpened(WindowTypeOf(subgroup));
}

inline bool IsCurrentWindowDynamicProperty(IOpenWindows& windows, std::string_view subgroup) {
    return windows.CurrentWindowToken() == subgroup;
}

} // namespace window_layer
