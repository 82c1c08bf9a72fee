/*
 * Holds the open contexts, with the top one last, and two queues of popups waiting for it. The
 * contexts are plain pointers and not owned, so each has to be removed before it is destroyed.
 */
#pragma once

#include <deque>

#include "game/app/api/self_acting_scenarios.h"

namespace app::self_acting_scenarios {

class SelfActingScenariosManager final : public ISelfActingScenariosManager {
public:
    void AddOpenContext(Context& context) override;
    void RemoveOpenContext(Context& context) override;
    bool HasOpenContext(const Context& context) const override { return std::ranges::count(contexts_, &context) > 0; }

    void AddScenario(SelfActingScenarioModel model) override;
    // Only queues the popup; the next TryShow takes it before the ordinary ones.
    void AddScenarioHighPriority(SelfActingScenarioModel model) override { urgent_.push_back(std::move(model)); }
    bool HasAnyScenarios() const override { return !ordinary_.empty() || !urgent_.empty(); }
    bool HasScenario(window_layer::ScenarioType type) const override;
    // Urgent popups stay, so HasAnyScenarios may still be true afterwards.
    void RemoveScenarios() override { ordinary_.clear(); }

private:
    void FollowTopContext();
    void TryShow();

    std::vector<Context*> contexts_;
    engine::Subscriptions top_changes_;
    std::deque<SelfActingScenarioModel> ordinary_, urgent_;
};

} // namespace app::self_acting_scenarios
