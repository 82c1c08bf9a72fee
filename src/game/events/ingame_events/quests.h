// The quests of one event. A quest completes when all of its steps have. Claims are recorded here, and granted by
// whoever offers the reward to the player.
#pragma once

#include "game/events/ingame_events/steps.h"

namespace events::ingame_events {

class IngameEventQuestController {
public:
    using Steps = std::vector<std::unique_ptr<IngameEventQuestStepController>>;
    IngameEventQuestController(const IngameEventQuestDataModel& data, IngameEventQuestUserDataModel& user_data)
        : data_(data), flags_(user_data.flags) {}
    virtual ~IngameEventQuestController() = default;
    void AddStep(std::unique_ptr<IngameEventQuestStepController> step);

    // Also raised for every change of the quest's steps.
    engine::Event<const IngameEventChangedEventArgs&> Changed;
    const Steps& StepControllers() const { return steps_; }
    const IngameEventQuestDataModel& QuestData() const { return data_; }
    // A plain quest has no texts of its own.
    virtual std::string GetCustomStringValue(std::string_view key) const { return ""; }

    bool IsUnlocked() const { return flags_.is_unlocked; }
    bool IsCompleted() const { return flags_.is_completed; }
    bool IsRewardClaimed() const { return flags_.is_reward_claimed; }
    // Whether the reward of the quest or of one of its steps waits to be claimed.
    bool HasUnclaimedRewards() const;

    // Unlocks the quest and its first step, or all steps when they are not sequential.
    void Unlock();
    // A quest without rewards is claimed at once.
    void Complete();
    void ClaimReward();
    // Ends the quest and all its steps for good.
    void HardStop();

protected:
    // What quests of another kind do besides. Each is called before its flag is set.
    virtual void UnlockSpecific() {}
    virtual void CompleteSpecific() {}
    virtual void ClaimRewardSpecific() {}
    virtual void HardStopSpecific() {}

private:
    void HandleStepChanged(const IngameEventChangedEventArgs& change);

    const IngameEventQuestDataModel& data_;
    ProgressFlags& flags_;
    Steps steps_;
    engine::Subscriptions step_changes_;
};

class IngameEventQuestsController {
public:
    using QuestList = std::vector<std::unique_ptr<IngameEventQuestController>>;
    explicit IngameEventQuestsController(const IngameEventQuestsDataModel& data) : data_(data) {}
    void AddQuest(std::unique_ptr<IngameEventQuestController> quest);

    // Also raised for every change of the quests and their steps.
    engine::Event<const IngameEventChangedEventArgs&> Changed;
    const IngameEventQuestsDataModel& QuestsData() const { return data_; }
    const QuestList& Quests() const { return quests_; }
    bool AllQuestsCompleted() const;
    bool AllQuestsRewardsClaimed() const;
    bool HasUnclaimedRewards() const;

    // Unlocks the first quest, or all of them. Once for an event: after a restart its steps go on by themselves.
    void Start();
    // Ends all quests for good.
    void Stop();

private:
    void HandleQuestChanged(const IngameEventChangedEventArgs& change);

    const IngameEventQuestsDataModel& data_;
    QuestList quests_;
    engine::Subscriptions quest_changes_;
};

class IngameEventQuestsControllerFactory {
public:
    explicit IngameEventQuestsControllerFactory(IngameEventQuestStepControllerFactory& steps) : steps_(steps) {}

    // Adds the records that the player's data lacks. Both must outlive the quests. Throws as the steps' factory does.
    std::unique_ptr<IngameEventQuestsController> Create(const IngameEventQuestsDataModel& data,
                                                        IngameEventQuestsUserDataModel& user_data) const;

private:
    IngameEventQuestStepControllerFactory& steps_;
};

} // namespace events::ingame_events
