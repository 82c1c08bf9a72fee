/*
 * Moves a step through its flags and holds the kind of step that waits for a login day. A change
 * runs the hook of the kind, sets the flag, then raises Changed; a repeated call returns at once.
 * A login step listens to the countdown to the next day from its unlocking on, or from its
 * creation when the player's data has it unlocked, and completes from there.
 */
#include "game/events/ingame_events/steps.h"

#include "game/game_foundation/formatting/time_formatter.h"

namespace events::ingame_events {

using Types = IngameEventCommonEventTypes;

void IngameEventQuestStepController::Unlock() {
    if (IsUnlocked()) return;
    UnlockSpecific();
    flags_.is_unlocked = true;
    Changed.Raise({Types::QuestStepUnlocked});
}

void IngameEventQuestStepController::Complete() {
    if (IsCompleted()) return;
    CompleteSpecific();
    flags_.is_completed = true;
    Changed.Raise({Types::QuestStepCompleted});
    // The quest has reacted to QuestStepCompleted by now, so QuestCompleted can come before this
    // step's QuestStepRewardClaimed.
    if (data_.rewards.rewards.empty()) ClaimReward();
}

void IngameEventQuestStepController::ClaimReward() {
    if (IsRewardClaimed()) return;
    ClaimRewardSpecific();
    flags_.is_reward_claimed = true;
    Changed.Raise({Types::QuestStepRewardClaimed});
}

void IngameEventQuestStepController::HardStop() {
    if (IsStopped()) return;
    HardStopSpecific();
    flags_.is_stopped = true;
    Changed.Raise({Types::QuestStepStopped});
}

// --- login days ---

IngameEventQuestStepDailyLoginController::IngameEventQuestStepDailyLoginController(
    const IngameEventQuestStepCommonDataModel& data, IngameEventQuestStepCommonUserDataModel& user_data,
    daily_login::DailyLoginModuleFacade& login)
    : IngameEventQuestStepController(data, user_data.flags), login_(login) {
    engine::DateTime& event_start = user_data.daily_login_user_data.event_start_date_time;
    // A default value means nothing is stored yet. The first creation writes the last login into
    // the player's data, and later runs keep it.
    if (event_start == engine::DateTime()) event_start = login_.LastLoginDateTime();
    // Unlock returns early for a step unlocked in an earlier run, so its wait has to be started
    // here.
    if (IsUnlocked() && !IsStopped()) WaitForItsDay();
}

void IngameEventQuestStepDailyLoginController::WaitForItsDay() {
    seconds_ = login_.TimeToNextDay().ModelChanged.Subscribe([this] {
        // Later days count too: for day 3, a count of 2 keeps waiting, while 3 or 5 completes.
        if (login_.LoggedInDays() < StepData().daily_login_data.day) return;
        seconds_.End();
        Complete();
    });
}

std::string IngameEventQuestStepDailyLoginController::GetCustomStringValue(std::string_view key) const {
    using Keys = IngameEventCustomStringKeys;
    if (key == Keys::ViewLockedText) return "Complete previous step before!";
    // This counts down to the next day, even when the step's own day is further off.
    if (key == Keys::ViewProgressText)
        return game_foundation::formatting::TimeFormatter::ToCounterTimeString(TimeLeft());
    if (key == Keys::ViewCompletedText) return "Daily login completed!";
    return "";
}

std::unique_ptr<IngameEventQuestStepController> IngameEventQuestStepControllerFactory::Create(
    const IngameEventQuestStepCommonDataModel& data, IngameEventQuestStepCommonUserDataModel& user_data) const {
    if (data.step_type == IngameEventQuestStepType::DailyLogin)
        return std::make_unique<IngameEventQuestStepDailyLoginController>(data, user_data, login_);
    throw engine::ArgumentError("There is no quest step controller with type '" + engine::ToText(data.step_type) + "'");
}

} // namespace events::ingame_events
