// Switches features on and off by date. Today's start leaves it idle: docs/daily.md says how it is started.
#pragma once

#include "game/events/api/calendar_data.h"
#include "game/game_foundation/timers/timers.h"
#include "library/core/serialize/memento.h"

namespace events::calendar {

// A feature that has an item in the calendar.
class ICalendarItemActivationController {
public:
    virtual ~ICalendarItemActivationController() = default;

    virtual std::string Id() const = 0;
    virtual void OnActivate() = 0;
    virtual void OnDeactivate() = 0;
};

// The first that applies, after `ReadyToActivate`, is why an item does not begin.
NAMED_ENUM(CalendarItemActivationStates, std::int32_t, ReadyToActivate, AlreadyActivated, Locked, SameGroupActivated,
           ConditionNotValid, NoAppropriateIntervals)

// An item's last activation, in UTC.
struct CalendarItemRuntimeModel {
    bool is_active = false;
    engine::DateTime actual_start_time;
    int duration = 0; // seconds
    engine::DateTime actual_end_time;
    int launch_number = 0;
};

// Once a second it ends the items that are over, and then starts those that are ready, each at most once a window.
class ICalendarManager : public core::serialize::IMementoController {
public:
    // The ids of the items, in the order of the config.
    virtual const std::vector<std::string>& AvailableItems() const = 0;
    virtual std::vector<std::string> ActiveEvents() const = 0;

    // Only the first call counts. A `Run` that came before is carried out now.
    virtual void Initialize(const std::vector<ICalendarItemActivationController*>& features,
                            const CalendarDataModel& config) = 0;
    // Evaluates all conditions anew. Otherwise that happens only when an item begins or ends.
    virtual void Validate() = 0;

    // A countdown to the end of whichever of these items is active, now or later. It lives as long as the calendar.
    virtual game_foundation::timers::ITimerController& CreateTimeController(std::vector<std::string> events_id) = 0;
    // Zero while it is active or its window is open and unused; none when no window is to come.
    virtual std::optional<engine::TimeSpan> GetTimeToStart(const std::string& id) = 0;
    virtual CalendarItemActivationStates GetActivationState(const std::string& id) = 0;

    engine::Event<> ActiveItemsChanged;
    virtual bool IsActive(const std::string& id) const = 0;
    // Activates the item for `duration` seconds, whatever its lock, group, conditions and windows say.
    virtual void Activate(const std::string& id, int duration) = 0;
    virtual void Deactivate(const std::string& id) = 0;
    virtual void FillUserAssociatedData(const std::string& id, CalendarItemRuntimeModel& data) = 0;
    // Forgets the item's activations, as if it had never begun.
    virtual void ForceResetUserAssociatedData(const std::string& id) = 0;

    engine::Event<> UnlockedItemsChanged;
    virtual bool IsUnlocked(const std::string& id) const = 0;
    virtual void ForceSetUnlockedState(const std::string& id, bool is_unlocked) = 0;
};

} // namespace events::calendar
