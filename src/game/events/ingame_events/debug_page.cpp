/*
 * Shows the events of login days and lets a tester drive them by hand, going from event to quest
 * to step. At each level the state decides which buttons appear, so a claim is offered only for
 * something completed and not yet claimed. Claims from this page mark the reward as claimed, pay
 * it through `Grant` and then clear the deferred rewards.
 */
#include "game/events/ingame_events/debug_page.h"

#include "game/debug_menu/api/gui_layout_helper.h"
#include "game/economy/api/reward_names.h"

namespace events::ingame_events {

void DailyBonusIngameEventDebugMenu::Draw() {
    // A copy of the list, as "Complete event" removes the event from it.
    const auto shown = events_.Events();
    if (shown.empty()) gui::DrawLabelField("No active events");
    for (const auto& event : shown) {
        DrawEvent(*event);
        gui::Space(200);
    }
}

void DailyBonusIngameEventDebugMenu::DrawEvent(DailyBonusIngameEventController& event) {
    gui::DrawLabelField("Event id: " + event.DailyBonusIngameEventData().event_id);
    // Comes before the check for stopped events: one that was stopped while it waited never became
    // active, so it is shown as not active and offers no buttons.
    if (!event.IsEventActive()) return gui::DrawLabelField("Event is not active!");
    if (event.IsStopped()) return DrawStoppedEvent(event);

    // The rest of this draw still shows the running event; the view of a stopped one comes with
    // the next draw.
    if (gui::DrawFlexibleButton("Hard stop event")) event.Deactivate();
    // `Complete` takes an event out of the list, but its record stays, so the next start brings it
    // back and it is shown here as completed.
    if (event.IsEventCompleted()) {
        gui::DrawLabelField("Event is completed!");
    } else if (event.AllQuestsRewardsClaimed()) {
        gui::DrawLabelField("All quests completed and rewards claimed!");
        if (gui::DrawFlexibleButton("Complete event")) event.Complete();
    } else {
        for (const auto& quest : event.Quests()) {
            DrawQuest(*quest);
            gui::Space(100);
        }
    }
}

void DailyBonusIngameEventDebugMenu::DrawStoppedEvent(DailyBonusIngameEventController& event) {
    gui::DrawLabelField("Event is stopped!");
    // Completing is offered only when nothing is left to claim, as the event then leaves the list
    // and this page no longer reaches its rewards.
    if (event.HasUnclaimedRewards()) {
        if (gui::DrawFlexibleButton("Claim all remaining rewards")) ClaimAllRemainingRewards(event);
    } else {
        gui::DrawLabelField("All available rewards claimed!");
        if (gui::DrawFlexibleButton("Complete event")) event.Complete();
    }
}

void DailyBonusIngameEventDebugMenu::DrawQuest(IngameEventQuestController& quest) {
    gui::DrawLabelField("Quest id: " + quest.QuestData().quest_id);
    if (!quest.IsUnlocked()) return gui::DrawLabelField("Quest is locked!");
    if (quest.IsCompleted()) {
        gui::DrawLabelField("Quest is completed!");
        if (quest.IsRewardClaimed()) {
            gui::DrawLabelField("Quest reward is claimed!");
        } else if (gui::DrawFlexibleButton("Claim quest reward")) {
            quest.ClaimReward();
            Grant(quest.QuestData().rewards);
            deferred_.ClearAll();
        }
    }
    // Steps are drawn for a completed quest, too, since they have rewards of their own to claim.
    for (const auto& step : quest.StepControllers()) {
        DrawStep(*step);
        gui::Space(50);
    }
}

void DailyBonusIngameEventDebugMenu::DrawStep(IngameEventQuestStepController& step) {
    using Keys = IngameEventCustomStringKeys;
    gui::DrawLabelField("Step id: " + step.StepData().step_id);
    if (!step.IsUnlocked())
        return gui::DrawLabelField("Step is locked: " + step.GetCustomStringValue(Keys::ViewLockedText));
    if (!step.IsCompleted()) {
        gui::DrawLabelField("Step progress: " + step.GetCustomStringValue(Keys::ViewProgressText));
        if (gui::DrawFlexibleButton("Force complete step")) step.Complete();
        // An open step ends here, so the claim below is reached only by a completed one.
        return;
    }
    gui::DrawLabelField("Step is completed: " + step.GetCustomStringValue(Keys::ViewCompletedText));
    if (step.IsRewardClaimed()) {
        gui::DrawLabelField("Step reward is claimed!");
    } else if (gui::DrawFlexibleButton("Claim step reward")) {
        step.ClaimReward();
        Grant(step.StepData().rewards);
        deferred_.ClearAll();
    }
}

// Step rewards do not depend on their quest: if two of three steps have an unclaimed reward and
// the quest is not completed, both are paid and the quest's own reward is skipped.
void DailyBonusIngameEventDebugMenu::ClaimAllRemainingRewards(DailyBonusIngameEventController& event) {
    for (const auto& quest : event.Quests()) {
        for (const auto& step : quest->StepControllers()) {
            if (!step->HasUnclaimedReward()) continue;
            Grant(step->StepData().rewards);
            step->ClaimReward();
        }
        if (!quest->IsCompleted() || quest->IsRewardClaimed()) continue;
        Grant(quest->QuestData().rewards);
        quest->ClaimReward();
    }
    // Once is enough, after the last grant of the loop.
    deferred_.ClearAll();
}

// Marks the reward as coming from the cheat menu, so it can be told apart from one won in play.
void DailyBonusIngameEventDebugMenu::Grant(const economy::rewards::RewardsModel& rewards) {
    rewards_.ProcessReward(rewards, {economy::rewards::RewardModificationReason::CheatMenu,
                                     economy::rewards::RewardsMetaConst::CheatMenuDescription});
}

} // namespace events::ingame_events
