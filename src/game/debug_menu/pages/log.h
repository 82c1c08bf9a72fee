// The page that shows the last records of the log.
#pragma once

#include <deque>

#include "engine/base/geometry.h"
#include "game/debug_menu/api/debug_menu.h"
#include "library/diagnostics/logs/pipeline.h"

namespace debug_menu {

using diagnostics::logs::LogData;

// The output of the log from which the page gets its records. It is registered before the page is created.
class DebugMenuLogsListener final : public diagnostics::logs::ILogOutput,
                                    public std::enable_shared_from_this<DebugMenuLogsListener> {
public:
    // Raised on the thread that logs, while `LockLogs()` is held. Hold it as well to subscribe or unsubscribe.
    engine::Event<const LogData&> LogReceived;
    void OutputLog(const diagnostics::logs::ILogProvider&, const LogData& record) override {
        LogReceived.Raise(record);
    }
};

// Collects records from its creation on, also when the menu is switched off. The text of a record is made when it is
// shown for the first time.
class LogDebugMenu final : public BaseDebugMenu {
public:
    LogDebugMenu(IDebugMenuHolder& holder, DebugMenuLogsListener& listener);
    ~LogDebugMenu() override;
    void Draw() override;

private:
    struct LogRecord {
        LogData data;
        std::string text;
    };
    struct LogTab {
        static constexpr std::size_t capacity = 100;
        diagnostics::logs::TypeLog level;
        std::string_view name;
        engine::Color colour;
        bool is_selected;
        // The newest record is the first.
        std::deque<std::shared_ptr<LogRecord>> records;
    };
    struct LogViewData {
        engine::Color colour;
        std::shared_ptr<LogRecord> record;
    };

    void Receive(const LogData& record);
    void DrawSwitches();
    // The records of all selected tabs, the newest first.
    std::vector<LogViewData> Merged() const;

    // These two are used on all threads that log. Hold `LockLogs()`.
    std::vector<LogTab> tabs_;
    bool is_paused_ = false;

    std::string detail_;
    engine::Subscription records_;
};

} // namespace debug_menu
