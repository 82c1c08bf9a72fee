// The quests of an event as a config describes them, and as the player's profile keeps them.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/saved_record.h"

namespace events::ingame_events {

NAMED_ENUM(IngameEventQuestStepType, std::int32_t, Unknown, DailyLogin)

// --- in the config ---

struct IngameEventQuestStepDailyLoginDataModel : core::serialize::SavedRecord<IngameEventQuestStepDailyLoginDataModel> {
    // Counts the player's login days since the first run of the game, not since the event began.
    int day = 0;

    static void Keys(auto& key, auto& model) { key("day", model.day); }
};

struct IngameEventQuestStepCommonDataModel : core::serialize::SavedRecord<IngameEventQuestStepCommonDataModel> {
    std::string step_id;
    IngameEventQuestStepType step_type = IngameEventQuestStepType::Unknown;
    economy::rewards::RewardsModel rewards;
    IngameEventQuestStepDailyLoginDataModel daily_login_data;

    static void Keys(auto& key, auto& model) {
        key("step_id", model.step_id);
        key("step_type", model.step_type);
        key("rewards", model.rewards);
        key.When(model.step_type == IngameEventQuestStepType::DailyLogin, "daily_login_data", model.daily_login_data);
    }
};

struct IngameEventQuestDataModel : core::serialize::SavedRecord<IngameEventQuestDataModel> {
    std::string quest_id;
    economy::rewards::RewardsModel rewards;
    // One step is unlocked after the other; else all at once.
    bool sequential_steps = false;
    std::vector<IngameEventQuestStepCommonDataModel> steps_data;

    static void Keys(auto& key, auto& model) {
        key("quest_id", model.quest_id);
        key("rewards", model.rewards);
        key("sequential_steps", model.sequential_steps);
        key("steps_data", model.steps_data);
    }
};

struct IngameEventQuestsDataModel : core::serialize::SavedRecord<IngameEventQuestsDataModel> {
    bool sequential_quests = false;
    std::vector<IngameEventQuestDataModel> quests_data;

    static void Keys(auto& key, auto& model) {
        key("sequential_quests", model.sequential_quests);
        key("quests", model.quests_data);
    }
};

struct ConditionCheckDataModel : core::serialize::SavedRecord<ConditionCheckDataModel> {
    game_foundation::expressions::ExpressionsModel condition;
    // The events of the bus at which the condition is evaluated again.
    std::vector<game_foundation::custom_events::CustomEventTriggerType> triggers;

    static void Keys(auto& key, auto& model) {
        key("condition", model.condition);
        key("triggers", model.triggers);
    }
};

// --- in the profile; records that the config no longer names stay as they are ---

// The progress of a step or of a quest. No flag ever goes back to false.
struct ProgressFlags {
    bool is_unlocked = false, is_completed = false, is_reward_claimed = false, is_stopped = false;

    static void Keys(auto& key, auto& flags) {
        key("is_unlocked", flags.is_unlocked);
        key("is_completed", flags.is_completed);
        key("is_reward_claimed", flags.is_reward_claimed);
        key("is_stopped", flags.is_stopped);
    }
};

struct IngameEventQuestStepDailyLoginUserDataModel
    : core::serialize::SavedRecord<IngameEventQuestStepDailyLoginUserDataModel> {
    engine::DateTime event_start_date_time;

    static void Keys(auto& key, auto& model) { key("event_start_date_time", model.event_start_date_time); }
};

struct IngameEventQuestStepCommonUserDataModel : core::serialize::SavedRecord<IngameEventQuestStepCommonUserDataModel> {
    std::string step_id;
    IngameEventQuestStepType step_type = IngameEventQuestStepType::Unknown;
    ProgressFlags flags;
    IngameEventQuestStepDailyLoginUserDataModel daily_login_user_data;

    static void Keys(auto& key, auto& model) {
        key("step_id", model.step_id);
        key("step_type", model.step_type);
        ProgressFlags::Keys(key, model.flags);
        key.When(model.step_type == IngameEventQuestStepType::DailyLogin, "daily_login_user_data",
                 model.daily_login_user_data);
    }
};

// The short form of a step, for an event that only keeps whether it is done. The quests here keep the form above.
struct IngameEventQuestStepUserDataModel : core::serialize::SavedRecord<IngameEventQuestStepUserDataModel> {
    std::string step_id;
    bool is_completed = false;

    static void Keys(auto& key, auto& model) {
        key("step_id", model.step_id);
        key("is_completed", model.is_completed);
    }
};

struct IngameEventQuestUserDataModel : core::serialize::SavedRecord<IngameEventQuestUserDataModel> {
    std::string quest_id;
    ProgressFlags flags;
    std::vector<IngameEventQuestStepCommonUserDataModel> steps_user_data;

    // The first step with that id; null when there is none.
    IngameEventQuestStepCommonUserDataModel* GetStepUserData(std::string_view step_id);
    IngameEventQuestStepCommonUserDataModel& GetOrCreateStepUserData(const std::string& step_id,
                                                                     IngameEventQuestStepType step_type);

    static void Keys(auto& key, auto& model) {
        key("quest_id", model.quest_id);
        ProgressFlags::Keys(key, model.flags);
        key("steps_user_data", model.steps_user_data);
    }
};

struct IngameEventQuestsUserDataModel : core::serialize::SavedRecord<IngameEventQuestsUserDataModel> {
    std::vector<IngameEventQuestUserDataModel> quests_user_data;

    // The first quest with that id; null when there is none.
    IngameEventQuestUserDataModel* GetQuestUserData(std::string_view quest_id);
    IngameEventQuestUserDataModel& GetOrCreateQuestUserData(const std::string& quest_id);

    static void Keys(auto& key, auto& model) { key("quests_user_data", model.quests_user_data); }
};

} // namespace events::ingame_events
