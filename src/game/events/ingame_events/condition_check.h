/*
 * Turns a condition from the config into an observable bool. Events from the bus are filtered by
 * the condition's trigger names, a match leads to `Evaluate`, and the result reaches listeners
 * through `IsValid`.
 */
#pragma once

#include "game/events/ingame_events/quest_data.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace events::ingame_events {

// Evaluates a condition when it is made, and between `Start` and `Stop` at each of the condition's triggers.
class ConditionCheckController {
public:
    ConditionCheckController(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                             game_foundation::custom_events::ICustomEventsManager& bus,
                             const ConditionCheckDataModel& data)
        : evaluator_(evaluator), bus_(bus), data_(data) {
        // Gives `IsValid` a real result before `Start`, so the owner can first read it and then
        // decide whether to wait.
        Evaluate();
    }

    ui_framework::values::IDynamicValueModelReadonly<bool>& IsValid() { return is_valid_; }
    // Does not evaluate by itself: the value stays as it was until the next trigger.
    void Start() {
        triggers_ = bus_.CustomEvent.Subscribe([this](const auto& event, auto&) {
            if (std::ranges::count(data_.triggers, event.event_type) > 0) Evaluate();
        });
    }
    // Dropping the subscription ends it; the last result stays readable.
    void Stop() { triggers_ = {}; }

private:
    void Evaluate() { is_valid_.SetValue(evaluator_.Evaluate<bool>(data_.condition)); }

    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    const ConditionCheckDataModel& data_;
    ui_framework::values::DynamicValueModel<bool> is_valid_;
    engine::Subscription triggers_;
};

} // namespace events::ingame_events
