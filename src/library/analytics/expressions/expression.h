// Conditions and parameters of analytics events: the language of engine/expressions/expression.h, with the terms of
// terms.h.
//
//     const auto parsed = parser.Parse("{level_number} > 3 and [IsPayer.any]");
//     if (parsed.IsSuccess()) is_met = ExpressionValidator(logger).Validate(**parsed.Result);
#pragma once

#include "library/analytics/dynamic_properties/property_provider.h"
#include "library/analytics/expressions/functions.h"
#include "library/analytics/expressions/value_obtainer.h"

namespace analytics::expressions {

class Expression {
public:
    // What to read for each name in the text.
    using Obtainers = std::vector<std::pair<std::string, ValueObtainer>>;
    // Throws nothing for a text with a syntax error; its evaluations fail instead.
    Expression(std::string rewritten_text, Obtainers obtainers, const FunctionProvider& functions);
    Expression(const Expression&) = delete;

    // Reads the values of all terms first, also of those that the result does not depend on. Throws nothing.
    OperationResult<engine::Value> Evaluate() const;
    // Raised when one of the expression's properties has changed.
    engine::Event<> OnChanged;

private:
    const std::string text_;
    const OperationResult<engine::expressions::Expression> compiled_;
    const Obtainers obtainers_;
    const FunctionProvider& functions_;
    engine::Subscriptions subscriptions_;
};

// The providers must outlive the expressions that are parsed.
class ExpressionParser {
public:
    ExpressionParser(ExpressionsType type, const dynamic_properties::DynamicPropertyProvider& properties,
                     const FunctionProvider& functions)
        : type_(type), properties_(properties), functions_(functions) {}

    OperationResult<std::shared_ptr<Expression>> Parse(const std::string& text) const;

private:
    OperationResult<Expression::Obtainers> GetObtainers(const std::vector<PropertyGroupInfo>& terms) const;

    ExpressionsType type_;
    const dynamic_properties::DynamicPropertyProvider& properties_;
    const FunctionProvider& functions_;
};

class ExpressionValidator {
public:
    // `tag` stands in the log lines, and should name the event whose conditions are checked.
    explicit ExpressionValidator(std::shared_ptr<core::logging::ILogging> logger = nullptr, std::string tag = "")
        : logger_(std::move(logger)), tag_(std::move(tag)) {}

    // Whether the expression evaluates to the boolean true. A failed evaluation is logged as an error.
    bool Validate(const Expression& condition) const;

private:
    std::shared_ptr<core::logging::ILogging> logger_;
    std::string tag_;
};

} // namespace analytics::expressions
