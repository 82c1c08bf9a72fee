// Runs all tests of the program, or with an argument such as `tests/game/sudoku/board` those that lie in this folder.
#include "engine/files/flushing.h"
#include "tests/first_seed.h"

const std::string SOURCE_FOLDER = SOURCE_FOLDER_TEXT;
const std::string CONTENT_FOLDER = CONTENT_FOLDER_TEXT;
// Any value turns this on, even 0, because only the presence of the variable counts.
const bool LONG_RUNS = std::getenv("LONG_RUNS");

// A given SEED wins, so that a failed run can be repeated. Otherwise CI always starts from 1 and
// other runs from a random number.
unsigned FirstSeed() {
    if (const char* const given = std::getenv("SEED")) return unsigned(std::stoul(given));
    return std::getenv("CI") ? 1 : std::random_device()();
}

// Joins the tests as "Suite.Test:" for the filter. The folder is compared with the end of each
// path, so leave out a closing slash; tests in its subfolders don't match.
static std::string FilterFor(const std::string& folder) {
    std::string filter;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
        const testing::TestSuite& suite = *all.GetTestSuite(i);
        for (int j = 0; j < suite.total_test_count(); ++j) {
            const testing::TestInfo& test = *suite.GetTestInfo(j);
            if (std::filesystem::path(test.file()).parent_path().string().ends_with(folder))
                filter += std::string(suite.name()) + "." + test.name() + ":";
        }
    }
    return filter;
}

int main(int count, char** arguments) {
    // The 0 keeps a driver that is already set in the environment.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    engine::files::SetFlushing(engine::files::Flushing::Pretended);
    // Removes the flags it knows from the arguments, so that what remains can be taken as the
    // folder.
    testing::InitGoogleMock(&count, arguments);
    if (count > 1) GTEST_FLAG_SET(filter, FilterFor(arguments[1]));
    const int result = RUN_ALL_TESTS();
    // A mistyped folder selects no test, and this must count as a failure, not as a success.
    return testing::UnitTest::GetInstance()->test_to_run_count() > 0 ? result : 1;
}
