/*
 * Checks how the events description is found, read and saved, and how the editor settings offer
 * enumerations. The reader turns a path into a resource name, writes a description as text and
 * reads it back; its failures go to the log instead of to the caller. The settings pick out
 * candidate enumerations from those handed to OnEnable and show the values of the chosen one.
 */
#include "engine/files/files.h"
#include "library/analytics/description/config_reader.h"
#include "library/analytics/description/editor_settings.h"
#include "tests/library/analytics/test_log.h"

namespace analytics::description {
namespace {

using testing::ElementsAre;

TEST(EventsDescriptionFile, IsReadFromThePathBehindTheWordResources) {
    // The name starts behind the folder ending in the word, in upper or lower case, and loses the
    // extension. Without that word the whole path is kept, and a dot in a folder name, as in a.b,
    // is no extension.
    const std::pair<const char*, const char*> cases[]{
        {"Assets/Resources/Analytics/Events.json", "Analytics/Events"},
        {"content/MyRESOURCES/a.b/Events", "a.b/Events"},
        {"Analytics/Events.txt", "Analytics/Events"},
        {"resources", ""},
    };
    for (const auto& [path, name] : cases) EXPECT_EQ(EventsConfigReader(path, nullptr).ResourceName(), name);
}

TEST(EventsDescriptionFile, ReadsWhatItHasSavedAndLogsEachFailureOnce) {
    const auto log = std::make_shared<TestLog>();
    // The process number keeps test runs going on side by side from sharing a file.
    const auto file = std::filesystem::path(testing::TempDir()) / ("events_" + std::to_string(getpid()));
    const EventsConfigReader reader(file, log);
    const EventsDescription events{
        {true, "a", {{"Ulvo", "b"}}, {"P"}, {{true, "c", "1", {{true, "Ulvo", "d"}}}}, {{"T"}}}};
    reader.Save(events);
    EXPECT_EQ(engine::ToValue(reader.ReadText(engine::files::ReadFile(file).value())), engine::ToValue(events));
    std::filesystem::remove(file);
    EXPECT_THAT(reader.ReadText("{}"), testing::IsEmpty());
    EXPECT_THAT(log->lines, testing::IsEmpty());

    for (const char* const damaged : {"", "[]", R"({"_eventDescriptions": 3})"}) reader.ReadText(damaged);
    reader.Read(nullptr);
    EventsConfigReader(file / "no_folder/events", log).Save(events);
    // Three damaged texts, one missing resource and one save into a folder that does not exist
    // make five lines.
    EXPECT_EQ(log->lines.size(), 5);
}

NAMED_ENUM(ShopEvents, int, Opened, Closed)
NAMED_ENUM(AnalyticNames, int, Own)
NAMED_ENUM(Colors, int, Green)

TEST(EventsDescriptionEditor, OffersTheValuesOfAChosenEnumeration) {
    using engine::EnumerationOf;
    using Choice = AnalyticsEditorSettings::Choice;
    AnalyticsEditorSettings settings;
    settings.events_enum = "Colors";
    settings.OnEnable({&EnumerationOf<ShopEvents>(), &EnumerationOf<Colors>(), &EnumerationOf<AnalyticNames>()});
    EXPECT_THAT(settings.EnumCandidates(), ElementsAre("AnalyticNames", "ShopEvents"));
    EXPECT_THAT(settings.Info(Choice::Properties).Values(), ElementsAre("#EMPTY"));
    EXPECT_THAT(settings.Info(Choice::Events).Values(), ElementsAre("Green"));
    // Colors is in use but is not among the candidates, so the index falls back to 0.
    EXPECT_EQ(settings.Info(Choice::Events).ChosenEnumIndex(), 0);

    settings.Choose(Choice::Events, 1);
    EXPECT_EQ(settings.events_enum, "ShopEvents");
    EXPECT_THAT(settings.Info(Choice::Events).Values(), ElementsAre("Opened", "Closed"));
    EXPECT_EQ(settings.Info(Choice::Events).ChosenEnumIndex(), 1);
    // There are two candidates, 0 and 1, so index 2 leaves the choice empty.
    settings.Choose(Choice::Analytics, 2);
    EXPECT_EQ(settings.analytics_enum, "#EMPTY");
}

} // namespace
} // namespace analytics::description
