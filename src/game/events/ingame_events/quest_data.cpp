/*
 * Looks up the player's saved records of quests and steps by id, and adds those that are missing.
 * A search runs through the list from its start, and a new record goes to the end with its
 * progress flags false.
 */
#include "game/events/ingame_events/quest_data.h"

namespace events::ingame_events {

IngameEventQuestStepCommonUserDataModel* IngameEventQuestUserDataModel::GetStepUserData(std::string_view step_id) {
    const auto found = std::ranges::find(steps_user_data, step_id, &IngameEventQuestStepCommonUserDataModel::step_id);
    return found == steps_user_data.end() ? nullptr : &*found;
}

// The type counts only for a new record; one found by id keeps the type it was saved with.
IngameEventQuestStepCommonUserDataModel& IngameEventQuestUserDataModel::GetOrCreateStepUserData(
    const std::string& step_id, IngameEventQuestStepType step_type) {
    if (auto* const step = GetStepUserData(step_id)) return *step;
    // Growing the list may move its records, which makes earlier pointers and references to them
    // invalid.
    steps_user_data.push_back({.step_id = step_id, .step_type = step_type});
    return steps_user_data.back();
}

IngameEventQuestUserDataModel* IngameEventQuestsUserDataModel::GetQuestUserData(std::string_view quest_id) {
    const auto found = std::ranges::find(quests_user_data, quest_id, &IngameEventQuestUserDataModel::quest_id);
    return found == quests_user_data.end() ? nullptr : &*found;
}

IngameEventQuestUserDataModel& IngameEventQuestsUserDataModel::GetOrCreateQuestUserData(const std::string& quest_id) {
    if (auto* const quest = GetQuestUserData(quest_id)) return *quest;
    quests_user_data.push_back({.quest_id = quest_id});
    return quests_user_data.back();
}

} // namespace events::ingame_events
