#include "game/app/api/logger.h"

#include <gmock/gmock.h>

#include "library/core/logging/logging.h"

namespace app::logger {
namespace {

using core::logging::LogName;
using core::logging::TypeLog;

struct ErrorsOnly : core::logging::ILogging {
    bool IsLog(TypeLog level, const LogName&, const LogName&) override { return level == TypeLog::Error; }
    void Log(TypeLog, const LogName& sender, const LogName&, std::string_view message) override {
        lines.push_back(sender.Text() + ": " + std::string(message));
    }
    std::vector<std::string> lines;
};

TEST(ProjectLogger, WritesToTheConsoleUntilThereIsALogger) {
    engine::LogCapture console;
    ProjectLogger::Log("early");
    ProjectLogger::GetLogger()->Log(TypeLog::Error, "Module", {}, "kept");
    const auto errors = std::make_shared<ErrorsOnly>();
    ProjectLogger::SetLogger(errors);
    ProjectLogger::Log("hidden");
    ProjectLogger::LogError("late");
    ProjectLogger::SetLogger(nullptr);
    EXPECT_EQ(console.Lines().size(), 1u);
    EXPECT_THAT(errors->lines, testing::ElementsAre("Module: kept", "ProjectLogger: late"));
}

} // namespace
} // namespace app::logger
