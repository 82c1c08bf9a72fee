#pragma once

#include <string>

namespace events {

// The names of the events that run now. There are no such events in this game.
inline std::string ActiveEventsDynamicProperty() { return "none"; }

} // namespace events
