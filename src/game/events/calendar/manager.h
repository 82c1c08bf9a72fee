/*
 * Holds the state of the running calendar and a feature for trials. Three things meet here: the
 * config gives the items and their windows, the player's data tells which are active, unlocked and
 * when they last began, and the clock decides which window is open. Saved data should be set
 * before `Run`, which starts the timers from it. `Run` may come before `Initialize` and then takes
 * effect at its end. Timers and features are found by the id of the item.
 */
#pragma once

#include "game/events/api/calendar.h"
#include "game/events/calendar/interval.h"
#include "game/events/calendar/user_data.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/game_foundation/timers/timer_controllers.h"

namespace events::calendar {

// Every change checks at once which items are ready, so an activation may set off another before it has told its own
// feature.
class CalendarManager final : public ICalendarManager {
public:
    // All three are kept as references and must outlive the manager.
    CalendarManager(game_foundation::clock::ITimeProvider& clock,
                    game_foundation::engine_events::IEngineEventRaiser& ticks,
                    game_foundation::expressions::IExpressionsEvaluator& evaluator)
        : clock_(clock), ticks_(ticks), evaluator_(evaluator) {}

    // In the order of the config, which also decides who begins when several items of a group are
    // ready at once.
    const std::vector<std::string>& AvailableItems() const override { return available_items_; }
    std::vector<std::string> ActiveEvents() const override;
    void Initialize(const std::vector<ICalendarItemActivationController*>& features,
                    const CalendarDataModel& config) override;
    void Validate() override;

    game_foundation::timers::ITimerController& CreateTimeController(std::vector<std::string> events_id) override;
    std::optional<engine::TimeSpan> GetTimeToStart(const std::string& id) override;
    CalendarItemActivationStates GetActivationState(const std::string& id) override { return StateAt(id, Now()); }

    bool IsActive(const std::string& id) const override { return user_data_.active_items.contains(id); }
    // Asks for neither lock, group, conditions nor window; an item that is already active is left
    // as it is. A start inside a window uses that window up.
    void Activate(const std::string& id, int duration) override { ActivateAt(id, Now(), duration); }
    void Deactivate(const std::string& id) override;
    void FillUserAssociatedData(const std::string& id, CalendarItemRuntimeModel& data) override;
    void ForceResetUserAssociatedData(const std::string& id) override;

    bool IsUnlocked(const std::string& id) const override { return user_data_.unlocked_items.contains(id); }
    // Reports real changes alone. Locking does not end an active item, and the next `Validate`
    // unlocks it again if its condition still holds.
    void ForceSetUnlockedState(const std::string& id, bool is_unlocked) override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::CalendarSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    // Raises no events and touches no timers; the next `Run` brings them into line with the data.
    void SetMemento(const core::serialize::IDataRepository& memento) override { user_data_.DeSerialize(memento); }
    void Run() override;
    void Stop() override;

private:
    struct Item {
        CalendarItemCommonDataModel common;
        std::vector<CalendarIntervalController> intervals;
        // What its two conditions gave when they were last evaluated.
        bool may_activate = false, ends_early = false;
    };
    // One timer may serve several ids. It lies on the heap, so the reference that
    // `CreateTimeController` returned stays valid when the list grows.
    struct CalendarTimerController {
        std::vector<std::string> can_used_by_events;
        std::unique_ptr<game_foundation::timers::ITimerController> timer_controller;
    };

    // UTC, like the dates of the config; windows and saved starts are compared with it.
    engine::DateTime Now() const { return clock_.GetUtcNowDateTime(); }
    // For an id that the config lacks, an item without conditions and windows.
    const Item& ItemOf(const std::string& id) const;
    ICalendarItemActivationController* FeatureOf(const std::string& id) const;
    std::vector<game_foundation::timers::ITimerController*> TimersOf(const std::string& id) const;
    // Negative once the planned end has passed, which is what `CheckDeactivation` waits for.
    engine::TimeSpan TimeLeft(const std::string& id) { return user_data_.GetItemById(id).PlannedEndTime() - Now(); }

    CalendarItemActivationStates StateAt(const std::string& id, engine::DateTime time);
    // The item's first interval whose window is open and was not used by the last activation; null when there is none.
    const CalendarIntervalController* FindUnusedInterval(const std::string& id, engine::DateTime time);
    // Takes the start from the caller, so that the saved start lies in the very window that was
    // found open.
    void ActivateAt(const std::string& id, engine::DateTime start, int duration);
    void CheckDeactivation();
    void CheckActivation();
    void UpdateUnlockState();
    void EvaluateConditions();
    void TellOfChange(const engine::Event<>& changed);

    game_foundation::clock::ITimeProvider& clock_;
    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    game_foundation::expressions::IExpressionsEvaluator& evaluator_;

    // The checks loop over this list while activations nest inside them, so it must not change
    // after `Initialize`.
    std::vector<std::string> available_items_;
    std::map<std::string, Item> items_;
    // Not owned: the features must live as long as the manager may call them.
    std::map<std::string, ICalendarItemActivationController*> features_;
    // All that is saved. The two conditions' results and the timers are worked out anew from it
    // and the config.
    CalendarUserData user_data_;
    std::vector<CalendarTimerController> timers_;
    // Subscribed while the calendar runs.
    engine::Subscription tick_;
    // The second flag remembers a `Run` that came before `Initialize`; `Stop` takes it back.
    bool is_initialized_ = false, is_need_run_ = false;
};

// For trying out a config: a feature that only writes to the log.
class TestCalendarItemActivationController final : public ICalendarItemActivationController {
public:
    explicit TestCalendarItemActivationController(std::string id) : id_(std::move(id)) {}

    std::string Id() const override { return id_; }
    void OnActivate() override;
    void OnDeactivate() override;

private:
    const std::string id_;
};

} // namespace events::calendar
