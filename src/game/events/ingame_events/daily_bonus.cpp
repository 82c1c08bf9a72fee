/*
 * Turns saved records and their config into running events. `InitializeData` and `Run` may come in
 * either order, and the second of them builds the controllers. A controller waits for its
 * condition, starts its quests and writes its state into the record. It reports through `Changed`,
 * which the facade passes on with the event attached before it asks for a save.
 */
#include "game/events/ingame_events/daily_bonus.h"

#include "game/game_foundation/logger/project_logger.h"

namespace events::ingame_events {

using EventTypes = DailyBonusIngameEventChangedEventTypes;

// --- one event ---

DailyBonusIngameEventController::DailyBonusIngameEventController(const DailyBonusIngameEventDataModel& data,
                                                                 DailyBonusIngameEventUserDataModel& user_data,
                                                                 std::unique_ptr<ConditionCheckController> condition,
                                                                 std::unique_ptr<IngameEventQuestsController> quests)
    : data_(data), user_data_(user_data), condition_(std::move(condition)), quests_(std::move(quests)) {
    quest_changes_ = quests_->Changed.Subscribe(
        [this](const IngameEventChangedEventArgs& change) { Changed.Raise({change.event_type, change.data}); });
    // An event that has begun or was stopped needs its condition no longer, so a reload does not
    // raise `EventActivated` again.
    if (IsEventActive() || IsStopped()) return;
    if (condition_->IsValid().Value()) {
        Activate();
    } else {
        // Listens before `Start`, so that the first trigger cannot change the value unheard.
        condition_changes_ = condition_->IsValid().Changed.Subscribe([this](bool holds) {
            if (holds) Activate();
        });
        condition_->Start();
    }
}

void DailyBonusIngameEventController::StopWaiting() {
    condition_->Stop();
    condition_changes_.End();
}

void DailyBonusIngameEventController::Activate() {
    StopWaiting();
    if (IsEventActive()) return;
    // The quests start before the flag is set and the event is raised, so a listener to
    // `EventActivated` finds them started.
    quests_->Start();
    user_data_.is_active = true;
    Changed.Raise({EventTypes::EventActivated});
}

// `is_active` is left alone. An event stopped while it waits is saved as not active but stopped,
// and the constructor then does not wait again.
void DailyBonusIngameEventController::Deactivate() {
    StopWaiting();
    quests_->Stop();
    user_data_.is_stopped = true;
    Changed.Raise({EventTypes::EventDeactivated});
}

void DailyBonusIngameEventController::Complete() {
    user_data_.is_completed = true;
    // Must stay the last step: during this call the facade drops its own pointer to the event, and
    // only the callers' pointers keep it alive.
    Changed.Raise({EventTypes::EventCompleted});
}

// --- all of them ---

void DailyBonusIngameEventModuleFacade::InitializeData(DailyBonusIngameEventModuleDataProvider config) {
    // The controllers refer into `config_`, so they must go before it is replaced.
    ClearEvents();
    config_ = std::move(config);
    InitializeEvents();
}

void DailyBonusIngameEventModuleFacade::SetMemento(const core::serialize::IDataRepository& memento) {
    // Loading destroys the old records, to which the controllers refer. New controllers come with
    // `Run`.
    ClearEvents();
    user_data_.DeSerialize(memento);
}

void DailyBonusIngameEventModuleFacade::Run() {
    has_user_data_ = true;
    InitializeEvents();
}

void DailyBonusIngameEventModuleFacade::ClearEvents() {
    // The subscriptions end first, while the events they listen to still exist.
    event_changes_.clear();
    events_.clear();
}

void DailyBonusIngameEventModuleFacade::InitializeEvents() {
    if (!DataIsReady()) return;
    ClearEvents();
    // Goes by the saved records, not by the config: an event that was never activated has no
    // record and gets no controller here.
    for (const DailyBonusIngameEventUserDataModel& record : user_data_.events) TryCreateEvent(record.event_id);
}

void DailyBonusIngameEventModuleFacade::TryCreateEvent(const std::string& event_id) {
    const auto* const data = config_ ? config_->GetDailyBonusIngameEventData(event_id) : nullptr;
    if (!data) return;
    // A new record gets the current time, an existing one keeps its own. The record stays even if
    // building the controller fails below.
    auto& record = user_data_.GetOrCreateDailyBonusIngameEventUserData(event_id, clock_.GetNowDateTime());
    try {
        auto quests = quests_.Create(data->quests_data, record.quests_user_data);
        auto condition = std::make_unique<ConditionCheckController>(evaluator_, bus_, data->activate_condition);
        events_.push_back(
            std::make_shared<DailyBonusIngameEventController>(*data, record, std::move(condition), std::move(quests)));
    } catch (const engine::ArgumentError&) {
        // An event with a broken config keeps no other from running.
        return game_foundation::logger::ProjectLogger::LogException(std::current_exception());
    }
    // The raw pointer avoids a cycle: a shared one, captured in the event's own `Changed`, would
    // keep the event alive for good. `shared_from_this` makes an owner just for the call.
    DailyBonusIngameEventController* const event = events_.back().get();
    event_changes_[event] = event->Changed.Subscribe(
        [this, event](const auto& change) { HandleEventChanged(event->shared_from_this(), change); });
}

void DailyBonusIngameEventModuleFacade::HandleEventChanged(const EventPointer& event,
                                                           const DailyBonusIngameEventChangedEventArgs& change) {
    // Shifts the data by one place: a quest's change with data X goes out with the event as `data`
    // and X as `data2`.
    Changed.Raise({change.event_type, ICustomObject(event), change.data});
    if (change.event_type == EventTypes::EventCompleted) {
        // `event` is the handler's own pointer, not a reference into `events_`, so it stays valid
        // while the list drops its element.
        std::erase(events_, event);
        event_changes_.erase(event.get());
    }
    MementoChanged.Raise(*this);
}

auto DailyBonusIngameEventModuleFacade::TryGetEvent(std::string_view event_id) const -> EventPointer {
    for (const EventPointer& event : events_)
        if (event->DailyBonusIngameEventData().event_id == event_id) return event;
    return nullptr;
}

void DailyBonusIngameEventModuleFacade::ActivateEvent(const std::string& event_id) {
    // The count tells whether a record was added: from 0 to 1 asks for a save, while a known event
    // or an id without config leaves it equal. An event that begins in its constructor is not
    // heard by the facade, so this request covers it.
    const std::size_t records = user_data_.events.size();
    TryCreateEvent(event_id);
    // The calendar has saved that it started the event, and will not start it again.
    if (user_data_.events.size() > records) MementoChanged.Raise(*this);
}

void DailyBonusIngameEventModuleFacade::DeactivateEvent(std::string_view event_id) {
    if (const EventPointer event = TryGetEvent(event_id)) event->Deactivate();
}

void DailyBonusIngameEventModuleFacade::CompleteEvent(std::string_view event_id) {
    // The local pointer keeps the event alive while `Complete` makes the facade drop it.
    if (const EventPointer event = TryGetEvent(event_id)) event->Complete();
}

} // namespace events::ingame_events
