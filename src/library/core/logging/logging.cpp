#include "library/core/logging/logging.h"

namespace core::logging {

LoggerFacade::LoggerFacade(ILogging* logger, TypeLog level, LogName sender, LogName tag) {
    if (!logger || !logger->IsLog(level, sender, tag)) return;
    logger_ = logger;
    level_ = level;
    sender_ = std::move(sender);
    tag_ = std::move(tag);
}

LoggerFacade IsTrace(ILogging* logger, LogName sender, LogName tag) {
    return {logger, TypeLog::Trace, std::move(sender), std::move(tag)};
}
LoggerFacade IsDebug(ILogging* logger, LogName sender, LogName tag) {
    return {logger, TypeLog::Debug, std::move(sender), std::move(tag)};
}
LoggerFacade IsInfo(ILogging* logger, LogName sender, LogName tag) {
    return {logger, TypeLog::Info, std::move(sender), std::move(tag)};
}
LoggerFacade IsWarn(ILogging* logger, LogName sender, LogName tag) {
    return {logger, TypeLog::Warning, std::move(sender), std::move(tag)};
}
LoggerFacade IsError(ILogging* logger, LogName sender, LogName tag) {
    return {logger, TypeLog::Error, std::move(sender), std::move(tag)};
}
LoggerFacade IsException(ILogging* logger, LogName sender, LogName tag) {
    return {logger, TypeLog::Exception, std::move(sender), std::move(tag)};
}

void LogStringFactory::CreateStringBuilder(std::string& lines, TypeLog level, const LogName& sender, const LogName& tag,
                                           std::string_view message, engine::DateTime time) {
    AppendWithBrackets(lines, runtime::GetFormattedTime(time));
    AppendWithBrackets(lines, engine::ToText(level));
    AppendWithBrackets(lines, tag.Text());
    AppendWithBrackets(lines, sender.Text());
    lines.append(" ").append(message);
    if (!lines.ends_with('\n')) lines += '\n';
}

static std::string_view OrEmpty(std::string_view text) { return text.empty() ? "<Empty>" : text; }

void LogBuilder::AddValue(const std::optional<std::string>& value) {
    if (value) text_.append(OrEmpty(*value)) += ' ';
}

void LogBuilder::AddPair(std::string_view key, const std::optional<std::string>& value) {
    if (!key.data()) return AddValue(value);
    text_.append(OrEmpty(key)).append("=(").append(value ? OrEmpty(*value) : "null").append(") ");
}

LogBuilder& LogBuilder::AddNewLine() {
    if (is_wanted_ && !text_.ends_with('\n')) text_ += '\n';
    return *this;
}

void LogBuilder::Build() {
    logger_.Log(text_);
    text_.clear();
}

void StaticLogger::Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) {
    if (level != TypeLog::Exception && level != TypeLog::Error) return;
    std::string line;
    LogStringFactory::CreateStringBuilder(line, level, sender, tag, message);
    if (level == TypeLog::Exception)
        engine::LogException("logging.StaticLogger", line);
    else
        engine::LogError("logging.StaticLogger", line);
}

} // namespace core::logging
