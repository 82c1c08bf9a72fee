/*
 * Turns calls of the game, calls with console channels and lines of the console into records. Each
 * way checks whether its provider is active, adds a stack if the level or the configuration asks
 * for one, and ends in `Send`, which settles the tag and raises the event. What is thrown in
 * `Send` stops there, so a failing output doesn't disturb the code that logs.
 */
#include "library/diagnostics/logs/providers.h"

namespace diagnostics::logs {

using engine::LogChannel;

void LogProviderBase::OnUpdateParameters(const Parameters& parameters) {
    // Settings that are missing keep their present value. `SetActive` is virtual, which is how
    // `EngineCallbackLogProvider` starts and stops listening here.
    SetActive(parameters.Get<bool>(name_ + "Enable", is_active_));
    wants_stacks_ = parameters.Get<bool>(name_ + "StackTraceEnable", wants_stacks_);
}

// Removes the calls within the log itself. They tell nothing, and would be the first line of every report.
static std::string WithoutOwnFrames(std::string stack) {
    constexpr std::string_view own[]{"LogProvider",    "diagnostics.DebugEx",  "diagnostics.Proxy", "core.logging.",
                                     "ProjectLogger.", "engine.TellListeners", "engine.Write(",     "engine.Log"};
    std::size_t begin = 0;
    // The last line is never removed, even when it belongs to the log, so a stack that has text
    // keeps some. With an empty text, `size() - 1` wraps around to `npos`, and the loop ends at
    // once.
    for (std::size_t end; (end = stack.find('\n', begin)) < stack.size() - 1; begin = end + 1) {
        // The bracket is included so that "engine.Write(" matches that function alone and not,
        // say, "engine.WriteAll(".
        const std::string_view function = std::string_view(stack).substr(begin, stack.find('(', begin) + 1 - begin);
        if (std::ranges::none_of(own, [&](auto name) { return function.find(name) != function.npos; })) break;
    }
    return stack.erase(0, begin);
}

StackTrace LogProviderBase::CreateStacktrace(TypeLog level, std::string text) const {
    // Taking a stack costs time, so other lines go without one unless the configuration wants it.
    if (!wants_stacks_ && !IsFailure(level)) return {};
    if (text.empty()) text = StackTrace::Capture().GetStackTrace();
    return StackTrace::FromText(WithoutOwnFrames(std::move(text)));
}

void LogProviderBase::Send(const char* operation, LogData record, std::string_view default_tag) const {
    try {
        // Must come before sending, because the filter and the outputs go by the tag.
        record.SettleTag(default_tag);
        SendLog(record);
    } catch (...) {
        core::logging::StaticLogger::LogException(this, operation, std::current_exception());
    }
}

// --- CustomLogProvider ---

bool CustomLogProvider::IsLog(TypeLog level, const LogName& sender, const LogName& tag) {
    // The groups and the mask are read here, and the filter relies on this lock for them.
    const auto lock = LockLogs();
    if (!filter_ || filter_->CanSendByLogType(level)) return true;
    // Fewer than all levels means that no group is selected. Neither tag nor sender can help then,
    // and the work of making their names is saved.
    if (filter_->PossibleLevels() != TypeLog::All) return false;
    // A sender that is given as a text is only checked later, when the record reaches the filter.
    return filter_->CanSendByTag(tag.Text()) || (sender.Type() && filter_->CanSendBySender(GetSenderInfo(sender)));
}

void CustomLogProvider::Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) {
    if (IsActive()) Send("Log", {level, CreateStacktrace(level), sender, tag.Text(), message});
}

void CustomLogProvider::LogFormat(TypeLog level, const LogName& sender, const LogName& tag, std::string_view format,
                                  const std::vector<std::string>& texts) {
    // Leaves before the texts are put into the format, which would be wasted work.
    if (!IsActive()) return;
    Send("LogFormat", LogData::CreateFormat(level, CreateStacktrace(level), sender, tag.Text(), format, texts));
}

// --- EngineLogProvider ---

TypeLog LevelOf(LogChannel channel) {
    switch (channel) {
        case LogChannel::Plain:
            return TypeLog::Info;
        case LogChannel::Warning:
            return TypeLog::Warning;
        case LogChannel::Error:
            return TypeLog::Error;
        case LogChannel::Exception:
            return TypeLog::Exception;
    }
    // Reached only with a value that none of the cases names.
    return TypeLog::None;
}

void EngineLogProvider::Log(LogChannel channel, std::string_view message, std::string tag, const LogName& context) {
    const TypeLog level = LevelOf(channel);
    if (IsActive()) Send("InnerLog", {level, CreateStacktrace(level), context, std::move(tag), message});
}

void EngineLogProvider::LogException(const std::exception_ptr& exception, const LogName& context) {
    // The stack of the record is that of this call and not that of the place that threw.
    Log(LogChannel::Exception, engine::Describe(exception), {}, context);
}

void EngineLogProvider::LogFormat(LogChannel channel, std::string_view format, const std::vector<std::string>& texts,
                                  const LogName& context) {
    const TypeLog level = LevelOf(channel);
    if (IsActive()) Send("InnerLog", LogData::CreateFormat(level, CreateStacktrace(level), context, {}, format, texts));
}

void EngineLogProvider::OnUpdateParameters(const Parameters& parameters) {
    using engine::LogStack;
    LogProviderBase::OnUpdateParameters(parameters);
    // When this is switched off, the stack settings of the console stay as they are.
    if (!parameters.Get<bool>("engineLogOverrideStacktraceEnable", true)) return;
    // By default plain lines and warnings come without a stack. Errors and exceptions get names in
    // either case.
    const bool only_for_errors = parameters.Get<bool>("engineLogStacktraceOnlyErrorEnable", true);
    for (const LogChannel channel : {LogChannel::Plain, LogChannel::Warning})
        engine::SetLogStack(channel, only_for_errors ? LogStack::None : LogStack::Names);
    for (const LogChannel channel : {LogChannel::Error, LogChannel::Exception})
        engine::SetLogStack(channel, LogStack::Names);
}

// --- EngineCallbackLogProvider ---

void EngineCallbackLogProvider::SetActive(bool is_active) {
    LogProviderBase::SetActive(is_active);
    // `shared_from_this` throws when no shared pointer owns the object yet, so this can't be
    // switched on in the constructor.
    is_active ? engine::AddLogListener(shared_from_this()) : engine::RemoveLogListener(*this);
}

void EngineCallbackLogProvider::HandleLog(const engine::LogLine& line, std::string stack) {
    const TypeLog level = LevelOf(line.channel);
    if (!IsActive()) return;
    // "Engine" is only the last resort: "[Net] lost" gets the tag "Net", while "lost" gets
    // "Engine".
    Send("HandleLog", {level, CreateStacktrace(level, std::move(stack)), line.sender, {}, line.text}, "Engine");
}

} // namespace diagnostics::logs
