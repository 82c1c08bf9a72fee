// Stands in for the wheel of prizes until it is built: it never becomes available.
#pragma once

#include "game/events/api/daily_spin.h"

namespace not_yet {

class DailySpin final : public events::daily_spin::IDailySpinFacade {
public:
    void ValidateFeature() override {}
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() override { return is_available; }
    bool IsNotificationsEnabled() const override { return reminds; }
    void SetIsNotificationsEnabled(bool is_enabled) override { reminds = is_enabled; }

    ui_framework::values::DynamicValueModel<bool> is_available;
    bool reminds = true;
};

} // namespace not_yet
