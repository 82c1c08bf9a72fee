/*
 * Reads the current value of one term in two stages. First the subgroups written in braces are
 * looked up in the context, then the property is asked with the finished list. Both stages use
 * `Read`, which turns a missing value, a null and an exception into a failure with a description.
 */
#include "library/analytics/expressions/value_obtainer.h"

#include <fmt/format.h>

#include "library/analytics/expressions/value_text.h"

namespace analytics::expressions {
namespace {

using dynamic_properties::IDynamicProperty;
using dynamic_properties::Subgroups;
using engine::Value;

constexpr const char* failed = "Obtain value failed.";

// The wording of a failure: which property was read, and what stands before its description.
struct Wording {
    const char *asked, *separator;
};
constexpr Wording for_value{"Couldn't get value from property: Dynamic property", " ("};
constexpr Wording for_subgroup{"Get subgroup from context property failed: context property", ". ("};

// The type of `subgroups` selects the overload of `TryGetValue`: a single key or a list.
OperationResult<Value> Read(const IDynamicProperty& property, const auto& subgroups, const Wording& wording) {
    const auto told = [&](std::string_view outcome) {
        // The last bracket closes the one that `separator` opens.
        return fmt::format("{} TryGetValue {}{}{})", wording.asked, outcome, wording.separator,
                           property.Args().ToString());
    };
    try {
        auto value = property.TryGetValue(subgroups);
        if (value && !value->IsNull()) return *std::move(value);
        return Failure(told(value ? "returned null" : "returned false"));
    } catch (...) {
        return Failure(told("threw an exception") + ". Message: " + engine::Describe(std::current_exception()));
    }
}

} // namespace

OperationResult<Value> ValueObtainer::ObtainValue() const {
    Subgroups subgroups;
    for (const SubgroupInfo& info : subgroup_infos) {
        subgroups.push_back(info.Subgroup);
        if (!info.IsSubgroupContext) continue;
        const auto subgroup = Read(*context_property, Subgroups{info.Subgroup}, for_subgroup);
        if (!subgroup.IsSuccess()) return Failure(failed, subgroup.Message);
        // The key gives way to the value found under it: with `window` set to `Shop` in the
        // context, `{window}` asks the property for `Shop`. A value that has no text becomes an
        // empty subgroup.
        subgroups.back() = TextOf(*subgroup.Result).value_or("");
    }
    // Exactly one subgroup goes to the overload for a single key; none, or two and more, go to the
    // one for lists.
    auto value =
        subgroups.size() == 1 ? Read(*property, subgroups[0], for_value) : Read(*property, subgroups, for_value);
    // The line stands twice in the message: once for the property, once for the term.
    if (!value.IsSuccess()) return Failure(failed, Failure(failed, value.Message).message);
    return value;
}

} // namespace analytics::expressions
