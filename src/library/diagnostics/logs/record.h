// One line of the log with its time, level, sender, tag and stack.
#pragma once

#include "library/core/logging/logging.h"

namespace diagnostics::logs {

using core::logging::LogName;
using core::logging::TypeLog;

constexpr bool IsFailure(TypeLog level) { return level == TypeLog::Exception || level == TypeLog::Error; }

// A call stack as text. Each call is a line, such as "  at sudoku.board.Cell.Show(int, bool)".
class StackTrace {
public:
    // An empty stack.
    StackTrace() = default;
    // The caller's stack without its innermost `offset` calls, and no more than `deep` calls. The names are only looked
    // up when somebody reads the text.
    static StackTrace Capture(int offset = 0, int deep = 1000);
    static StackTrace FromText(std::string text);
    // The stack that came with an exception. `BeUnique` makes up a text when it is empty, so that reports of different
    // exceptions are not taken for repeats.
    enum class WhenEmpty { StayEmpty, BeUnique };
    static StackTrace FromException(std::string text, WhenEmpty when_empty = WhenEmpty::StayEmpty);

    bool IsEmpty() const { return frames_.empty() && text_.empty(); }
    std::string FirstLine() const;
    std::string GetStackTrace() const;

private:
    std::vector<void*> frames_;
    std::string text_, first_line_;
};

struct SenderInfo {
    // For an object these are "shop.Store" and "Store"; a sender that is given as a text is the same in both.
    std::string full_name, name;
};
// No value when the name is empty.
std::optional<SenderInfo> GetSenderInfo(const LogName& sender);
std::string FullNameOf(const std::type_info& type);

struct LogData {
    static constexpr std::string_view empty_message = "#EMPTY_MSG";

    LogData(TypeLog type, StackTrace stack_trace, const LogName& sender, std::string tag, std::string_view message);
    // `texts` replace "{0}", "{1}" ... in the format.
    static LogData CreateFormat(TypeLog type, StackTrace stack_trace, const LogName& sender, std::string tag,
                                std::string_view format, const std::vector<std::string>& texts);
    static LogData CreateForReport(const LogName& sender, std::string tag, std::string_view message) {
        return {TypeLog::None, {}, sender, std::move(tag), message};
    }

    // The time of the record in the local time zone.
    std::string GetFormattedTime(std::string_view format = {}) const;
    // Without a tag, takes it from a message such as "#Net connected" or "[Net] connected".
    void GetTagFromMessageIfNotExist();
    // Does the above, falls back on the default tag, and removes brackets around the tag.
    void SettleTag(std::string_view default_tag = {});
    // Adds the record in the format of the log files: its line, and below that its stack.
    void AppendTo(std::string& lines) const;

    engine::DateTime time = engine::Clock::UtcNow();
    TypeLog type;
    StackTrace stack_trace;
    std::optional<SenderInfo> sender;
    std::string tag;
    // Never empty.
    std::string message;
};

} // namespace diagnostics::logs
