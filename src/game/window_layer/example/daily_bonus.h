// The window of the guide, to copy from: it offers some coins, and tells the scenario below how many were taken.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::example {

// What it starts with and what it leaves. When other rooms open it, these two stand in the room's api/.
struct DailyBonusScenarioModel {
    int coins = 0;
};
struct DailyBonusScenarioResult {
    int coins_taken = 0;
};

struct DailyBonusViewModel {
    int coins = 0;
    DynamicValueModel<bool> is_collected;
};

class DailyBonusScenario final : public BaseWindowScenario {
public:
    // Services are parameters of the constructor, as everywhere.
    DailyBonusScenario() : BaseWindowScenario(ScenarioType::DailyBonus) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return DailyBonusScenarioResult{}; }
    engine::Routine Collect();

    std::shared_ptr<DailyBonusViewModel> view_model_;
};

class DailyBonusView final : public BaseSpecificUiElementView<DailyBonusViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("offer", &DailyBonusView::offer_);
        type.Field("tick", &DailyBonusView::tick_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    Ref<engine::texts::LocalizedText> offer_;
    Ref<SceneObject> tick_;
};

} // namespace window_layer::example
