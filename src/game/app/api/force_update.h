// Whether this version of the game may still be played. Settled once, before the start window opens.
#pragma once

#include "engine/base/enumeration.h"
#include "game/window_layer/api/localization_text.h"

namespace app::force_update {

NAMED_ENUM(ForceUpdateStates, std::int32_t, UpToDate, NeedUpdate, NeedForceUpdate)

class IForceUpdateManager {
public:
    virtual ~IForceUpdateManager() = default;

    virtual ForceUpdateStates ForceUpdateState() const = 0;
    virtual const window_layer::LocalizationTextDataModel& ForceUpdateDescription() const = 0;
    virtual const window_layer::LocalizationTextDataModel& RecommendedUpdateDescription() const = 0;
    // The suggestion was shown, and is not made again in this run.
    virtual void Show() = 0;
    // The game's page in the store.
    virtual void OpenUpdatePage() = 0;

    // Set by a screen that has looked at the verdict. Nothing in the manager depends on it.
    bool checked = false;
};

} // namespace app::force_update
