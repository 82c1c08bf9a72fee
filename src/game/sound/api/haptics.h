// The player's switch for vibration. This game never vibrates: the setting is kept, and analytics report it.
#pragma once

#include "engine/base/enumeration.h"

namespace sound {

NAMED_ENUM(GameHapticTypes, std::int32_t, Unknown, PuzzleElementSelected, PuzzleElementMatched, PuzzleCompleted)

class IHapticModuleFacade {
public:
    virtual ~IHapticModuleFacade() = default;

    // Off for a new player.
    virtual bool IsEnabled() const = 0;
    virtual void SetEnabledState(bool is_enabled) = 0;
    // Does nothing while vibration is switched off.
    virtual void PlayHaptic(GameHapticTypes type) = 0;
};

} // namespace sound
