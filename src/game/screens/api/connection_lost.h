// Model and result of the scenario "ConnectionLost".
#pragma once

#include "engine/base/enumeration.h"

namespace screens {

NAMED_ENUM(ConnectionLostStateType, std::int32_t, Default, WithRetry)
// What the connection is needed for.
NAMED_ENUM(ConnectionLostWindowType, std::int32_t, Unknown, Purchase, Advertisement, Bundles)
NAMED_ENUM(ConnectionLostWindowResultType, std::int32_t, Default, Retry)

struct ConnectionLostWindowScenarioModel {
    ConnectionLostStateType state_type = ConnectionLostStateType::Default;
    ConnectionLostWindowType window_type = ConnectionLostWindowType::Unknown;
};

struct ConnectionLostWindowScenarioResult {
    ConnectionLostWindowResultType type = ConnectionLostWindowResultType::Default;
};

} // namespace screens
