/*
 * Calculates a text in three steps: the values of the context replace the keys in braces, the
 * result is parsed or taken from the cache, and the parsed expression is calculated with this
 * object as its source of names. Properties are thus read at each calculation, even when the
 * parsed form is reused. An exception in any step ends in the log and an empty result.
 */
#include "game/game_foundation/expressions/expressions_evaluator.h"

#include "game/game_foundation/logger/project_logger.h"
#include "library/core/logging/logging.h"

namespace game_foundation::expressions {

using logger::ProjectLogger;

static void LogWarning(std::string_view problem) { engine::LogWarning("AnalyticsServices", problem); }

FunctionProvider::FunctionProvider()
    : analytics::expressions::FunctionProvider(
          std::make_shared<core::logging::WrapperLegacyLogger>(nullptr, LogWarning)) {}

// Puts the caller's values in place of the keys between braces. A key that never ends is dropped.
static std::string Filled(std::string_view text, const ExpressionContextModel& context) {
    // "{chest_rating} * 2" with 3 becomes "3 * 2". Values go in as source text, without quotes or
    // parentheses: "1 + 2" in that place gives "1 + 2 * 2". They are not searched for braces
    // again, because the search goes on in the rest of `text`.
    std::string filled;
    while (true) {
        const std::size_t start = text.find('{');
        filled += text.substr(0, start);
        const std::size_t end = start == text.npos ? text.npos : text.find('}', start);
        if (end == text.npos) return filled;
        const std::string_view key = text.substr(start + 1, end - start - 1);
        const engine::Value* const value = context.Find(key);
        if (!value) throw engine::KeyError("Not found context " + std::string(key));
        filled += TextOf(*value).value_or("");
        text.remove_prefix(end + 1);
    }
}

void IExpressionsEvaluator::LogWrongType(const std::string& expression, const ExpressionContextModel& context,
                                         const std::type_info& wanted) {
    ProjectLogger::LogError("Can not evaluate expression " + Filled(expression, context) + ": the result is no " +
                            engine::NameOf(wanted));
}

std::optional<engine::Value> ExpressionsEvaluator::Calculate(const std::string& expression,
                                                             const ExpressionContextModel& context) const {
    try {
        const std::string text = Filled(expression, context);
        // Checked after filling, so "{key}" with an empty value fails as well.
        if (text.empty()) throw engine::ArgumentError("Expression is empty!");
        return Parsed(text).Calculate(*this);
    } catch (const std::exception&) {
        ProjectLogger::LogError("Can not parse expression " + expression + ": " +
                                engine::Describe(std::current_exception()));
        return std::nullopt;
    }
}

// The key is the filled text, so each different value put in makes an entry of its own. Returns a
// copy, which stays valid when the cache is cleared.
engine::expressions::Expression ExpressionsEvaluator::Parsed(const std::string& text) const {
    const auto known = parsed_.find(text);
    if (known != parsed_.end()) return known->second;
    // Configs hold some hundred texts; only those with changing numbers filled in could grow without end.
    if (parsed_.size() == 1000) parsed_.clear();
    // The expression is built before it is stored, so a text whose parsing throws leaves no entry.
    return parsed_.emplace(text, Expression(text)).first->second;
}

// "BoostersCount.Hint" is the property "BoostersCount" with the subgroup "Hint". Spare dots do not count.
std::optional<engine::Value> ExpressionsEvaluator::FindValue(std::string_view name) const {
    // "..BoostersCount..Hint." becomes "BoostersCount.Hint".
    std::string path;
    for (const char letter : name)
        if (letter != '.' || (!path.empty() && path.back() != '.')) path += letter;
    if (path.ends_with('.')) path.pop_back();

    // Only the first dot separates: "A.B.C" asks the property "A" for the subgroup "B.C". Without
    // a dot `dot` is the length, and the second `std::min` keeps `substr` within the text, which
    // gives an empty subgroup.
    const std::size_t dot = std::min(path.find('.'), path.size());
    const auto* const property = properties_.GetProperty(std::string_view(path).substr(0, dot));
    if (!property) return std::nullopt;
    return property->TryGetValue(std::string_view(path).substr(std::min(dot + 1, path.size())));
}

} // namespace game_foundation::expressions
