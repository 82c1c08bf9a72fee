/*
 * Checks the cached dynamic property and the provider that looks properties up by name. A cached
 * property collects a value through its functions on the first read, then serves the stored one
 * until a refresh finds a different value and raises Changed. The lambdas read a suffix that the
 * test alters, so the digit at the end of a value tells when it was collected.
 */
#include "library/analytics/dynamic_properties/cached_property.h"
#include "library/analytics/dynamic_properties/property_provider.h"
#include "tests/library/analytics/test_log.h"

namespace analytics::dynamic_properties {
namespace {

using engine::Value;
using testing::ElementsAre;

TEST(CachedProperty, ReadsEachValueOnceAndReportsAllChangesOfARefreshOnce) {
    std::string suffix = "1";
    int collected = 0, changes = 0;
    GenericDynamicPropertyCached<std::string> property(
        "P", [&](std::string_view subgroup) { return ++collected, std::string(subgroup) + suffix; },
        [&](const Subgroups& subgroups) { return engine::Joined(subgroups, "+") + suffix; });
    const auto listening = property.Changed.Subscribe([&] { ++changes; });

    EXPECT_EQ(property.TryGetValue("a"), Value("a1"));
    EXPECT_EQ(property.TryGetValue(Subgroups{"b", "c"}), Value("b+c1"));
    property.Run();
    // The suffix is still the same, so running the property changes no value and raises nothing.
    EXPECT_EQ(changes, 0);

    suffix = "2";
    // The source would now give a2, but reading alone does not refresh a stored value.
    EXPECT_EQ(property.TryGetValue("a"), Value("a1"));
    EXPECT_EQ(collected, 2);
    property.TryGetValue("x..y"); // its refresh adds a key
    property.UpdateAllRegisteredValues();
    // Several stored values have changed from 1 to 2, yet one refresh raises the event once.
    EXPECT_EQ(changes, 1);
    // The text b.c and the list of b and c lead to the same stored value.
    EXPECT_EQ(property.TryGetValue("b.c"), Value("b+c2"));

    suffix = "3";
    property.UpdateRegisteredValue("a");
    // The first call stores a3 and raises the event; the second finds a3 again and stays silent,
    // so the count goes from 1 to 2.
    property.UpdateRegisteredValue("a");
    EXPECT_EQ(changes, 2);
    property.Stop();
    // Stored was b+c2. After Stop the value is collected anew.
    EXPECT_EQ(property.TryGetValue(Subgroups{"b", "c"}), Value("b+c3"));
}

TEST(CachedProperty, UsesAGivenCacheAndNamesThePropertyThatHasThrown) {
    const auto cache = std::make_shared<PropertyCache<int>>();
    cache->TryUpdateCacheValue("known", 7);
    const GenericDynamicPropertyCached<int> property(
        "P", [](auto) -> int { throw engine::StateError("not loaded"); }, {}, cache);
    // The value comes from the given cache, so the throwing function is not reached.
    EXPECT_EQ(property.TryGetValue("known"), Value(7));
    try {
        property.TryGetValue("other");
        ADD_FAILURE();
    } catch (const GenericDynamicPropertyCollectValueException& error) {
        EXPECT_EQ(error.Args.ToString(), "Property name: P, result type: int");
    }
    // The failed read must not leave its subgroup registered.
    EXPECT_THAT(cache->RegisteredSubgroups(), ElementsAre("known"));
}

TEST(PropertyProvider, KeepsTheFirstPropertyOfANameAndWarnsOfFailures) {
    const auto log = std::make_shared<TestLog>();
    const auto one = [](std::string_view) { return 1; };
    GenericDynamicProperty<int> first("P", one), second("P", one);
    DynamicPropertyProvider provider({&first, &second, nullptr}, log);
    EXPECT_EQ(provider.GetProperty("P"), &first);
    // The first removal succeeds; the second finds the name gone and logs the third of the four
    // warnings.
    provider.RemoveProperties({"P", "P"});
    EXPECT_EQ(provider.GetProperty(""), nullptr);
    EXPECT_THAT(log->lines,
                ElementsAre("Couldn't add dynamic property because of: 'Dynamic property storage already contains "
                            "property with name 'P''",
                            "Couldn't add dynamic property because of: 'Property is null'",
                            "Couldn't remove dynamic property because of: 'Dynamic property storage doesn't contain "
                            "property with name 'P''",
                            "Dynamic property was not found because of: 'Property name is null or empty'"));
}

} // namespace
} // namespace analytics::dynamic_properties
