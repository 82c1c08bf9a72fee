// Switches features on and off by date.
#pragma once

#include "library/core/serialize/data_repository.h"

namespace events::calendar {

// A feature that has an item in the calendar.
class ICalendarItemActivationController {
public:
    virtual ~ICalendarItemActivationController() = default;

    virtual std::string Id() const = 0;
    virtual void OnActivate() = 0;
    virtual void OnDeactivate() = 0;
};

class ICalendarManager {
public:
    virtual ~ICalendarManager() = default;

    // With "calendar_config".
    virtual void Initialize(std::vector<ICalendarItemActivationController*> features,
                            core::serialize::DataRepository config) = 0;
};

} // namespace events::calendar
