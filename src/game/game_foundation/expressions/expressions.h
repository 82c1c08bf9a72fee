// Conditions and amounts that configs write as text, over the game's dynamic properties:
//
//     evaluator.Evaluate<bool>({"[SessionNumber] > 3 and not [IsPayer]"});
//     evaluator.Evaluate<int>({"{chest_rating} * 2"}, {{"chest_rating", 3}});
//
// What stands between braces is replaced by what the caller hands over. The language is that of
// engine/expressions/expression.h.
#pragma once

#include "library/analytics/expressions/value_text.h"
#include "library/core/serialize/saved_record.h"

namespace game_foundation::expressions {

struct ExpressionsModel {
    std::string expression;

    bool IsEmpty() const { return expression.empty(); }

    static void Keys(auto& key, auto& model) { key("expression", model.expression); }
    void Serialize(core::serialize::IDataRepository& repository) const {
        core::serialize::WriteKeys(*this, repository);
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        return core::serialize::ReadKeys(*this, repository);
    }
};

using ExpressionContextModel = engine::Dictionary;

using analytics::expressions::TextOf;

class IExpressionsEvaluator {
public:
    virtual ~IExpressionsEvaluator() = default;

    // Whatever fails is logged and gives false, 0 or an empty text. So does an empty expression: who takes it for
    // "always" asks `IsEmpty` first. As a `Value` the result keeps its own kind.
    template <class T>
    T Evaluate(const ExpressionsModel& expression, const ExpressionContextModel& context = {}) const;

protected:
    // None when the calculation has failed, which is logged.
    virtual std::optional<engine::Value> Calculate(const std::string& expression,
                                                   const ExpressionContextModel& context) const = 0;

private:
    static void LogWrongType(const std::string& expression, const ExpressionContextModel& context,
                             const std::type_info& wanted);
};

template <class T>
T IExpressionsEvaluator::Evaluate(const ExpressionsModel& expression, const ExpressionContextModel& context) const {
    const auto value = Calculate(expression.expression, context);
    if (!value) return T{};
    std::optional<T> result;
    if constexpr (std::is_same_v<T, engine::Value>) {
        result = *value;
    } else if constexpr (std::is_same_v<T, std::string>) {
        result = TextOf(*value);
    } else if constexpr (engine::NamedEnum<T>) {
        const auto name = core::serialize::ChangeType<std::string>(*value);
        if (name) result = engine::ParseEnum<T>(*name);
    } else if constexpr (std::is_arithmetic_v<T>) {
        result = core::serialize::ChangeType<T>(*value);
    } else {
        result = engine::expressions::Unwrapped<T>(*value);
    }
    if (!result) LogWrongType(expression.expression, context, typeid(T));
    return result.value_or(T{});
}

} // namespace game_foundation::expressions
