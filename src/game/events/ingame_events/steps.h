// The steps of a quest. Each completes by the rule of its kind, and writes its flags straight into the player's data.
#pragma once

#include "game/events/daily_login/daily_login.h"
#include "game/events/ingame_events/quest_data.h"
#include "library/ui_framework/custom_objects/custom_object.h"

namespace events::ingame_events {

using ui_framework::custom_objects::ICustomObject;

// What has changed. It travels up from the step to its quest, to all the quests, and to their event.
struct IngameEventCommonEventTypes {
    using Type = std::string_view;
    static constexpr Type QuestStepUnlocked = "QuestStepUnlocked";
    static constexpr Type QuestStepCompleted = "QuestStepCompleted";
    static constexpr Type QuestStepRewardClaimed = "QuestStepRewardClaimed";
    static constexpr Type QuestStepStopped = "QuestStepStopped";
    static constexpr Type QuestUnlocked = "QuestUnlocked";
    static constexpr Type QuestCompleted = "QuestCompleted";
    static constexpr Type QuestRewardClaimed = "QuestRewardClaimed";
    static constexpr Type QuestStopped = "QuestStopped";
    static constexpr Type AllQuestsCompleted = "AllQuestsCompleted";
    static constexpr Type AllQuestsRewardsClaimed = "AllQuestsRewardsClaimed";
    // For kinds of step that count something, which this game has none of.
    static constexpr Type QuestStepProgressChanged = "QuestStepProgressChanged";
    static constexpr Type QuestProgressChanged = "QuestProgressChanged";
};

struct IngameEventChangedEventArgs {
    std::string_view event_type;
    ICustomObject data;
};

// The texts that a view may ask of a step or a quest.
struct IngameEventCustomStringKeys {
    static constexpr std::string_view ViewTitle = "ViewTitle";
    static constexpr std::string_view ViewLockedText = "ViewLockedText";
    static constexpr std::string_view ViewProgressText = "ViewProgressText";
    static constexpr std::string_view ViewCompletedText = "ViewCompletedText";
};

class IngameEventQuestStepController {
public:
    virtual ~IngameEventQuestStepController() = default;

    // Raised when the step's flags hold the change already.
    engine::Event<const IngameEventChangedEventArgs&> Changed;
    const IngameEventQuestStepCommonDataModel& StepData() const { return data_; }
    virtual engine::TimeSpan TimeLeft() const { return engine::TimeSpan(std::numeric_limits<std::int64_t>::min()); }
    virtual bool IsActive() const { return false; }
    virtual std::string GetCustomStringValue(std::string_view key) const { return ""; }

    bool IsUnlocked() const { return flags_.is_unlocked; }
    bool IsCompleted() const { return flags_.is_completed; }
    bool IsRewardClaimed() const { return flags_.is_reward_claimed; }
    bool IsStopped() const { return flags_.is_stopped; }
    bool HasUnclaimedReward() const { return IsCompleted() && !IsRewardClaimed(); }

    // Each takes effect once, and does not look at the other flags.
    void Unlock();
    // A step without rewards is claimed at once.
    void Complete();
    // Only records it: the caller grants the rewards.
    void ClaimReward();
    void HardStop();

protected:
    IngameEventQuestStepController(const IngameEventQuestStepCommonDataModel& data, ProgressFlags& flags)
        : data_(data), flags_(flags) {}

    // What a kind of step does besides. Each is called before its flag is set.
    virtual void UnlockSpecific() {}
    virtual void CompleteSpecific() {}
    virtual void ClaimRewardSpecific() {}
    virtual void HardStopSpecific() {}

private:
    const IngameEventQuestStepCommonDataModel& data_;
    ProgressFlags& flags_;
};

// Completes on the player's login day of its number, at the first second after it was unlocked.
class IngameEventQuestStepDailyLoginController final : public IngameEventQuestStepController {
public:
    IngameEventQuestStepDailyLoginController(const IngameEventQuestStepCommonDataModel& data,
                                             IngameEventQuestStepCommonUserDataModel& user_data,
                                             daily_login::DailyLoginModuleFacade& login);

    engine::TimeSpan TimeLeft() const override { return login_.TimeToNextDay().Value(); }
    // Whether today is the login day on which the step completes.
    bool IsActive() const override { return login_.LoggedInDays() == StepData().daily_login_data.day; }
    std::string GetCustomStringValue(std::string_view key) const override;

private:
    void UnlockSpecific() override { WaitForItsDay(); }
    void HardStopSpecific() override { seconds_ = {}; }
    void WaitForItsDay();

    daily_login::DailyLoginModuleFacade& login_;
    engine::Subscription seconds_;
};

class IngameEventQuestStepControllerFactory {
public:
    explicit IngameEventQuestStepControllerFactory(daily_login::DailyLoginModuleFacade& login) : login_(login) {}

    // Both records must outlive the step. Throws `ArgumentError` for an unknown kind.
    std::unique_ptr<IngameEventQuestStepController> Create(const IngameEventQuestStepCommonDataModel& data,
                                                           IngameEventQuestStepCommonUserDataModel& user_data) const;

private:
    daily_login::DailyLoginModuleFacade& login_;
};

} // namespace events::ingame_events
