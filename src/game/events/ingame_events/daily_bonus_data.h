// The events of login days, as their config describes them and as the player's profile keeps them.
#pragma once

#include <list>

#include "game/events/ingame_events/quest_data.h"

namespace events::ingame_events {

struct EventNames {
    // The seven-day event. Its item in the calendar has the same id.
    static constexpr const char* DailyBonusEvent = "daily_bonus_event_7d";
};

struct DailyBonusIngameEventDataModel : core::serialize::SavedRecord<DailyBonusIngameEventDataModel> {
    std::string event_id;
    ConditionCheckDataModel activate_condition;
    IngameEventQuestsDataModel quests_data;

    static void Keys(auto& key, auto& model) {
        key("event_id", model.event_id);
        key("activate_condition", model.activate_condition);
        key("quests_data", model.quests_data);
    }
};

// The config "daily_bonus_ingame_event_config".
struct DailyBonusIngameEventModuleDataProvider : core::serialize::SavedRecord<DailyBonusIngameEventModuleDataProvider> {
    std::vector<DailyBonusIngameEventDataModel> events;

    // The first event with that id; null when there is none.
    const DailyBonusIngameEventDataModel* GetDailyBonusIngameEventData(std::string_view id) const;
    static void Keys(auto& key, auto& model) { key("events", model.events); }
};

struct DailyBonusIngameEventUserDataModel : core::serialize::SavedRecord<DailyBonusIngameEventUserDataModel> {
    // When the record was made, by the player's wall clock.
    engine::DateTime event_start_time;
    std::string event_id;
    // Whether the quests were started. It stays true when the event is stopped or completed.
    bool is_active = false;
    bool is_stopped = false, is_completed = false;
    IngameEventQuestsUserDataModel quests_user_data;

    static void Keys(auto& key, auto& model) {
        key("event_start_time", model.event_start_time);
        key("event_id", model.event_id);
        key("is_active", model.is_active);
        key("is_stopped", model.is_stopped);
        key("is_completed", model.is_completed);
        key("quests_user_data", model.quests_user_data);
    }
};

struct DailyBonusIngameEventModuleUserDataProvider {
    // A record stays in its place while others come and go: controllers refer to it.
    std::list<DailyBonusIngameEventUserDataModel> events;

    // The first record with that id; null when there is none.
    DailyBonusIngameEventUserDataModel* GetDailyBonusIngameEventUserData(std::string_view id);
    DailyBonusIngameEventUserDataModel& GetOrCreateDailyBonusIngameEventUserData(const std::string& id,
                                                                                 engine::DateTime start_time);
    // May be called only for an event that has no controller.
    void RemoveDailyBonusIngameEventUserData(std::string_view id);

    void Serialize(core::serialize::IDataRepository& repository) const { repository.Put("events", events); }
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

} // namespace events::ingame_events
