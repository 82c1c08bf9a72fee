/*
 * Checks what becomes of log lines that are written before a logger is installed. They are held
 * back, handed over in the order of writing, and pass the filter of the logger that gets them in
 * the end.
 */
#include <gmock/gmock.h>

#include "game/game_foundation/logger/project_logger.h"
#include "library/diagnostics/debug_ex.h"

namespace app::logger {
namespace {

using core::logging::LogName;
using core::logging::TypeLog;
using diagnostics::DebugEx;
using game_foundation::logger::ProjectLogger;

struct ErrorsOnly : core::logging::ILogging {
    bool IsLog(TypeLog level, const LogName&, const LogName&) override { return level == TypeLog::Error; }
    // Log filters nothing itself, so "hidden" would turn up in `lines` if IsLog were not asked
    // first.
    void Log(TypeLog, const LogName& sender, const LogName&, std::string_view message) override {
        lines.push_back(sender.Text() + ": " + std::string(message));
    }
    std::vector<std::string> lines;
};

TEST(ProjectLogger, TheLinesOfGameAndModulesWaitForTheLoggerInTheirOrder) {
    engine::LogCapture console;
    ProjectLogger::Log("before the start");
    DebugEx::InitDeferredLogs();
    ProjectLogger::GetLogger()->Log(TypeLog::Error, "Module", {}, "kept");
    ProjectLogger::Log("hidden");
    ProjectLogger::LogError("kept too");
    const auto errors = std::make_shared<ErrorsOnly>();
    DebugEx::Init(errors);
    ProjectLogger::LogError("late");
    DebugEx::UseConsole();
    // Five lines are written: three reach `errors`, "hidden" is dropped, and the first went out
    // before deferring began.
    EXPECT_EQ(console.Lines().size(), 1u);
    EXPECT_THAT(errors->lines, testing::ElementsAre("Module: kept", "ProjectLogger: kept too", "ProjectLogger: late"));
}

} // namespace
} // namespace app::logger
