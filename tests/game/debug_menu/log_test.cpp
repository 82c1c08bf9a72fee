/*
 * Logs through the project's logger and reads the debug page's list of records back from its
 * buttons. The first test covers order, choosing a record and the level filters; the second covers
 * the limit for a level and pausing. Records written before a test begins are cleared, so the
 * lists hold what the test itself has caused.
 */
#include <thread>

#include "game/game_foundation/logger/project_logger.h"
#include "library/core/logging/logging.h"
#include "tests/game/debug_menu/tester.h"

namespace debug_menu {
namespace {

using game_foundation::logger::ProjectLogger;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

class DebugLogPage : public Tester {
protected:
    DebugLogPage() {
        OpenPage("Log");
        Press("Clear");
    }
    // The texts of the buttons that show records.
    std::vector<std::string> Listed() {
        // A frame is drawn first so that fresh records have their buttons. Those start with the
        // time in brackets, which tells them from the page's other buttons.
        game.Step();
        auto records = Texts(Kind::Button);
        std::erase_if(records, [](const std::string& text) { return !text.starts_with("["); });
        return records;
    }
};

TEST_F(DebugLogPage, ListsTheNewestRecordFirstAndShowsAllOfAChosenOne) {
    game.ExpectError("the later one");
    ProjectLogger::LogError("the later one is still to come");
    game.Step();
    ProjectLogger::LogWarning("[Net] slow");
    game.Step();
    ProjectLogger::LogError("the later one");
    const auto listed = Listed();
    ASSERT_GE(listed.size(), 3u);
    EXPECT_THAT(listed.back(), HasSubstr("still to come"));
    EXPECT_THAT(listed, Contains(testing::ContainsRegex(R"(^\[..:..:..\] .*\[Net\] +slow)")));

    Press(listed.back());
    if (LONG_RUNS) game.SavePicture("debug_log");
    EXPECT_TRUE(Reads(listed.back()));

    Press("Warning (");
    EXPECT_THAT(Listed(), Not(Contains(HasSubstr("slow"))));
    // Clearing happens while warnings are hidden and removes just the levels on show, so the
    // warning is still there when its level is switched on again.
    Press("Clear");
    Press("Warning (");
    EXPECT_THAT(Listed(), testing::ElementsAre(HasSubstr("slow")));
}

TEST_F(DebugLogPage, KeepsAHundredRecordsOfEachLevelAndNoneWhileItIsPaused) {
    ProjectLogger::LogWarning("the oldest");
    // The logger is fetched on the test's own thread and handed over. With the hundred records
    // from the other thread there are 101 warnings, one too many, so the oldest has to go.
    std::thread other([logger = ProjectLogger::GetLogger()] {
        for (int i = 0; i < 100; ++i) logger->Log(core::logging::TypeLog::Warning, "test", "", "from afar");
    });
    game.Run(0.1f);
    other.join();
    EXPECT_THAT(Listed(), Not(Contains(HasSubstr("the oldest"))));
    EXPECT_THAT(Texts(Kind::Button), Contains("Warning (100)"));

    Press("Pause");
    ProjectLogger::LogWarning("unheard");
    Press("Activate");
    ProjectLogger::LogWarning("heard again");
    EXPECT_THAT(Listed(), Contains(HasSubstr("heard again")));
    EXPECT_THAT(Listed(), Not(Contains(HasSubstr("unheard"))));
}

} // namespace
} // namespace debug_menu
