// Stands in for the calendar until it is built: no date ever comes.
#pragma once

#include "game/events/api/calendar.h"

namespace not_yet {

class Calendar final : public events::calendar::ICalendarManager {
public:
    void Initialize(std::vector<events::calendar::ICalendarItemActivationController*>,
                    core::serialize::DataRepository) override {}
};

} // namespace not_yet
