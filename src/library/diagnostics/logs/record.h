// One call of the log: when, how grave, who, about what, and from where.
#pragma once

#include "library/core/logging/logging.h"

namespace diagnostics::logs {

using core::logging::LogName;
using core::logging::TypeLog;

constexpr bool IsFailure(TypeLog level) { return level == TypeLog::Exception || level == TypeLog::Error; }

// A line for each frame: "  at sudoku.board.Cell.Show(int, bool)".
class StackTrace {
public:
    // An empty one.
    StackTrace() = default;
    // Of the caller, without the innermost `offset` frames and down to frame `deep`. Names are looked up when read.
    static StackTrace Capture(int offset = 0, int deep = 1000);
    static StackTrace FromText(std::string text);
    // From the text that came with an exception.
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
    // "shop.Store" and "Store" for an object; a text is both.
    std::string full_name, name;
};
// None for nobody.
std::optional<SenderInfo> GetSenderInfo(const LogName& sender);
std::string FullNameOf(const std::type_info& type);

struct LogData {
    static constexpr std::string_view empty_message = "#EMPTY_MSG";

    LogData(TypeLog type, StackTrace stack_trace, const LogName& sender, std::string tag, std::string_view message);
    // The texts stand where the format says "{0}", "{1}" ...
    static LogData CreateFormat(TypeLog type, StackTrace stack_trace, const LogName& sender, std::string tag,
                                std::string_view format, const std::vector<std::string>& texts);
    static LogData CreateForReport(const LogName& sender, std::string tag, std::string_view message) {
        return {TypeLog::None, {}, sender, std::move(tag), message};
    }

    // In local time.
    std::string GetFormattedTime(std::string_view format = {}) const;
    // "#Net connected" and "[Net] connected" bring their own.
    void GetTagFromMessageIfNotExist();
    // That, and no brackets around the tag.
    void SettleTag(std::string_view default_tag = {});
    // As the files have it: the line, and the stack below it.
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
