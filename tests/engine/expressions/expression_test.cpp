/*
 * Checks the calculator of expressions by its results in text form. Calculated parses a text,
 * calculates it with the names of TestNames and turns the value or the error into a string, so one
 * table can hold both. Two more tests feed it very long, deeply nested and randomly changed texts,
 * where ending in a value or an Error is what counts.
 */
#include "engine/expressions/expression.h"

#include <gmock/gmock.h>

#include <random>

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/time.h"

namespace engine::expressions {
namespace {

// Offers one value of each kind: whole number, fraction, flag, text and date. An unknown name
// gives nullopt, which the calculation turns into an error only if it really needs the value.
struct TestNames final : Names {
    std::optional<Value> FindValue(std::string_view name) const override {
        if (name == "Level") return 15;
        if (name == "Time") return 1.5f;
        if (name == "IsPayer") return false;
        if (name == "Group") return "";
        if (name == "Today") return Wrapped(*DateTime::From(2025, 1, 31));
        return std::nullopt;
    }
    const Function* FindFunction(std::string_view name) const override {
        // Static, because the caller gets a pointer that must stay valid after the return.
        static const Function count = [](Arguments arguments) { return int(arguments.size()); };
        return name == "Count" ? &count : nullptr;
    }
};

// Texts come back in quotes, so '5' and 5 stay distinct. Only Error is caught; an exception of
// another type fails the test.
std::string Calculated(std::string_view text) {
    try {
        const Value value = Expression(text).Calculate(TestNames());
        if (const bool* const flag = value.If<bool>()) return *flag ? "true" : "false";
        if (const std::string* const written = value.If<std::string>()) return "'" + *written + "'";
        return value.IsNull() ? "null" : ToText(value.ToDouble());
    } catch (const Error&) {
        return Describe(std::current_exception());
    }
}

TEST(Expression, Calculates) {
    // Some results settle a rule. In 7 & 3 | 8 ^ 1 << 1 the shift gives 2, then 3 | (8 ^ 2) = 3 |
    // 10 = 11. The sum of functions is 2 + 2 + 4 + 1 + 3 = 12, so Round(2.5) goes to the even 2
    // and a true In counts as 1. An unknown function gives null without looking at its arguments.
    // Characters count from 1, and a failed operation is placed at its right operand.
    const std::pair<std::string_view, std::string_view> cases[]{
        {"1 + 2 * 3 - 4 / 8", "6.5"},
        {"10 - 3 - 2", "5"},
        {"(10 - (3 - 2)) % 4", "1"},
        {"-2 * -.5e1", "10"},
        {"7 & 3 | 8 ^ 1 << 1", "11"},
        {"~0 & 5", "5"},
        {"Level > 3 and not [IsPayer]", "true"},
        {"true or 1 = 2 && false", "true"},
        {"not true = false", "true"},
        {"Level = 15 ? 'new' : Unknown", "'new'"},
        {"false ? 1 : true ? 2 : 3", "2"},
        {"1 < 2 = true", "true"},
        // Kinds of numbers do not matter, and a text may hold one.
        {"[Time] = 1.5 and Level = 15.0 and '15' = Level", "true"},
        {"[Group] = 1", "false"},
        {"[Group] != 1", "true"},
        {"'it\\'s caf\\u00e9' = 'it\\'s café'", "true"},
        {"'10' < '9' and 'a' < 'b'", "true"},
        {"[Today] = #2025-01-31T00:00:00# and [Today] < #1/31/2025 18:30#", "true"},
        // What decides already spares the rest.
        {"false and Unknown", "false"},
        {"IF(Level > 3, 1, Unknown)", "1"},
        {"Round(2.5) + Max(1, 2) + Sqrt(16) + In(3, 1, 2, 3) + log(8, 2)", "12"},
        {"Count(1, 'b') + Count()", "2"},
        {"count(1)", "null"},
        {"count(Unknown) = 1", "false"},
        // What is wrong, and where.
        {"", "expected a value at character 1"},
        {"Level >", "expected a value at character 8"},
        {"Level > 3)", "did not expect \")\" at character 10"},
        {"(Level", "expected ) at character 7"},
        {"[Level", "expected ] at character 7"},
        {"3rd", "3rd is no number at character 1"},
        {"1 + max(1)", "max can't take 1 arguments at character 5"},
        {"#yesterday#", "yesterday is no date such as 2025-01-31 or 2025-01-31 18:00:00 at character 2"},
        {"1 + [Unknown]", "can't calculate it at character 5: there is no value [Unknown]"},
        {"1 / 0", "can't calculate it at character 5: the result is no number"},
        {"[Today] > 1", "can't calculate it at character 11: the two values have no order"},
        {"'many' + 1", "can't calculate it at character 10: expected a number, found text"},
    };
    for (const auto& [text, result] : cases) EXPECT_EQ(Calculated(text), result) << text;
}

// However long or deep a text is, it ends in a value or an error.
TEST(Expression, SurvivesHostileTexts) {
    const auto repeated = [](std::string_view piece, int count) {
        std::string text;
        for (int i = 0; i < count; ++i) text += piece;
        return text;
    };
    // Long but not deep: a chain of equal operators must not use up the nesting that brackets do.
    EXPECT_EQ(Calculated(repeated("1+", 100'000) + "1"), "100001");
    EXPECT_EQ(Calculated(repeated("(", 40) + "1" + repeated(")", 40)), "1");
    // Each piece opens one more level per repeat, which would exhaust the stack without a limit.
    for (const std::string_view piece : {"(", "!", "-", "f(", "1?", "1?1:", "if(", "1*(1+"})
        EXPECT_THAT(Calculated(repeated(piece, 100'000)), testing::HasSubstr("nested too deeply")) << piece;
}

TEST(Expression, SurvivesAnyChangeOfAText) {
    const std::string seeds[]{
        "Level >= 12 and ([IsPayer] or not [Group] = 'a\\u0041') ? Count(1, 2.5e3) : -7 % 3",
        "if(in([Today], #2025-01-31 10:00:00#), round(1.25, 1) << 3, ~Level & 255 | 4) <> min(1, 'x')",
    };
    // A fixed seed makes a failure repeatable.
    std::mt19937 random(7);
    const auto below = [&random](std::size_t end) { return std::size_t(random() % end); };
    for (int i = 0; i < 30'000; ++i) {
        std::string text = seeds[below(2)];
        // The limit is drawn anew at each pass, so a text gets one to six changes, and six are
        // rare.
        for (std::size_t change = 0; change < 1 + below(6); ++change) {
            const std::size_t place = below(text.size());
            switch (below(4)) {
                case 0:
                    text[place] = char(random());
                    break;
                case 1:
                    text.erase(place, 1 + below(5));
                    break;
                case 2:
                    text.insert(place, text.substr(below(text.size()), below(12)));
                    break;
                case 3:
                    text.insert(place, 1, "()[]'#.,?:-!eE0\\"[below(16)]);
                    break;
            }
            // An empty text would make the next below(0) divide by zero.
            if (text.empty()) text = " ";
        }
        // The result does not matter, only that the call returns.
        Calculated(text);
    }
}

} // namespace
} // namespace engine::expressions
