// Finds what an expression asks about, and turns each such term into a name that the evaluator understands:
//
//     [BoostersCount.Hint]        stays: a property, for one subgroup
//     [IsWindowOpened.{window}]   becomes [IsWindowOpened.context_window]: the context gives the subgroup
//     {level_number}              becomes [AnalyticsContext.level_number]: a value of the context
//
// Terms inside quoted strings are rewritten too.
#pragma once

#include <vector>

#include "engine/base/enumeration.h"
#include "library/analytics/expressions/operation_result.h"

namespace analytics::expressions {

// With `CustomFunctionsOnly` there are no terms: values are reached through functions.
NAMED_ENUM(ExpressionsType, std::int32_t, All, CustomFunctionsOnly)

inline constexpr const char* AnalyticsContextPropertyName = "AnalyticsContext";

struct SubgroupInfo {
    explicit SubgroupInfo(std::string_view written);
    // The subgroup as it stands in the name for the evaluator.
    std::string ReplacingSubgroup() const { return IsSubgroupContext ? "context_" + Subgroup : Subgroup; }
    bool operator==(const SubgroupInfo&) const = default;

    // Whether the subgroup was written in braces. `Subgroup` is a key of the context then.
    bool IsSubgroupContext;
    std::string Subgroup;
};

struct PropertyGroupInfo {
    // The name for the evaluator.
    std::string ToString() const;
    std::string ReplacableTerm() const { return "[" + ToString() + "]"; }

    std::string PropertyName;
    std::vector<SubgroupInfo> SubgroupInfos;
    // The term as it stands in the expression.
    std::string Term;
};

struct ExpressionInfo {
    std::string ModifiedExpression;
    // Each term of the expression once: first those of properties, then those of the context.
    std::vector<PropertyGroupInfo> PropertyGroupInfos;
};

OperationResult<ExpressionInfo> RewriteTerms(std::string text, ExpressionsType type);

} // namespace analytics::expressions
