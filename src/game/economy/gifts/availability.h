#pragma once

#include "game/game_foundation/expressions/expressions.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace economy::gifts {

// Whether the condition of a gift has ever held for this player. The answer is there as soon as both the condition
// and the player's data have come, in whichever order, and is read anew with every new profile.
class Availability {
public:
    explicit Availability(game_foundation::expressions::IExpressionsEvaluator& evaluator) : evaluator_(evaluator) {}

    void Initialize(game_foundation::expressions::ExpressionsModel condition) {
        condition_ = std::move(condition);
        StartWhenComplete();
    }
    void Run() {
        is_running_ = true;
        StartWhenComplete();
    }
    void Stop() { is_running_ = false; }
    bool IsStarted() const { return is_running_ && condition_; }

    ui_framework::values::IDynamicValueModelReadonly<bool>& Token() { return token_; }
    bool IsAvailable() const { return token_.Value(); }
    // Asks the condition. True when the gift became available with this call.
    bool Validate() {
        if (IsAvailable() || !condition_ || !evaluator_.Evaluate<bool>(*condition_)) return false;
        has_held_ = true;
        token_.SetValue(true);
        return true;
    }

    // `Forget` and `Read` do not change the token: that follows at the next `Run` or `Initialize`.
    void Forget() { has_held_ = false; }
    void Read(const core::serialize::IDataRepository& memento) {
        has_held_ = memento.Get("is_feature_available", false);
    }
    void Write(core::serialize::IDataRepository& memento) const { memento.Put("is_feature_available", has_held_); }

private:
    void StartWhenComplete() {
        if (IsStarted()) token_.SetValue(has_held_);
    }

    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    std::optional<game_foundation::expressions::ExpressionsModel> condition_;
    bool is_running_ = false;
    bool has_held_ = false;
    ui_framework::values::DynamicValueModel<bool> token_;
};

} // namespace economy::gifts
