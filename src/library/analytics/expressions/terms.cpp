/*
 * Scans an expression for terms and rewrites them into bracketed names. A matcher measures the
 * term at the start of a text, `GetTerms` applies it at each position, and `RewriteTerms` replaces
 * what was found while recording the property and subgroups of each term. Property terms must go
 * first: their rewriting removes the braces inside them, which would otherwise be taken for
 * context values.
 */
#include "library/analytics/expressions/terms.h"

#include "engine/base/text.h"

namespace analytics::expressions {
namespace {

// Returns the length of the term at the beginning of the text; 0 when there is none.
using Matcher = std::size_t (*)(std::string_view text);

std::size_t MatchPropertyDescription(std::string_view text) {
    std::size_t at = 0;
    // Moves on only if the sign is there; otherwise `at` stays for the next attempt.
    const auto take = [&](char sign) { return at < text.size() && text[at] == sign && ++at; };
    const auto take_word = [&] {
        // A word runs up to the next bracket, brace or dot, or to the end of the text. An empty
        // word makes the match fail, as in `[A.]`.
        const std::size_t start = std::exchange(at, std::min(text.find_first_of("[]{}.", at), text.size()));
        return at > start;
    };
    if (!take('[') || !take_word()) return 0;
    while (take('.')) {
        take('{');
        if (!take_word()) return 0;
        take('}');
    }
    if (!take(']')) return 0;
    // Closing brackets that follow directly belong to the term: `[A.b]]` has length 6 and the
    // subgroup `b]`.
    return std::min(text.find_first_not_of(']', at), text.size());
}

std::size_t MatchBetweenCurlyBraces(std::string_view text) {
    if (!text.starts_with('{')) return 0;
    // The next brace must be the closing one. In `{a{b}` there is no match at the start, and the
    // scan finds `{b}` later. `{}` does match, with length 2, so that `RewriteTerms` can refuse
    // it.
    const std::size_t end = text.find_first_of("{}", 1);
    return end != text.npos && text[end] == '}' ? end + 1 : 0;
}

// Returns copies, in order of first appearance, so the caller may change the text while it walks
// through them.
std::vector<std::string> GetTerms(std::string_view text, Matcher match) {
    std::vector<std::string> terms;
    while (!text.empty()) {
        const std::string_view term = text.substr(0, match(text));
        if (!term.empty() && std::ranges::find(terms, term) == terms.end()) terms.emplace_back(term);
        // Skips a whole term, also a repeated one, or a single character where nothing matches, so
        // the loop always advances.
        text.remove_prefix(std::max<std::size_t>(term.size(), 1));
    }
    return terms;
}

std::string_view Inside(std::string_view term) { return term.substr(1, term.size() - 2); }

void Replace(ExpressionInfo& info, PropertyGroupInfo group) {
    // Must come before the move below, which empties `group`.
    info.ModifiedExpression = engine::Replaced(std::move(info.ModifiedExpression), group.Term, group.ReplacableTerm());
    info.PropertyGroupInfos.push_back(std::move(group));
}

} // namespace

// `Subgroup` depends on the flag, so the flag has to stay declared first. `{id}` gives the key
// `id` with the flag set; `id` gives the same text without it.
SubgroupInfo::SubgroupInfo(std::string_view written)
    : IsSubgroupContext(written.starts_with('{') && written.ends_with('}')),
      Subgroup(IsSubgroupContext ? Inside(written) : written) {}

std::string PropertyGroupInfo::ToString() const {
    std::string name = PropertyName;
    for (const SubgroupInfo& subgroup : SubgroupInfos) name += "." + subgroup.ReplacingSubgroup();
    return name;
}

OperationResult<ExpressionInfo> RewriteTerms(std::string text, ExpressionsType type) {
    ExpressionInfo info{std::move(text)};
    if (type != ExpressionsType::All) return info;

    // Properties are replaced first, so that the remaining braces are values of the context.
    for (const std::string& term : GetTerms(info.ModifiedExpression, MatchPropertyDescription)) {
        // `[IsWindowOpened.{window}]` splits into `IsWindowOpened` and `{window}`. There is a
        // first piece in any case, as the matcher demands a word after the bracket.
        const auto pieces = engine::Split(Inside(term), '.');
        Replace(info, {std::string(pieces[0]), std::vector<SubgroupInfo>(pieces.begin() + 1, pieces.end()), term});
    }
    for (const std::string& term : GetTerms(info.ModifiedExpression, MatchBetweenCurlyBraces)) {
        if (Inside(term).empty())
            return Failure("Couldn't modify expression.", "Couldn't get property groups infos. Empty context detected");
        Replace(info, {AnalyticsContextPropertyName, {SubgroupInfo(Inside(term))}, term});
    }
    return info;
}

} // namespace analytics::expressions
