/*
 * Tests the analytics module from the description of its events to the calls that reach the back
 * ends. Describe builds a hub from JSON text, Notice raises a trigger with its context, and the
 * hub then checks conditions, evaluates parameters and calls LogEvent on the back ends listed for
 * the event. The two back ends record each event as its name followed by its parameters in JSON,
 * and their meanwhile hook lets a test throw or raise another notice in the middle of a call. The
 * last tests cover the builder and the publishing of back ends through shared parameters.
 */
#include <random>

#include "engine/data/json.h"
#include "library/analytics/description/config_reader.h"
#include "library/analytics/module/analytics_module.h"
#include "library/analytics/module/controller.h"
#include "library/analytics/module/custom_analytic.h"
#include "tests/library/analytics/test_log.h"

namespace analytics {
namespace {

using engine::Dictionary;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

struct BackEnd final : IAnalytics {
    explicit BackEnd(std::string name) : name(std::move(name)) {}
    std::string Name() const override { return name; }
    // The run is counted before the hook, so it counts even if the hook throws.
    void Run() override { ++runs, meanwhile(); }
    void Stop() override { meanwhile(); }
    void LogEvent(const std::string& event, Dictionary parameters) override {
        // Recorded before the hook, so an event is kept even when the call ends in an exception.
        events.push_back(event + engine::WriteJson(parameters));
        meanwhile();
    }

    std::string name;
    int runs = 0;
    std::vector<std::string> events;
    std::function<void()> meanwhile = [] {};
};

struct Hub : testing::Test {
    void Describe(const std::string& events) {
        const auto description =
            description::EventsConfigReader("Events", log).ReadText(R"({"_eventDescriptions": [)" + events + "]}");
        // Replaces the hub of an earlier call. The null between the back ends has to be passed
        // over without harm.
        hub.emplace(AnalyticServicesSettings{{}, &notices, {&coins}, {&a, nullptr, &b}}, description, log);
    }
    // An event for both back ends with the parameter "n".
    static std::string Event(const std::string& name, const std::string& value, const std::string& condition = "") {
        // The value and the condition go into the JSON as they are, so they must not hold double
        // quotes; the texts in these tests quote with single ones.
        return R"({"_name": ")" + name + R"(", "_whiteList": [{"_analyticsName": "A"}, {"_analyticsName": "B"}],
            "_parameters": [{"_displayName": "n", "_valueExpression": ")" +
               value + R"("}],
            "_triggerDescriptions": [{"_triggerType": "Won", "_condition": ")" +
               condition + R"("}]})";
    }
    void Notice(std::string_view type, const Dictionary& context) { notices.ContextArgsSet.Raise({type, &context}); }

    std::shared_ptr<TestLog> log = std::make_shared<TestLog>();
    IContextProvider notices;
    dynamic_properties::GenericDynamicProperty<int> coins{"Coins", [](auto) { return 50; }};
    BackEnd a{"A"}, b{"B"};
    // Declared last, so it is destroyed before the log, the context provider and the back ends it
    // works with.
    std::optional<AnalyticsModule> hub;
};

TEST_F(Hub, EachBackEndGetsItsOwnNamesAndParameters) {
    Describe(R"({"_name": "win",
        "_whiteList": [{"_analyticsName": "A"}, {"_analyticsName": "B", "_eventDisplayName": "b_win"},
                       {"_analyticsName": "B", "_eventDisplayName": "later"}, {"_analyticsName": "a"}],
        "_triggerDescriptions": [{"_triggerType": "Won", "_condition": "{level} > 1"},
                                 {"_triggerType": "Won", "_condition": "1"}],
        "_parameters": [
            {"_displayName": "level", "_valueExpression": "{level}",
             "_parameterDetails": [{"_analyticsName": "B", "_isSendable": true, "_displayName": "coins"}]},
            {"_displayName": "coins", "_valueExpression": "[Coins.any]"},
            {"_displayName": "own", "_valueExpression": "0.5", "_parameterDetails": [{"_analyticsName": "B"}]},
            {"_displayName": "quiet", "_valueExpression": "{missing}", "_isEvalWarningSuppressed": true}]},
        {"_name": "wallet", "_isUserAttributesEvent": true, "_whiteList": [{"_analyticsName": "A"}],
         "_triggerProperties": ["Coins"], "_parameters": [{"_displayName": "last", "_valueExpression": "{level}"}]})");
    hub->Run();
    // Nothing is sent here: level 1 does not meet the first trigger's condition, and the second
    // trigger of the same type does not let the event through either. The next notice fails
    // because the case of the type counts.
    Notice("Won", {{"level", 1}});
    Notice("won", {{"level", 5}});
    Notice("Won", {{"level", 2}});
    // The change of the property triggers the wallet event. It brings no context, so {level} still
    // has the 2 of the last notice.
    coins.Changed.Raise();
    EXPECT_THAT(a.events, ElementsAre(R"(win{"level":2,"coins":50,"own":0.5})", R"(UpdateAttributes{"last":2})"));
    // For B the level is renamed to coins and comes first, so the real coins parameter is dropped
    // as a duplicate, with the one line in the log. Details for B that are not marked as sendable
    // keep "own" away from it. The first display name, b_win, is the one used.
    EXPECT_THAT(b.events, ElementsAre(R"(b_win{"coins":2})"));
    EXPECT_THAT(log->lines, ElementsAre("[win]Duplicate property name found: coins"));
}

TEST_F(Hub, OnlyEventsThatFireWhileItRunsAreSent) {
    Describe(Event("win", "{level}"));
    Notice("Won", {{"level", 1}});
    hub->Run();
    // The second call in a row changes nothing: together with the one after Stop it makes two runs
    // of the back end, not three.
    hub->Run();
    Notice("Won", {{"level", 2}});
    hub->Stop();
    Notice("Won", {{"level", 3}});
    hub->Run();
    Notice("Won", {{"level", 4}});
    EXPECT_THAT(a.events, ElementsAre(R"(win{"n":2})", R"(win{"n":4})"));
    EXPECT_EQ(a.runs, 2);
}

TEST_F(Hub, AMistakeInTheDescriptionIsLoggedOnceAndHarmsNoOtherEvent) {
    struct Case {
        std::string event, line;
        // A parameter that fails leaves the rest of its event.
        std::vector<std::string> sent;
    };
    const Case cases[]{
        {Event("bad", "1", "{}"), "Event 'bad' parse errors:\nCan't parse trigger description 'Won'.\nCan't parse {}."},
        {Event("bad", "1", "{level} >"), "[bad]Expression validation failed: Evaluator threw an exception."},
        {Event("bad", "1", "{levle} > 0"), "[bad]Expression validation failed: Couldn't set parameters."},
        {Event("bad", "1", "IsEven({level})"), "Can't get custom function with name IsEven"},
        {R"({"_name": "bad", "_whiteList": "A"})", "event 'bad' is left out"},
        {R"({"_name": "bad", "_triggerProperties": ["Gems"]})", "There is no property with name 'Gems'"},
        {Event("bad", ""), "Can't parse parameter 'n'.\nEmpty expressions are not allowed.\n", {"bad{}"}},
    };
    for (auto [event, line, sent] : cases) {
        SCOPED_TRACE(event);
        a.events = log->lines = {};
        // The damaged event is described first, so the good one shows that the hub goes on after
        // it.
        Describe(event + "," + Event("good", "{level}"));
        hub->Run();
        Notice("Won", {{"level", 1}});
        sent.push_back(R"(good{"n":1})");
        EXPECT_EQ(a.events, sent);
        // Exactly one line is expected, although a fault may be met both when the description is
        // read and when the event is due.
        EXPECT_THAT(log->lines, ElementsAre(HasSubstr(line)));
    }
}

// A hub that fails to be built takes the modules behind it along, and the game would not start.
TEST_F(Hub, NoDamageToTheDescriptionMakesItThrow) {
    const std::string sound = Event("win", "if([Coins.{level}] > 1e2, #2025-01-31#, 'a' + AnalyticsContext('level'))",
                                    "not ({level} % 2 = 0) or [Coins.any] << 3 != 1.5");
    // Mostly signs that mean something to JSON or to the expressions. The last byte begins a
    // two-byte UTF-8 character and has no second byte, so the text may also become invalid UTF-8.
    constexpr std::string_view signs = "[]{}.,:'\"#()\\ -0e\xC3";
    std::mt19937 random(testing::UnitTest::GetInstance()->random_seed());
    // A failure prints the seed, which is needed to repeat the same changes.
    SCOPED_TRACE("seed " + std::to_string(testing::UnitTest::GetInstance()->random_seed()));
    for (int round = 0; round < (LONG_RUNS ? 200'000 : 1000); ++round) {
        std::string text = sound;
        // Takes out up to two characters and puts in one sign or none, so a change can insert,
        // delete or overwrite. The text is far longer than the six characters that three changes
        // can remove, so it does not become empty.
        for (int changes = 1 + random() % 3; changes > 0; --changes)
            text.replace(random() % text.size(), random() % 3, random() % 2, signs[random() % signs.size()]);
        a.events = b.events = log->lines = {};
        // Building, running and raising a notice are all covered, because a damaged text may pass
        // one stage and fail in a later one.
        ASSERT_NO_THROW((Describe(text), hub->Run(), Notice("Won", {{"level", 1}}))) << text;
    }
}

TEST_F(Hub, AParameterWithoutAValueIsLeftOutWithAWarningForEachBackEnd) {
    Describe(Event("win", "[Coins]"));
    hub->Run();
    Notice("Won", {});
    // Coins has no value without a subgroup. The event still goes out, with no parameters.
    EXPECT_THAT(b.events, ElementsAre("win{}"));
    const auto line = AllOf(testing::StartsWith("Couldn't evaluate parameter 'n' for event 'win'. Reason: "),
                            HasSubstr("returned false (Property name: Coins"));
    // The warning appears twice, once for A and once for B.
    EXPECT_THAT(log->lines, ElementsAre(line, line));
}

TEST_F(Hub, ANoticeWithoutAContextClearsTheLastContext) {
    Describe(Event("win", "1", "{level} = 1"));
    hub->Run();
    // Sets level to 1 without sending anything, as no event is triggered by this type.
    Notice("Other", {{"level", 1}});
    // Carries only the type. If the level of the notice before were kept, the condition would hold
    // and the event would be sent.
    notices.ContextArgsSet.Raise({"Won"});
    EXPECT_THAT(a.events, testing::IsEmpty());
}

TEST_F(Hub, ABackEndThatThrowsDoesNotStopTheOthers) {
    Describe(Event("win", "1"));
    // A comes before B in the list, so an exception let through would keep B from being served.
    a.meanwhile = [] { throw engine::StateError("out of order"); };
    hub->Run();
    Notice("Won", {});
    hub->Stop();
    EXPECT_EQ(b.events.size(), 1);
    const auto line = AllOf(HasSubstr("Thrown exception from ("), HasSubstr("BackEnd): out of order"));
    // One line each for Run, LogEvent and Stop.
    EXPECT_THAT(log->lines, ElementsAre(line, line, line));
}

TEST_F(Hub, ANoticeWithinANoticeKeepsTheContextOfTheOuterOne) {
    Describe(Event("win", "{level}"));
    hub->Run();
    // Set after Run, so the inner notice is raised only from LogEvent. A is served first, which
    // puts the other context in place before B gets its event; B must still see level 1, not 99.
    a.meanwhile = [&] { Notice("Other", {{"level", 99}}); };
    Notice("Won", {{"level", 1}});
    EXPECT_THAT(b.events, ElementsAre(R"(win{"n":1})"));
}

TEST_F(Hub, IsBuiltWithoutADescriptionButNotWithoutAContextProvider) {
    const engine::LogCapture console;
    AnalyticServicesBuilder builder;
    builder.SetLogger(log).SetAnalytics({&a});
    // The description has a fallback, the context provider has none.
    EXPECT_THROW(builder.Build(), engine::ArgumentError);
    builder.SetContextProvider(notices).Build();
    builder.SetModuleSettings({.ContextProvider = &notices, .Analytics = {&b}}).Build();
    builder.SetAutoRun(false).Build();
    // The first successful build runs A. The next takes its back ends from the new settings and
    // runs only B, and the last one runs neither because AutoRun is off.
    EXPECT_EQ(std::pair(a.runs, b.runs), std::pair(1, 1));
}

TEST_F(Hub, ABackEndCanBePublishedAmongTheSharedParameters) {
    const engine::LogCapture console;
    core::modules::DynamicParametersObserver shared;
    const std::string key(AnalyticServicesController::published_key);
    shared.SetParameter(key + "_a", AnalyticServicesController::GetParametersForAnalyticTarget(&a));
    // Starts with the published key but holds no parameters of a back end, so it is reported as an
    // error and left out of the result.
    shared.SetParameter(key + "_b", 5);
    const auto found = AnalyticServicesController(shared).GetAnalytics();
    ASSERT_EQ(found.size(), 1);
    EXPECT_EQ(console.Count(engine::LogChannel::Error, "_b) don't have need parameters"), 1);

    a.meanwhile = [] { throw engine::StateError("out of order"); };
    // The back end throws after it has recorded the event. The exception must not come out of this
    // call.
    found[0]->LogEvent("win", {{"n", 1}});
    EXPECT_THAT(a.events, ElementsAre(R"(win{"n":1})"));
    EXPECT_EQ(found[0]->Name(), "A");

    const engine::List entries = CustomAnalytic::GetParameters(&b).As<engine::List>();
    // The first two entries are enough to create the object, but Run then does not reach the back
    // end. With the full list it does, which gives the single run counted below.
    CustomAnalytic(engine::List{entries[0], entries[1]}).Run();
    CustomAnalytic(entries).Run();
    EXPECT_EQ(b.runs, 1);
    EXPECT_THROW(CustomAnalytic(engine::List{entries[0]}), engine::ArgumentError);
    // The third entry is of another type than the second, so it cannot take its place.
    EXPECT_THROW(CustomAnalytic(engine::List{entries[0], entries[2]}), engine::CastError);
}

} // namespace
} // namespace analytics
