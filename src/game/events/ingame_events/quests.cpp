/*
 * Drives the quests of an event through unlocking, completion, claiming and stopping. A change
 * starts in a step, whose quest passes it on and then reacts by unlocking the next step,
 * completing or stopping itself; the quests controller does much the same one level up. The state
 * lives in flags inside the player's data, set before the matching event is raised, so handlers
 * already see it. The factory must prepare those records before it builds the controllers.
 */
#include "game/events/ingame_events/quests.h"

#include "game/game_foundation/logger/project_logger.h"

namespace events::ingame_events {

using game_foundation::logger::ProjectLogger;
using Types = IngameEventCommonEventTypes;
using Step = IngameEventQuestStepController;
using Quest = IngameEventQuestController;

// These two are for the steps of a quest, and for the quests of an event.
template <class Part>
static void UnlockAtStart(const std::vector<std::unique_ptr<Part>>& parts, bool is_sequential) {
    // One unlocked part shows that the list was started before, so a restart unlocks nothing more.
    // Of three sequential parts a fresh start unlocks the first; otherwise all three.
    if (std::ranges::any_of(parts, &Part::IsUnlocked)) return;
    for (const auto& part : parts) {
        part->Unlock();
        if (is_sequential) return;
    }
}

template <class Part>
static Part* FirstIncomplete(const std::vector<std::unique_ptr<Part>>& parts) {
    // An empty list also gives null, so it counts as completed.
    const auto found = std::ranges::find_if_not(parts, &Part::IsCompleted);
    return found == parts.end() ? nullptr : found->get();
}

// --- one quest ---

void IngameEventQuestController::AddStep(std::unique_ptr<Step> step) {
    step_changes_ += step->Changed.Subscribe(this, &Quest::HandleStepChanged);
    steps_.push_back(std::move(step));
}

bool IngameEventQuestController::HasUnclaimedRewards() const {
    return (IsCompleted() && !IsRewardClaimed()) || std::ranges::any_of(steps_, &Step::HasUnclaimedReward);
}

void IngameEventQuestController::Unlock() {
    UnlockSpecific();
    flags_.is_unlocked = true;
    Changed.Raise({Types::QuestUnlocked});
    if (steps_.empty())
        ProjectLogger::LogError("Can not unlock quest controller '" + data_.quest_id +
                                "' properly: there is no steps!");
    UnlockAtStart(steps_, data_.sequential_steps);
}

void IngameEventQuestController::Complete() {
    if (IsCompleted()) return;
    CompleteSpecific();
    flags_.is_completed = true;
    Changed.Raise({Types::QuestCompleted});
    // Without this, AllQuestsRewardsClaimed would stay false until someone claimed an empty
    // reward. It comes after QuestCompleted, so for the last quest AllQuestsCompleted is raised
    // before AllQuestsRewardsClaimed.
    if (data_.rewards.rewards.empty()) ClaimReward();
}

void IngameEventQuestController::ClaimReward() {
    if (IsRewardClaimed()) return;
    ClaimRewardSpecific();
    flags_.is_reward_claimed = true;
    Changed.Raise({Types::QuestRewardClaimed});
}

void IngameEventQuestController::HardStop() {
    if (flags_.is_stopped) return;
    HardStopSpecific();
    // Set before the steps are stopped: the last of them makes HandleStepChanged call HardStop
    // again, and that call must return at the check above.
    flags_.is_stopped = true;
    Changed.Raise({Types::QuestStopped});
    for (const auto& step : steps_) step->HardStop();
}

void IngameEventQuestController::HandleStepChanged(const IngameEventChangedEventArgs& change) {
    Changed.Raise(change);
    if (change.event_type == Types::QuestStepCompleted) {
        // With steps 1 to 3 in sequence, completing 1 unlocks 2, and completing 3 finds none left
        // and completes the quest. Unlocking a step that is unlocked already does nothing.
        Step* const next = FirstIncomplete(steps_);
        if (!next)
            Complete();
        else if (data_.sequential_steps)
            next->Unlock();
    } else if (change.event_type == Types::QuestStepStopped && std::ranges::all_of(steps_, &Step::IsStopped)) {
        HardStop();
    }
}

// --- all quests of an event ---

void IngameEventQuestsController::AddQuest(std::unique_ptr<Quest> quest) {
    quest_changes_ += quest->Changed.Subscribe(this, &IngameEventQuestsController::HandleQuestChanged);
    quests_.push_back(std::move(quest));
}

bool IngameEventQuestsController::AllQuestsCompleted() const { return !FirstIncomplete(quests_); }

// Looks at the quests' own rewards only; a step's unclaimed reward shows in HasUnclaimedRewards.
bool IngameEventQuestsController::AllQuestsRewardsClaimed() const {
    return AllQuestsCompleted() && std::ranges::all_of(quests_, &Quest::IsRewardClaimed);
}

bool IngameEventQuestsController::HasUnclaimedRewards() const {
    return std::ranges::any_of(quests_, &Quest::HasUnclaimedRewards);
}

void IngameEventQuestsController::Start() {
    if (quests_.empty()) ProjectLogger::LogError("Can not start quests controller: there is no quests!");
    UnlockAtStart(quests_, data_.sequential_quests);
}

void IngameEventQuestsController::Stop() {
    if (quests_.empty()) ProjectLogger::LogError("Can not stop quests controller: there is no quests!");
    for (const auto& quest : quests_) quest->HardStop();
}

void IngameEventQuestsController::HandleQuestChanged(const IngameEventChangedEventArgs& change) {
    // Passed on first, so listeners hear QuestCompleted before the QuestUnlocked or
    // AllQuestsCompleted that it leads to.
    Changed.Raise(change);
    if (change.event_type == Types::QuestCompleted) {
        Quest* const next = FirstIncomplete(quests_);
        if (!next)
            Changed.Raise({Types::AllQuestsCompleted});
        else if (data_.sequential_quests)
            next->Unlock();
    } else if (change.event_type == Types::QuestRewardClaimed && AllQuestsRewardsClaimed()) {
        Changed.Raise({Types::AllQuestsRewardsClaimed});
    }
}

std::unique_ptr<IngameEventQuestsController> IngameEventQuestsControllerFactory::Create(
    const IngameEventQuestsDataModel& data, IngameEventQuestsUserDataModel& user_data) const {
    // A list that grows moves its records, so all are there before a controller refers to one.
    for (const auto& quest_data : data.quests_data) {
        auto& record = user_data.GetOrCreateQuestUserData(quest_data.quest_id);
        for (const auto& step : quest_data.steps_data) record.GetOrCreateStepUserData(step.step_id, step.step_type);
    }

    // The controllers keep references into both arguments, so the lists in them must not grow or
    // shrink while the controllers live.
    auto quests = std::make_unique<IngameEventQuestsController>(data);
    for (const auto& quest_data : data.quests_data) {
        // Not null, since the loop above has added the record.
        auto& record = *user_data.GetQuestUserData(quest_data.quest_id);
        auto quest = std::make_unique<Quest>(quest_data, record);
        for (const auto& step : quest_data.steps_data)
            quest->AddStep(steps_.Create(step, *record.GetStepUserData(step.step_id)));
        quests->AddQuest(std::move(quest));
    }
    return quests;
}

} // namespace events::ingame_events
