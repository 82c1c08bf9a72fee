/*
 * Keeps log lines from the time before there is a logger and hands them on when one comes. All
 * calls of DebugEx that reach a logger go through one Proxy, which either passes a line to its
 * logger, queues it or writes it to the console. LockLogs guards its state and can be taken again
 * by the same thread, which Log needs because it calls IsLog and Set.
 */
#include "library/diagnostics/debug_ex.h"

#include "library/diagnostics/frame/configuration.h"
#include "library/diagnostics/logs/console_output.h"

namespace diagnostics {
namespace {

using namespace core::logging;

constexpr std::size_t most_waiting = 1000;
constexpr engine::TimeSpan longest_wait(300 * engine::TimeSpan::ticks_per_second);

// Writes lines to the console when no logger comes, where the proxy of a library module would drop them: they may be
// all that is known of a start that failed.
class Proxy final : public ILogging {
public:
    bool IsLog(TypeLog level, const LogName& sender, const LogName& tag) override {
        const auto lock = LockLogs();
        if (logger_) return logger_->IsLog(level, sender, tag);
        // While lines wait, every level is taken, because the filter of the coming logger is not
        // known yet. Log asks that logger again when the line is replayed.
        return wait_ == Wait::ForLogger || Passes(level, FilterState::Default);
    }

    void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) override {
        const auto lock = LockLogs();
        // There is no timer: the age is checked when the next line arrives. Set then writes the
        // queue to the console, and this line follows it there.
        if (!waiting_.empty() && engine::Clock::UtcNow() - waiting_since_ > longest_wait) Set(nullptr, Wait::No);
        if (!IsLog(level, sender, tag)) return;
        if (const auto logger = logger_) return logger->Log(level, sender, tag, message);
        if (wait_ == Wait::No) return logs::WriteToConsole(level, sender.Or(tag).Text(), message);
        if (waiting_.empty()) waiting_since_ = engine::Clock::UtcNow();
        if (waiting_.size() == most_waiting) waiting_.pop_front();
        waiting_.push_back({level, sender, tag, std::string(message)});
    }

    enum class Wait { No, ForLogger };
    void Set(std::shared_ptr<ILogging> logger, Wait wait) {
        const auto lock = LockLogs();
        // The mask may have been narrowed for the previous logger and would drop levels that the
        // new one wants.
        if (logger != logger_) DebugEx::SetPossibleLevels(TypeLog::All);
        logger_ = std::move(logger);
        wait_ = wait;
        if (!logger_ && wait == Wait::ForLogger) return;
        // The queue is emptied before the replay. Otherwise Log would find old lines in it and
        // call Set again without end.
        for (const Line& line : std::exchange(waiting_, {})) Log(line.level, line.sender, line.tag, line.message);
    }
    void Defer() {
        const auto lock = LockLogs();
        wait_ = Wait::ForLogger;
    }

private:
    struct Line {
        TypeLog level;
        LogName sender, tag;
        std::string message;
    };

    std::shared_ptr<ILogging> logger_;
    Wait wait_ = Wait::No;
    std::deque<Line> waiting_;
    engine::DateTime waiting_since_;
};

// Never deleted, because lines are still logged while the program ends.
const std::shared_ptr<Proxy>& TheProxy() {
    static const auto& proxy = *new std::shared_ptr(std::make_shared<Proxy>());
    return proxy;
}

} // namespace

void DebugEx::InitDeferredLogs() { TheProxy()->Defer(); }
void DebugEx::Init(std::shared_ptr<ILogging> logger) { TheProxy()->Set(std::move(logger), Proxy::Wait::ForLogger); }
void DebugEx::UseConsole() { TheProxy()->Set(nullptr, Proxy::Wait::No); }
std::shared_ptr<ILogging> DebugEx::GetLogger() { return TheProxy(); }
bool DebugEx::IsLogEnable(TypeLog type) { return TheProxy()->IsLog(type, {}, {}); }

LoggerFacade DebugEx::Ask(LogName sender, LogName tag, TypeLog type) {
    // A bare pointer is enough, because the proxy is never deleted.
    return {TheProxy().get(), type, std::move(sender), std::move(tag)};
}

} // namespace diagnostics
