// The debug menu's page about the seven-day event. Nothing else shows the event's quests or grants their rewards.
#pragma once

#include "game/debug_menu/api/debug_menu.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/events/ingame_events/daily_bonus.h"

namespace events::ingame_events {

// Brings together the event's facade and the two economy services, since a quest or step
// controller only records a claim and leaves the granting to its caller.
class DailyBonusIngameEventDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    DailyBonusIngameEventDebugMenu(debug_menu::IDebugMenuHolder& holder, DailyBonusIngameEventModuleFacade& events,
                                   economy::rewards::IRewardsManager& rewards,
                                   economy::rewards::IRewardDeferredStorage& deferred)
        : BaseDebugMenu(holder, "Daily bonus event"), events_(events), rewards_(rewards), deferred_(deferred) {}

    void Draw() override;
    void ClaimAllRemainingRewards(DailyBonusIngameEventController& event);

private:
    void DrawEvent(DailyBonusIngameEventController& event);
    void DrawStoppedEvent(DailyBonusIngameEventController& event);
    void DrawQuest(IngameEventQuestController& quest);
    void DrawStep(IngameEventQuestStepController& step);
    // Needed beside ClaimReward of a quest or step, which sets a flag and raises an event but
    // hands out nothing.
    void Grant(const economy::rewards::RewardsModel& rewards);

    // These three are references, not owned, so what they refer to must outlive the page.
    DailyBonusIngameEventModuleFacade& events_;
    economy::rewards::IRewardsManager& rewards_;
    economy::rewards::IRewardDeferredStorage& deferred_;
};

} // namespace events::ingame_events
