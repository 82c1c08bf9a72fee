/*
 * Begins and ends the calendar's items. `Initialize` copies the config into items, and `Run`
 * subscribes to the tick, which first ends what is over and then begins what is ready.
 * `ActivateAt` and `Deactivate` change the player's data, tell timers and features, and have the
 * conditions evaluated again. `TellOfChange` reports a change and looks at once for further items
 * to begin, so these methods can call one another in a nested way; the player's data must be
 * complete before it is called.
 */
#include "game/events/calendar/manager.h"

#include "game/game_foundation/logger/project_logger.h"

namespace events::calendar {

using engine::DateTime;
using engine::TimeSpan;
using game_foundation::logger::ProjectLogger;
using game_foundation::timers::ITimerController;

// --- the start ---

void CalendarManager::Initialize(const std::vector<ICalendarItemActivationController*>& features,
                                 const CalendarDataModel& config) {
    // A second call changes nothing, not even with another config.
    if (std::exchange(is_initialized_, true)) return;
    for (const CalendarItemDataModel& described : config.available_items.items) {
        available_items_.push_back(described.common_data.id);
        Item& item = items_[described.common_data.id];
        item.common = described.common_data;
        for (const auto& interval : described.interval_descriptions) item.intervals.emplace_back(interval);
    }
    // `Run` does not evaluate these two conditions before it looks for ready items, so they must
    // be known by then.
    EvaluateConditions();
    for (ICalendarItemActivationController* const feature : features) features_[feature->Id()] = feature;
    // Makes up for a `Run` that came before the config.
    if (std::exchange(is_need_run_, false)) Run();
}

void CalendarManager::Run() {
    if (!is_initialized_) {
        is_need_run_ = true;
        return;
    }
    // Subscribed before anything else, because `TellOfChange` does nothing without the
    // subscription.
    tick_ = ticks_.OneSecondPassed.Subscribe([this] {
        CheckDeactivation();
        CheckActivation();
    });
    // Items that are active in the loaded data go on with the time they have left.
    for (const std::string& id : ActiveEvents())
        for (ITimerController* const timer : TimersOf(id)) timer->Start(TimeLeft(id));
    UpdateUnlockState();
    CheckDeactivation();
    CheckActivation();
}

void CalendarManager::Stop() {
    // From here on changes are not reported and do not begin other items.
    tick_ = {};
    is_need_run_ = false;
}

// --- conditions ---

void CalendarManager::Validate() {
    UpdateUnlockState();
    EvaluateConditions();
}

// Leads from locked to unlocked and not back: an item stays unlocked when its condition no longer
// holds.
void CalendarManager::UpdateUnlockState() {
    for (const std::string& id : available_items_)
        if (evaluator_.Evaluate<bool>(ItemOf(id).common.unlock_condition)) ForceSetUnlockedState(id, true);
}

void CalendarManager::EvaluateConditions() {
    for (auto& [id, item] : items_) {
        item.may_activate = evaluator_.Evaluate<bool>(item.common.additional_activate_condition);
        item.ends_early = evaluator_.Evaluate<bool>(item.common.early_deactivate_condition);
    }
}

void CalendarManager::ForceSetUnlockedState(const std::string& id, bool is_unlocked) {
    auto& unlocked = user_data_.unlocked_items;
    if (is_unlocked ? unlocked.insert(id).second : unlocked.erase(id) > 0) TellOfChange(UnlockedItemsChanged);
}

// --- beginning and ending ---

void CalendarManager::CheckDeactivation() {
    // With exactly zero time left the item is still active; a later check ends it.
    for (const std::string& id : available_items_)
        if (IsActive(id) && (TimeLeft(id) < TimeSpan() || ItemOf(id).ends_early)) Deactivate(id);
}

void CalendarManager::CheckActivation() {
    for (const std::string& id : available_items_) {
        // The state and the interval are asked for the same moment. `ReadyToActivate` means that
        // `FindUnusedInterval` finds an interval then, so its result is not null below.
        const DateTime now = Now();
        if (StateAt(id, now) == CalendarItemActivationStates::ReadyToActivate)
            ActivateAt(id, now, FindUnusedInterval(id, now)->GetEstimatedDuration(now));
    }
}

// The order of the checks decides the answer when several reasons apply: a locked item whose group
// is busy is `Locked`.
CalendarItemActivationStates CalendarManager::StateAt(const std::string& id, DateTime time) {
    using enum CalendarItemActivationStates;
    const Item& item = ItemOf(id);
    const auto is_active_in_its_group = [&](const auto& other) {
        return IsActive(other.first) && other.second.common.group == item.common.group;
    };
    if (IsActive(id)) return AlreadyActivated;
    if (!IsUnlocked(id)) return Locked;
    // An unknown id has an empty group and would otherwise be taken for one of the items without a
    // group.
    if (items_.contains(id) && std::ranges::any_of(items_, is_active_in_its_group)) return SameGroupActivated;
    if (!item.may_activate) return ConditionNotValid;
    return FindUnusedInterval(id, time) ? ReadyToActivate : NoAppropriateIntervals;
}

const CalendarIntervalController* CalendarManager::FindUnusedInterval(const std::string& id, DateTime time) {
    const DateTime last_start = user_data_.GetItemById(id).actual_start_time;
    for (const CalendarIntervalController& interval : ItemOf(id).intervals) {
        // If the last activation began in window 4, the interval is free again from window 5 on,
        // and stays used if the clock is set back to window 3. A start outside its windows uses up
        // none of them.
        const auto open = interval.GetIntervalNumber(time), used = interval.GetIntervalNumber(last_start);
        if (open && (!used || *used < *open)) return &interval;
    }
    return nullptr;
}

void CalendarManager::ActivateAt(const std::string& id, DateTime start, int duration) {
    // The insertion is both the guard against a second activation and the change itself. It must
    // precede `TellOfChange`, whose search then finds this item active and its group taken.
    if (!user_data_.active_items.insert(id).second) return;
    CalendarItemUserDataModel& record = user_data_.GetItemById(id);
    ++record.launch_number;
    record.actual_start_time = start;
    record.event_duration = duration;
    TellOfChange(ActiveItemsChanged);

    for (ITimerController* const timer : TimersOf(id)) timer->Start(duration);
    if (auto* const feature = FeatureOf(id)) feature->OnActivate();
    Validate();
}

void CalendarManager::Deactivate(const std::string& id) {
    if (!IsActive(id)) return;
    // Timers and feature are told while the item still counts as active. Once it is erased below,
    // `TellOfChange` may find the group free and begin another item of it.
    for (ITimerController* const timer : TimersOf(id)) timer->Stop();
    if (auto* const feature = FeatureOf(id)) feature->OnDeactivate();

    user_data_.GetItemById(id).actual_end_time = Now();
    user_data_.active_items.erase(id);
    TellOfChange(ActiveItemsChanged);
    Validate();
}

// The last start is forgotten with the record, so the item may begin again within the same window.
// Its unlocked state stays.
void CalendarManager::ForceResetUserAssociatedData(const std::string& id) {
    if (auto* const feature = FeatureOf(id); feature && IsActive(id)) feature->OnDeactivate();
    user_data_.all_items.erase(id);
    user_data_.active_items.erase(id);
    TellOfChange(ActiveItemsChanged);
}

void CalendarManager::TellOfChange(const engine::Event<>& changed) {
    if (!tick_) return;
    MementoChanged.Raise(*this);
    changed.Raise();
    // An activation comes back here through `ActivateAt`. The nesting ends because each further
    // activation needs an item that is not yet active.
    CheckActivation();
}

// --- what features ask ---

std::vector<std::string> CalendarManager::ActiveEvents() const {
    // Keeps the order of the config and leaves out active ids that the config lacks.
    std::vector<std::string> active = available_items_;
    std::erase_if(active, [this](const std::string& id) { return !IsActive(id); });
    return active;
}

void CalendarManager::FillUserAssociatedData(const std::string& id, CalendarItemRuntimeModel& data) {
    const CalendarItemUserDataModel& record = user_data_.GetItemById(id);
    data = {IsActive(id), record.actual_start_time, record.event_duration, record.actual_end_time,
            record.launch_number};
}

// Looks at the windows alone, not at lock, group or conditions. Of two waits of 3600 and 600
// seconds it gives 600; none when no interval has a time to offer.
std::optional<TimeSpan> CalendarManager::GetTimeToStart(const std::string& id) {
    const DateTime now = Now();
    if (FindUnusedInterval(id, now) || IsActive(id)) return TimeSpan();
    std::optional<TimeSpan> soonest;
    for (const CalendarIntervalController& interval : ItemOf(id).intervals)
        if (const auto wait = interval.GetTimeToNextInterval(now); wait && (!soonest || *wait < *soonest))
            soonest = wait;
    return soonest;
}

ITimerController& CalendarManager::CreateTimeController(std::vector<std::string> events_id) {
    using Timer = game_foundation::timers::TimerControllerNotAutoStop;
    auto timer = std::make_unique<Timer>(ticks_, clock_, Timer::OnExpire::GoOn);
    // Must be searched before the ids are moved away below. If several are active, the first in
    // the caller's order sets the time.
    const auto active = std::ranges::find_if(events_id, [this](const std::string& id) { return IsActive(id); });
    if (active != events_id.end()) timer->Start(TimeLeft(*active));
    timers_.push_back({std::move(events_id), std::move(timer)});
    return *timers_.back().timer_controller;
}

// --- by id ---

auto CalendarManager::ItemOf(const std::string& id) const -> const Item& {
    // Callers need no null check, and its false `may_activate` keeps an unknown id from becoming
    // ready.
    static const Item unknown;
    const auto found = items_.find(id);
    return found == items_.end() ? unknown : found->second;
}

ICalendarItemActivationController* CalendarManager::FeatureOf(const std::string& id) const {
    const auto found = features_.find(id);
    return found == features_.end() ? nullptr : found->second;
}

// The list is a copy, but the timers still belong to `timers_`.
std::vector<ITimerController*> CalendarManager::TimersOf(const std::string& id) const {
    std::vector<ITimerController*> found;
    for (const auto& [ids, timer] : timers_)
        if (std::ranges::count(ids, id) > 0) found.push_back(timer.get());
    return found;
}

void TestCalendarItemActivationController::OnActivate() { ProjectLogger::Log("Start Calendar Event with id " + id_); }
void TestCalendarItemActivationController::OnDeactivate() { ProjectLogger::Log("End Calendar Event with id " + id_); }

} // namespace events::calendar
