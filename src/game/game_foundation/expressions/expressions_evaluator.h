#pragma once

#include <unordered_map>

#include "game/game_foundation/api/dynamic_properties.h"
#include "game/game_foundation/api/expressions.h"
#include "game/game_foundation/expressions/function_provider.h"

namespace game_foundation::expressions {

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

    std::optional<engine::Value> FindValue(std::string_view name) const override;
    const Function* FindFunction(std::string_view name) const override { return functions_.GetFunction(name); }

    const dynamic_properties::IDynamicPropertiesContainer& properties_;
    const FunctionProvider& functions_;
    mutable std::unordered_map<std::string, Expression> parsed_;
};

} // namespace game_foundation::expressions
