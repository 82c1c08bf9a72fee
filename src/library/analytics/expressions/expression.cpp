/*
 * Parses the text of a condition or parameter into an expression, and evaluates it on demand. The
 * parser rewrites the terms, finds the property behind each and gives both to the expression,
 * which compiles the text once and subscribes to its properties. An evaluation reads all terms
 * afresh, then lets the engine calculate with these values. Failures travel up as results, each
 * level adding its own line in front.
 */
#include "library/analytics/expressions/expression.h"

#include <set>

namespace analytics::expressions {
namespace {

using dynamic_properties::IDynamicProperty;
using engine::Value;

// The evaluator nests an exception in others, which name the places in the text.
std::string InnermostMessage(const std::exception_ptr& exception) {
    try {
        std::rethrow_exception(exception);
    } catch (const std::nested_exception& outer) {
        // Going down ends at an exception that nests nothing; that one is described below. One
        // that is not nested at all lands in the empty handler and is described as it is.
        if (outer.nested_ptr()) return InnermostMessage(outer.nested_ptr());
    } catch (...) {
    }
    return engine::Describe(exception);
}

// Keeps a syntax error as a result, so that the constructor can store it and each evaluation can
// report it.
OperationResult<engine::expressions::Expression> Compile(const std::string& text) {
    try {
        return engine::expressions::Expression(text);
    } catch (const engine::Error& error) {
        return Failure(error.what());
    }
}

// The values of all terms, as obtained for one evaluation.
struct ObtainedNames final : engine::expressions::Names {
    explicit ObtainedNames(const FunctionProvider& functions) : functions(functions) {}

    std::optional<Value> FindValue(std::string_view name) const override {
        for (const auto& [known, value] : values)
            if (known == name) return value;
        return std::nullopt;
    }
    const Function* FindFunction(std::string_view name) const override { return functions.GetFunction(name); }

    const FunctionProvider& functions;
    // The names are views of the strings in `obtainers_`, so this object must not outlive the
    // expression.
    std::vector<std::pair<std::string_view, Value>> values;
};

} // namespace

// `text_` is declared before `compiled_` and is therefore ready when `Compile` reads it. The
// parameter itself has been moved from by then.
Expression::Expression(std::string rewritten_text, Obtainers obtainers, const FunctionProvider& functions)
    : text_(std::move(rewritten_text)),
      compiled_(Compile(text_)),
      obtainers_(std::move(obtainers)),
      functions_(functions) {
    // Several terms may read one property. `[Level.min] < 2 or [Level.max] > 8` has two obtainers
    // but makes one subscription, so one change raises `OnChanged` once.
    std::set<IDynamicProperty*> watched;
    for (const auto& [name, obtainer] : obtainers_)
        if (watched.insert(obtainer.property).second)
            subscriptions_ += obtainer.property->Changed.Subscribe([this] { OnChanged.Raise(); });
}

OperationResult<Value> Expression::Evaluate() const {
    const auto failure = [&](const std::string& what, const std::string& reason) {
        return Failure(what + ". Evaluation failed: '" + text_ + "'.", reason);
    };
    ObtainedNames names(functions_);
    for (const auto& [name, obtainer] : obtainers_) {
        auto value = obtainer.ObtainValue();
        // The first term without a value ends the evaluation, even if the result would not depend
        // on it.
        if (!value.IsSuccess())
            return failure("Couldn't set parameters",
                           Failure("Value obtainer failed to obtain. Key: " + name, value.Message).message);
        names.values.emplace_back(name, *std::move(value.Result));
    }

    constexpr const char* thrown = "Evaluator threw an exception";
    // Checked after the terms, so when both a value is missing and the syntax is wrong, the
    // missing value is reported.
    if (!compiled_.IsSuccess()) return failure(thrown, compiled_.Message);
    try {
        return compiled_.Result->Calculate(names);
    } catch (...) {
        return failure(thrown, InnermostMessage(std::current_exception()));
    }
}

OperationResult<std::shared_ptr<Expression>> ExpressionParser::Parse(const std::string& text) const {
    const auto failure = [&](const std::string& reason) { return Failure("Couldn't parse '" + text + "'", reason); };
    auto info = RewriteTerms(text, type_);
    if (!info.IsSuccess())
        return failure(Failure("Couldn't get expression info for '" + text + "'", info.Message).message);
    auto obtainers = GetObtainers(info.Result->PropertyGroupInfos);
    if (!obtainers.IsSuccess()) return failure(obtainers.Message);
    return std::make_shared<Expression>(std::move(info.Result->ModifiedExpression), *std::move(obtainers.Result),
                                        functions_);
}

OperationResult<Expression::Obtainers> ExpressionParser::GetObtainers(
    const std::vector<PropertyGroupInfo>& terms) const {
    // A pass of its own over all terms, so that an unknown property is reported ahead of the other
    // failures below. It also ensures that no obtainer is built with a null `property`.
    for (const PropertyGroupInfo& term : terms)
        if (!properties_.GetProperty(term.PropertyName))
            return Failure("Couldn't obtain dynamic property from property group info with property name " +
                           term.PropertyName);

    Expression::Obtainers obtainers;
    for (const PropertyGroupInfo& term : terms) {
        const std::string name = term.ToString();
        const auto failure = [&](const char* reason) {
            return Failure("Couldn't get expression parameter. Name: " + name, reason);
        };
        const ValueObtainer obtainer{properties_.GetProperty(term.PropertyName),
                                     properties_.GetProperty(AnalyticsContextPropertyName), term.SubgroupInfos};
        // Demanded for every term, even one that takes nothing from the context. A text without
        // terms does not need it.
        if (!obtainer.context_property) return failure("Couldn't get obtainer. Context property was not found.");

        // Terms differ in their text but may share a name. `{level}` and
        // `[AnalyticsContext.level]` read the same thing and share one entry. `[Shop.{id}]` and
        // `[Shop.context_id]` both become `Shop.context_id` but read different subgroups, so the
        // evaluator could not tell them apart and parsing fails.
        const auto namesake = std::ranges::find(obtainers, name, &Expression::Obtainers::value_type::first);
        if (namesake == obtainers.end())
            obtainers.emplace_back(name, obtainer);
        else if (namesake->second != obtainer)
            return failure("Two different terms come to this name.");
    }
    return obtainers;
}

bool ExpressionValidator::Validate(const Expression& condition) const {
    const auto value = condition.Evaluate();
    // A failed evaluation counts as a condition that is not met, so the caller needs no error
    // handling.
    if (value.IsSuccess()) return *value.Result == Value(true);
    core::logging::IsError(logger_.get(), this, tag_).Log("Expression validation failed: " + value.Message);
    return false;
}

} // namespace analytics::expressions
