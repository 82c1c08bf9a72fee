// The page that shows the last records of the log.
#pragma once

#include <deque>

#include "engine/base/geometry.h"
#include "game/debug_menu/api/debug_menu.h"
#include "library/diagnostics/logs/pipeline.h"

namespace debug_menu {

using diagnostics::logs::LogData;

// The menu's own output of the log. It is there before the page is.
class DebugMenuLogsListener final : public diagnostics::logs::ILogOutput,
                                    public std::enable_shared_from_this<DebugMenuLogsListener> {
public:
    // On the thread that logs, with the logs locked; take that lock to come and to go.
    engine::Event<const LogData&> LogReceived;
    void OutputLog(const diagnostics::logs::ILogProvider&, const LogData& record) override {
        LogReceived.Raise(record);
    }
};

// Collects from when it is made, also with the menu switched off. A record becomes a text when it is first shown.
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
        // From the newest.
        std::deque<std::shared_ptr<LogRecord>> records;
    };
    struct LogViewData {
        engine::Color colour;
        std::shared_ptr<LogRecord> record;
    };

    void Receive(const LogData& record);
    void DrawSwitches();
    // Of the selected tabs, from the newest.
    std::vector<LogViewData> Merged() const;

    // These two are shared with every thread that logs.
    std::vector<LogTab> tabs_;
    bool is_paused_ = false;

    std::string detail_;
    engine::Subscription records_;
};

} // namespace debug_menu
