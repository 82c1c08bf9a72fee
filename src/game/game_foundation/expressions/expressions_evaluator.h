// For rooms whose conditions call functions of their own. Everybody else asks for the `IExpressionsEvaluator`.
#pragma once

#include <unordered_map>

#include "game/game_foundation/dynamic_properties/dynamic_properties.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/analytics/expressions/functions.h"

namespace game_foundation::expressions {

using engine::expressions::Function;

// A function provider whose warnings go to the game's log.
struct FunctionProvider : analytics::expressions::FunctionProvider {
    // Defined in the source file, where it hands the base class a logger that writes warnings.
    FunctionProvider();
};

// Connects expression texts with the properties and functions they name. It is itself the `Names`
// that a parsed expression asks, but inherits that privately, so callers see just the evaluator.
// Both constructor arguments are kept by reference and must outlive it.
class ExpressionsEvaluator final : public IExpressionsEvaluator, engine::expressions::Names {
public:
    ExpressionsEvaluator(const dynamic_properties::IDynamicPropertiesContainer& properties,
                         const FunctionProvider& functions)
        : properties_(properties), functions_(functions) {}

private:
    using Expression = engine::expressions::Expression;

    std::optional<engine::Value> Calculate(const std::string& expression,
                                           const ExpressionContextModel& context) const override;
    Expression Parsed(const std::string& text) const;

    // Splits the name into property and subgroup. Empty when there is no such property.
    std::optional<engine::Value> FindValue(std::string_view name) const override;
    const Function* FindFunction(std::string_view name) const override { return functions_.GetFunction(name); }

    const dynamic_properties::IDynamicPropertiesContainer& properties_;
    const FunctionProvider& functions_;
    // Parsed expressions by filled text. Mutable because `Calculate` is const, yet it changes this
    // map: one evaluator must not be used by two threads at once.
    mutable std::unordered_map<std::string, Expression> parsed_;
};

} // namespace game_foundation::expressions
