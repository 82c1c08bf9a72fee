/*
 * Makes the parts of a record and turns them into text. A stack holds either captured frames,
 * which become text when asked for, or a finished text. A sender is reduced to its names when the
 * record is made, and `SettleTag` has to run before the tag is used. `AppendTo` finally writes the
 * lines for an output, with the stack below the message.
 */
#include "library/diagnostics/logs/record.h"

#include <fmt/args.h>
#include <fmt/format.h>

#include <typeindex>

#include "engine/base/stack.h"

namespace diagnostics::logs {

using engine::DateTime;
using engine::TimeSpan;

// --- stacks ---

// Different every time, so that two problems without a stack are not taken for the same one.
static std::string Placeholder() { return fmt::format("<EMPTY STACKTRACE {}>", engine::Clock::UtcNow().Ticks()); }

// Must not be inlined: the added 1 skips the frame of this function, which has to exist for that.
[[gnu::noinline]] StackTrace StackTrace::Capture(int offset, int deep) {
    offset = std::max(offset, 0);
    if (deep < 0) deep = 1000;
    StackTrace stack;
    // `deep` includes the frames that are skipped. An offset of 2 and a depth of 5 give at most 3
    // frames, and an offset of 5 would leave none.
    if (offset >= deep) return stack;
    stack.frames_ = engine::CaptureStack(offset + 1, deep - offset);
    // Gives `FirstLine` something to tell this stack from others by.
    if (stack.frames_.empty()) stack.first_line_ = Placeholder();
    return stack;
}

StackTrace StackTrace::FromText(std::string text) {
    StackTrace stack;
    if (const std::size_t end = text.find('\n'); end != text.npos) stack.first_line_ = text.substr(0, end);
    stack.text_ = std::move(text);
    return stack;
}

StackTrace StackTrace::FromException(std::string text, WhenEmpty when_empty) {
    StackTrace stack;
    stack.text_ = text.empty() && when_empty == WhenEmpty::BeUnique ? Placeholder() : std::move(text);
    // Without a line break `find` returns `npos`, and the whole text is the first line.
    stack.first_line_ = stack.text_.substr(0, stack.text_.find('\n'));
    return stack;
}

std::string StackTrace::FirstLine() const {
    if (frames_.empty()) return first_line_;
    const std::string text = GetStackTrace();
    return text.substr(0, text.find('\n') + 1);
}

// Captured frames are turned into text anew at every call, so keep the result if it is needed
// twice.
std::string StackTrace::GetStackTrace() const { return frames_.empty() ? text_ : engine::StackText(frames_); }

// --- senders ---

std::optional<SenderInfo> GetSenderInfo(const LogName& sender) {
    // A sender given as a text uses it for both names. An empty text means that there is no
    // sender.
    if (!sender.Type()) {
        const std::string text = sender.Text();
        return text.empty() ? std::nullopt : std::optional(SenderInfo{text, text});
    }
    // Names are kept, because making one costs more than all the rest of a log line.
    static auto& lock = *new std::mutex;
    // Never deleted, so that lines logged while static objects are being destroyed still find it.
    static auto& known = *new std::map<std::type_index, SenderInfo>;
    const std::scoped_lock locked(lock);
    SenderInfo& info = known[*sender.Type()];
    // An empty name marks an entry that the line above has just inserted. If making the names
    // throws, the entry stays empty and is filled at the next try.
    if (info.name.empty()) info = {FullNameOf(*sender.Type()), core::runtime::SimpleNameOf(*sender.Type())};
    return info;
}

std::string FullNameOf(const std::type_info& type) {
    std::string name = engine::NameOf(type);
    // "game::net::Client" becomes "game.net.Client", and names of groups are compared with this
    // form.
    for (std::size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, ".");
    return name;
}

// --- records ---

LogData::LogData(TypeLog type, StackTrace stack_trace, const LogName& sender, std::string tag, std::string_view message)
    : type(type),
      stack_trace(std::move(stack_trace)),
      sender(GetSenderInfo(sender)),
      tag(std::move(tag)),
      message(message.empty() ? empty_message : message) {}

LogData LogData::CreateFormat(TypeLog type, StackTrace stack_trace, const LogName& sender, std::string tag,
                              std::string_view format, const std::vector<std::string>& texts) {
    fmt::dynamic_format_arg_store<fmt::format_context> values;
    // All values are texts, so a format that asks for a number, such as "{:d}", fails.
    for (const std::string& text : texts) values.push_back(text);
    std::string message;
    try {
        message = fmt::vformat(format, values);
    } catch (const fmt::format_error& failure) {
        // A wrong format doesn't lose the record: its message is then the bare format with the
        // reason behind it.
        message = std::string(format) + ": " + failure.what();
        core::logging::StaticLogger::Log(TypeLog::Exception, "LogData", "ApplyParamsToFormatMsg", message);
    }
    return {type, std::move(stack_trace), sender, std::move(tag), message};
}

std::string LogData::GetFormattedTime(std::string_view format) const {
    return core::runtime::GetFormattedTime(time, format);
}

// "#Net lost" gives the tag "Net" and the message "lost". "[Net] lost" gives the same tag, but the
// blank stays in front of the message.
void LogData::GetTagFromMessageIfNotExist() {
    if (!tag.empty() || message.size() < 4 || (message[0] != '#' && message[0] != '[')) return;
    const std::size_t end = message.find(message[0] == '#' ? ' ' : ']', 1);
    // Leaves the message alone when the tag has no end or is empty, as in "[] lost", or when a
    // second bracket opens first, as in "[a [b] c".
    if (end == message.npos || end == 1 || (message[0] == '[' && message.find('[', 1) < end)) return;
    tag = message.substr(1, end - 1);
    message.erase(0, end + 1);
    if (message.empty()) message = empty_message;
}

void LogData::SettleTag(std::string_view default_tag) {
    // The default comes last, because a tag that is set already would keep the one in the message
    // from being read.
    GetTagFromMessageIfNotExist();
    // "[Net]" becomes "Net". For a tag of brackets alone `npos + 1` is 0, so all of it is erased
    // and the default applies.
    tag.erase(tag.find_last_not_of("[]") + 1);
    tag.erase(0, tag.find_first_not_of("[]"));
    if (tag.empty()) tag = default_tag;
}

// Works out the date only once a second, because that is slow.
static void AppendTime(std::string& lines, DateTime time) {
    // Each thread has its own text, so no lock is needed.
    thread_local struct {
        std::int64_t second = -1;
        std::array<char, 48> text;
        std::size_t length;
    } last;
    if (const std::int64_t second = time.Ticks() / TimeSpan::ticks_per_second; second != last.second) {
        last.second = second;
        last.length = core::runtime::GetFormattedTime(time).copy(last.text.data(), last.text.size());
    }
    // The place in the pattern serves as the place in the text, so whatever stands before it must
    // be as wide in the pattern as in the result.
    constexpr std::size_t microseconds_at = core::runtime::log_time_pattern.find("ffffff");
    // Ten ticks are one microsecond: a rest of 1234567 ticks gives 123456. The digits are written
    // from the last to the first, so 42 becomes "000042".
    std::int64_t microseconds = time.Ticks() % TimeSpan::ticks_per_second / 10;
    for (std::size_t digit = 6; digit-- > 0; microseconds /= 10)
        last.text[microseconds_at + digit] = char('0' + microseconds % 10);
    lines.append("[").append(last.text.data(), last.length) += ']';
}

void LogData::AppendTo(std::string& lines) const {
    using core::logging::AppendWithBrackets;
    AppendTime(lines, time);
    AppendWithBrackets(lines, engine::ToText(type));
    AppendWithBrackets(lines, tag);
    if (sender) AppendWithBrackets(lines, sender->name);
    lines.append(" ").append(message);
    // A message that ends its own line gets no second line break. An empty stack adds nothing, and
    // the same check below then finds the line ended.
    if (!lines.ends_with('\n')) lines += '\n';
    lines += stack_trace.GetStackTrace();
    if (!lines.ends_with('\n')) lines += '\n';
}

} // namespace diagnostics::logs
