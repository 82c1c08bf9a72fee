// The seven-day event: the calendar switches it on, it waits for its own condition, and then its quests count login
// days. No window shows it, and today's start leaves the calendar idle: see docs/daily.md.
#pragma once

#include "game/events/api/calendar.h"
#include "game/events/ingame_events/condition_check.h"
#include "game/events/ingame_events/daily_bonus_data.h"
#include "game/events/ingame_events/quests.h"

namespace events::ingame_events {

// What an event reports of itself. The changes of its quests are reported, too.
struct DailyBonusIngameEventChangedEventTypes {
    static constexpr std::string_view EventActivated = "EventActivated";
    static constexpr std::string_view EventDeactivated = "EventDeactivated";
    static constexpr std::string_view EventCompleted = "EventCompleted";
};

struct DailyBonusIngameEventChangedEventArgs {
    std::string_view event_type;
    ICustomObject data, data2;
};

// One running event. It refers to the config and to the player's data, so nobody may keep it once the facade has
// dropped it.
class DailyBonusIngameEventController : public std::enable_shared_from_this<DailyBonusIngameEventController> {
public:
    // The event begins at once when its condition holds, before anybody can listen to `Changed`.
    DailyBonusIngameEventController(const DailyBonusIngameEventDataModel& data,
                                    DailyBonusIngameEventUserDataModel& user_data,
                                    std::unique_ptr<ConditionCheckController> condition,
                                    std::unique_ptr<IngameEventQuestsController> quests);

    engine::Event<const DailyBonusIngameEventChangedEventArgs&> Changed;
    const DailyBonusIngameEventDataModel& DailyBonusIngameEventData() const { return data_; }
    const IngameEventQuestsController::QuestList& Quests() const { return quests_->Quests(); }
    bool AllQuestsCompleted() const { return quests_->AllQuestsCompleted(); }
    bool AllQuestsRewardsClaimed() const { return quests_->AllQuestsRewardsClaimed(); }
    bool HasUnclaimedRewards() const { return quests_->HasUnclaimedRewards(); }

    // Whether the event has begun; it may be over since.
    bool IsEventActive() const { return user_data_.is_active; }
    bool IsEventCompleted() const { return user_data_.is_completed; }
    bool IsStopped() const { return user_data_.is_stopped; }

    // Stops the event for good, also when it still waits for its condition. Rewards that were won can still be claimed.
    void Deactivate();
    // Marks the event as completed, and takes it out of the facade's list until the next start.
    void Complete();

private:
    void Activate();
    void StopWaiting();

    const DailyBonusIngameEventDataModel& data_;
    DailyBonusIngameEventUserDataModel& user_data_;
    const std::unique_ptr<ConditionCheckController> condition_;
    const std::unique_ptr<IngameEventQuestsController> quests_;
    engine::Subscription quest_changes_, condition_changes_;
};

class DailyBonusIngameEventModuleFacade final : public core::serialize::IMementoController {
public:
    using EventPointer = std::shared_ptr<DailyBonusIngameEventController>;
    DailyBonusIngameEventModuleFacade(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                                      game_foundation::custom_events::ICustomEventsManager& bus,
                                      game_foundation::clock::ITimeProvider& clock,
                                      IngameEventQuestsControllerFactory& quests)
        : evaluator_(evaluator), bus_(bus), clock_(clock), quests_(quests) {}

    // With both the config and the player's data, every saved event gets its controller.
    void InitializeData(DailyBonusIngameEventModuleDataProvider config);
    bool DataIsReady() const { return config_ && has_user_data_; }

    // `data` is the `EventPointer`, and `data2` what the event has told.
    engine::Event<const DailyBonusIngameEventChangedEventArgs&> Changed;
    const std::vector<EventPointer>& Events() const { return events_; }
    // The first event with that id; null when there is none.
    EventPointer TryGetEvent(std::string_view event_id) const;

    // Adds a controller for the event, even when it has one already. Nothing happens for an id that the config lacks.
    void ActivateEvent(const std::string& event_id);
    void DeactivateEvent(std::string_view event_id);
    void CompleteEvent(std::string_view event_id);

    std::string MementoName() const override {
        return game_foundation::saving::SaveUtils::DailyBonusInGameEventSaveKey;
    }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override {}

private:
    void InitializeEvents();
    void ClearEvents();
    void TryCreateEvent(const std::string& event_id);
    void HandleEventChanged(const EventPointer& event, const DailyBonusIngameEventChangedEventArgs& change);

    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    game_foundation::clock::ITimeProvider& clock_;
    IngameEventQuestsControllerFactory& quests_;

    std::optional<DailyBonusIngameEventModuleDataProvider> config_;
    DailyBonusIngameEventModuleUserDataProvider user_data_;
    bool has_user_data_ = false;
    std::vector<EventPointer> events_;
    std::map<const DailyBonusIngameEventController*, engine::Subscription> event_changes_;
};

class DailyBonusIngameEvent7dActivationController final : public calendar::ICalendarItemActivationController {
public:
    explicit DailyBonusIngameEvent7dActivationController(DailyBonusIngameEventModuleFacade& events) : events_(events) {}

    std::string Id() const override { return EventNames::DailyBonusEvent; }
    void OnActivate() override { events_.ActivateEvent(Id()); }
    void OnDeactivate() override { events_.DeactivateEvent(Id()); }

private:
    DailyBonusIngameEventModuleFacade& events_;
};

} // namespace events::ingame_events
