// The wheel of prizes.
#pragma once

#include "library/ui_framework/values/dynamic_value_model.h"

namespace events::daily_spin {

class IDailySpinFacade {
public:
    virtual ~IDailySpinFacade() = default;

    // Once the condition has held, the wheel is there for good.
    virtual void ValidateFeature() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() = 0;

    // The device reminds the player when there is a new free spin.
    virtual bool IsNotificationsEnabled() const = 0;
    virtual void SetIsNotificationsEnabled(bool is_enabled) = 0;
};

} // namespace events::daily_spin
