/*
 * Checks the stores of values through which modules talk to each other. DynamicParametersObserver
 * holds shared values under typed keys, plain names or types, and tells listeners about changes.
 * Parameters is the reading side: a class supplies Find, and the conversions with their defaults
 * build on it. CacheParametersTemplate remembers what it gave out, so that a caller can ask for
 * just what changed, and its values may be functions that are asked again each time.
 */
#include <gmock/gmock.h>

#include "library/core/logging/outputs.h"
#include "library/core/modules/shared_keys.h"

namespace core::modules {
namespace {

using engine::LogChannel;
using logging::FilterState;
using testing::ElementsAre;

TEST(DynamicParameters, AreReadOnlyAsTheTypeOfTheirKey) {
    DynamicParametersObserver shared;
    EXPECT_EQ(shared.GetParameter(keys::session_number, 7), 7);
    // The plain name and the typed key share one entry, but the value must have the key's exact
    // type. A 64-bit 3 is not read as an int, so the default 7 comes back.
    shared.SetParameter("session_number", std::int64_t(3));
    EXPECT_EQ(shared.GetParameter(keys::session_number, 7), 7);
    shared.SetParameter(keys::session_number, 3);
    EXPECT_EQ(shared.GetParameter(keys::session_number, 7), 3);

    // A key without a value and without a default gives an empty function, which has to be tested
    // before it is called.
    EXPECT_FALSE(shared.GetParameter(keys::personal_consent_wait));
    shared.SetParameter(keys::personal_consent_wait, [] { return true; });
    EXPECT_TRUE(shared.GetParameter(keys::personal_consent_wait)());
    shared.SetParameter(keys::sharing_device_ids, {"a", "b"});
    EXPECT_THAT(shared.GetParameter(keys::sharing_device_ids), ElementsAre("a", "b"));
    const auto logger = std::make_shared<logging::LoggerProxy>();
    shared.SetParameter(keys::logger, logger);
    EXPECT_EQ(shared.GetParameter(keys::logger), logger);
}

TEST(DynamicParameters, TellListenersEveryChange) {
    DynamicParametersObserver shared;
    std::vector<std::string> news;
    // The first listener gets the key object and both values; the second gets the key as text and
    // the new value alone.
    const auto all = shared.AddListener(
        [&](TypeAction action, const ParameterKey& key, const Value& old_value, const Value& new_value) {
            news.push_back(engine::ToText(action) + " " + key.ToString() + ":" + runtime::ToText(old_value) + ">" +
                           runtime::ToText(new_value));
        });
    const auto texts = shared.AddListener([&](TypeAction action, const std::string& key, const Value& value) {
        news.push_back(engine::ToText(action) + " " + key + "=" + runtime::ToText(value));
    });
    // Removing what is not there is no change, so the news begins with the Add.
    shared.RemoveParameter(keys::push_token);
    shared.SetParameter(keys::push_token, "x");
    // Setting an equal value is still told as a Change; listeners that care have to compare.
    shared.SetParameter(keys::push_token, "x");
    // Setting null removes the key and is told as a Remove.
    shared.SetParameter("push_token", nullptr);
    // The key is a type and has no name of the plain kind, so the first listener alone hears of
    // it.
    shared.SetParameter(typeid(int), 1);
    EXPECT_THAT(news, ElementsAre("Add push_token:>x", "Add push_token=x", "Change push_token:x>x",
                                  "Change push_token=x", "Remove push_token:x>", "Remove push_token=", "Add int:>1"));
}

TEST(DynamicParameters, AreFoundByAPartOfTheirKey) {
    DynamicParametersObserver shared;
    shared.SetParameter(keys::server_url, "a");
    shared.SetParameter(keys::reports_server_url, "b");
    shared.SetParameter(keys::push_token, "c");
    // Upper and lower case don't matter, and the empty text is part of every key.
    EXPECT_EQ(shared.GetParametersByFullOrPartKey("URL"),
              (Dictionary{{"server_url", "a"}, {"reports_server_url", "b"}}));
    EXPECT_EQ(shared.GetParametersByFullOrPartKey("").size(), 3u);
}

TEST(DynamicParameters, CanFilterTheLogOfASingleModule) {
    DynamicParametersObserver shared;
    EXPECT_EQ(shared.GetLoggerFilterState("Net"), std::nullopt);
    shared.SetParameter(keys::logger_filter_state, FilterState::Critical);
    // A module's own key is its name followed by the shared one, and it wins over the shared one.
    // Its value may be the number of the state as text: 31 is Debug.
    shared.SetParameter("Net_logger_filter_state", "31");
    EXPECT_EQ(shared.GetLoggerFilterState("Net"), FilterState::Debug);
    EXPECT_EQ(shared.GetLoggerFilterState("Ads"), FilterState::Critical);
    // A text that is no filter state is passed over, and the shared state applies again.
    shared.SetParameter("Net_logger_filter_state", "loud");
    EXPECT_EQ(shared.GetLoggerFilterState("Net"), FilterState::Critical);
}

// The least that a Parameters class needs. The pointer from Find leads into values, so it does not
// outlive a change there.
struct Bag : Parameters {
    Dictionary values;
    const Value* Find(std::string_view key) const override { return values.Find(key); }
};

TEST(Parameters, AreConvertedToTheTypeThatIsAskedFor) {
    engine::LogCapture log;
    Bag bag;
    bag.values = {{"text", "12"}, {"word", "abc"}, {"null", {}}, {"json", "[1, 2]"}, {"mixed", R"([1, "a"])"}};
    EXPECT_EQ(bag.Get<int>("text", 7), 12);
    // A null value reads like a missing one and gives the default, yet Exists says true for it.
    EXPECT_EQ(bag.Get<std::string>("null", "missing"), "missing");
    EXPECT_TRUE(bag.Exists("null"));
    EXPECT_EQ(bag.Get<bool>("nothing", true), true);
    EXPECT_THAT(*bag.GetAsList<std::int64_t>("json"), ElementsAre(1, 2));
    // Neither a missing key nor a null value is worth a log line; a failed conversion below is.
    EXPECT_TRUE(log.Lines().empty());

    EXPECT_EQ(bag.Get<int>("word", 7), 7);
    EXPECT_EQ(log.Count(LogChannel::Exception, "Key(word)"), 1);
    // One element of the wrong type refuses the whole list; the 1 is not returned alone.
    EXPECT_FALSE(bag.GetAsList<std::int64_t>("mixed"));
    EXPECT_EQ(log.Count(LogChannel::Exception, "Cannot cast key(mixed) from(text) to("), 1);
}

TEST(Parameters, KnowWhetherTheyChanged) {
    engine::LogCapture log;
    int sid = 5;
    CacheParametersTemplate parameters;
    parameters.AddParameter("name", "a").AddParameter("sid", [&] {
        if (sid == 0) throw engine::Error("no session");
        return Value(sid);
    });
    using enum CacheParametersTemplate::Which;
    // Being given out makes the values clean, so asking again at once gives nothing.
    EXPECT_EQ(parameters.GetDictionary(OnlyDirty), (Dictionary{{"name", "a"}, {"sid", 5}}));
    EXPECT_TRUE(parameters.GetDictionary(OnlyDirty).empty());
    CacheParametersTemplate clone = parameters.Clone();
    // After cloning, the original counts as dirty and the clone as clean.
    EXPECT_TRUE(parameters.IsDirty());
    EXPECT_FALSE(clone.IsDirty());
    // The function reads this variable each time it is asked, and the clone has the same function,
    // so it notices the change.
    sid = 6;
    EXPECT_TRUE(clone.IsDirty());
    EXPECT_EQ(clone.GetDictionary(OnlyDirty), (Dictionary{{"sid", 6}}));
    sid = 0;
    // A function that throws leaves its last good value, 6, in place. It also counts as changed,
    // so the next call gives out the 6 a second time.
    EXPECT_EQ(clone.GetDictionary(All), (Dictionary{{"name", "a"}, {"sid", 6}}));
    EXPECT_EQ(clone.GetDictionary(OnlyDirty), (Dictionary{{"sid", 6}}));

    ParameterWrapper<std::string> token("none");
    token.Set("fixed");
    EXPECT_EQ(token.Get(), "fixed");
    // When the function fails, the wrapper falls back to the default from its constructor, not to
    // the value that was set before.
    token.Set([]() -> std::string { throw engine::Error("lost"); });
    EXPECT_EQ(token.Get(), "none");
}

} // namespace
} // namespace core::modules
