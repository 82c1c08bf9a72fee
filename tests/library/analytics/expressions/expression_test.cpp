/*
 * Runs expression texts through the parser and evaluates them against a handful of properties and
 * one context. Terms in square brackets name a property and its subgroups, terms in braces name a
 * context argument, and the context can also be called as a function. Evaluate folds both stages
 * into one result, so a test sees either the value or a message that runs from the outer failure
 * to the innermost reason.
 */
#include "library/analytics/expressions/expression.h"

#include "engine/base/text.h"
#include "library/analytics/expressions/context_property.h"
#include "tests/library/analytics/test_log.h"

namespace analytics::expressions {
namespace {

using namespace dynamic_properties;
using engine::Value;
using testing::EndsWith;
using testing::HasSubstr;

NAMED_ENUM(Season, int, Spring, Autumn)

struct HubExpressions : testing::Test {
    HubExpressions() {
        const engine::Dictionary notice{{"level", 10}, {"window", "Shop"}, {"nothing", nullptr}};
        context.SetContext(&notice);
        // The context is registered here as a function and stands in the list of properties below
        // too, so that both ways of writing reach the same arguments.
        functions.RegisterFunction(&context);
    }
    OperationResult<Value> Evaluate(const std::string& text, ExpressionsType type = ExpressionsType::All) {
        const auto parsed = ExpressionParser(type, properties, functions).Parse(text);
        // A text that cannot be parsed becomes a failed evaluation, marked with the words "not
        // parsed" ahead of the parser's message.
        return parsed.IsSuccess() ? (*parsed.Result)->Evaluate() : Failure("not parsed", parsed.Message);
    }

    int reads = 0;
    // Counts its reads, so that a test can tell whether a repeated term is read again.
    GenericDynamicProperty<int> session{"Session", [this](auto) { return ++reads, 3; }};
    GenericDynamicProperty<std::string> echo{"Echo", [](auto subgroup) { return std::string(subgroup); },
                                             [](auto& subgroups) { return engine::Joined(subgroups, "+"); }};
    GenericDynamicProperty<Season> season{"Season", [](auto) { return Season::Autumn; }};
    GenericDynamicProperty<int> broken{"Broken", [](auto) -> int { throw engine::StateError("not loaded"); }};
    AnalyticsContextProperty context;
    std::shared_ptr<TestLog> log = std::make_shared<TestLog>();
    // Declared after the properties and the log, since its initializer uses them.
    DynamicPropertyProvider properties{{&session, &echo, &season, &broken, &context}, log};
    FunctionProvider functions{log};
};

TEST_F(HubExpressions, TermsReadPropertiesAndTheContext) {
    // A brace left open is plain text. Terms are replaced even between quotes, which is why the
    // quoted {level} comes out as its bracketed form, while brackets that form no full term stay
    // as they are.
    const std::pair<const char*, Value> cases[]{
        {"[Session.any] >= 3 and {level} == 10", true},
        {"[Echo.{window}]", "Shop"},
        {"[Echo.a.{level}.b]", "a+10+b"},
        {"[Echo.{half]", "{half"},
        {"[Echo]", ""},
        {"[Season.any]", "Autumn"},
        {"AnalyticsContext('level') + true", 11.0},
        {"{level} + [AnalyticsContext.level]", 20},
        {"'{level}'", "[AnalyticsContext.level]"},
        {"'[a.] [] [{a'", "[a.] [] [{a"},
        {"Unknown(1)", nullptr},
    };
    // Only the result is compared, so a failure such as the unknown function shows up as null.
    for (const auto& [text, value] : cases) EXPECT_EQ(Evaluate(text).Result, value) << text;
}

TEST_F(HubExpressions, AFailuresMessageEndsWithTheInnermostReason) {
    // The values of all terms are fetched before the evaluation, so "true or {missing}" fails
    // although its left side would decide it. A context argument that is null fails as well, with
    // a message other than that of an absent one.
    const std::pair<const char*, const char*> cases[]{
        {"[Session] >= 3", "Dynamic property TryGetValue returned false (Property name: Session, result type: int)"},
        {"true or {missing}", "returned false (Property name: AnalyticsContext, result type: engine::Value)"},
        {"{nothing}", "returned null (Property name: AnalyticsContext, result type: engine::Value)"},
        {"[Echo.{nothing}]", "returned null. (Property name: AnalyticsContext, result type: engine::Value)"},
        {"[Broken.any]", "Details: Property name: Broken, result type: int: not loaded"},
        {"1 + AnalyticsContext('x')", "'.\nContext argument x is not presented."},
        {"'[Q]'", "from property group info with property name Q"},
        {"[Session]]", "from property group info with property name Session]"},
        {"[Echo.{window}] = [Echo.context_window]", "Two different terms come to this name."},
        {"{}",
         "not parsed\nCouldn't parse '{}'\nCouldn't get expression info for '{}'\nCouldn't modify expression.\n"
         "Couldn't get property groups infos. Empty context detected"},
    };
    for (const auto& [text, reason] : cases) EXPECT_THAT(Evaluate(text).Message, EndsWith(reason)) << text;
    // Here the text parses, and the fault shows only when it is evaluated.
    EXPECT_THAT(Evaluate("1 +").Message,
                testing::StartsWith("Evaluator threw an exception. Evaluation failed: '1 +'."));
}

TEST_F(HubExpressions, WithoutTermsOnlyFunctionsReachTheContext) {
    EXPECT_EQ(Evaluate("AnalyticsContext('level')", ExpressionsType::CustomFunctionsOnly).Result, Value(10));
    // Terms in brackets are not replaced in this mode, so the evaluator meets a name for which it
    // has no value.
    EXPECT_THAT(Evaluate("[Session.any]", ExpressionsType::CustomFunctionsOnly).Message, HasSubstr("no value"));
}

TEST_F(HubExpressions, ATermIsReadOnceAndAPropertyWatchedOnce) {
    const auto sum = *ExpressionParser(ExpressionsType::All, properties, functions)
                          .Parse("[Session.a] + [Session.a] + [Session.b]")
                          .Result;
    // Each read gives 3, and the three terms add up to 9. The repeated [Session.a] shares one
    // read, which leaves two for a and b.
    EXPECT_EQ(sum->Evaluate().Result, Value(9));
    EXPECT_EQ(reads, 2);
    int changes = 0;
    const auto listening = sum->OnChanged.Subscribe([&] { ++changes; });
    session.Changed.Raise();
    // Two different terms use the property, but the expression listens to it once.
    EXPECT_EQ(changes, 1);
}

} // namespace
} // namespace analytics::expressions
