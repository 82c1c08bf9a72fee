// The log of the library modules. Ask for a level first; only what passes is put into words:
//
//     LogBuilder(IsInfo(logger, this)).AddNode("deviceId", id).AddNode("source", source).Build();
#pragma once

#include "library/core/logging/log_text.h"

namespace core::logging {

NAMED_FLAGS(TypeLog, std::int32_t, None = 0, Exception = 1, Error = 2, Warning = 4, Info = 8, Debug = 16, Trace = 32,
            All = 255)

// The levels that a module lets through.
NAMED_ENUM(FilterState, std::int32_t, Disable = 0, Critical = 3, Default = 15, Debug = 31, Full = 255)

constexpr bool Passes(TypeLog level, FilterState filter) {
    return level != TypeLog::None && (int(level) & ~int(filter)) == 0;
}

// The sender or the tag of a log line: a text, or an object, which is shown by its class.
class LogName {
public:
    LogName(std::nullptr_t = nullptr) {}
    LogName(std::string text) : text_(std::move(text)) {}
    LogName(const char* text) : text_(text) {}
    template <class T>
    LogName(const T* object) : type_(object ? &typeid(*object) : nullptr) {}

    std::string Text() const { return type_ ? ShortNameOf(*type_) : text_; }
    // The object's class. Null for a text.
    const std::type_info* Type() const { return type_; }
    // This name, or the other one when this is empty.
    const LogName& Or(const LogName& other) const { return type_ || !text_.empty() ? *this : other; }

private:
    std::string text_;
    const std::type_info* type_ = nullptr;
};

class ILogging {
public:
    virtual ~ILogging() = default;
    virtual bool IsLog(TypeLog level, const LogName& sender, const LogName& tag) = 0;
    virtual void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) = 0;
};

// An object that writes its own log text, which may depend on the level.
class ILogNode {
public:
    virtual ~ILogNode() = default;
    virtual void GetLog(TypeLog level, std::string& text) const = 0;
};

// Turns messages into text. What goes wrong with that is written into the text instead of being thrown.
class LogStringFactory {
public:
    // The text of a message without time, level, tag and sender.
    template <class T>
    static std::string CreateString(TypeLog level, const T& message) {
        constexpr bool is_node = std::is_base_of_v<ILogNode, T>;
        std::string text;
        try {
            if constexpr (is_node)
                message.GetLog(level, text);
            else
                text = LogText(message);
        } catch (...) {
            AppendFailure(text, is_node ? "LogStringFactory.InnerSetLog" : "StringBuilderExtensions.SafeAppendObject");
        }
        return text;
    }
    // Adds "[2026-12-20 06-18-05-123456 +3][Info][DeviceInfo][DeviceIdStorage] message", and the end of the line.
    static void CreateStringBuilder(std::string& lines, TypeLog level, const LogName& sender, const LogName& tag,
                                    std::string_view message, engine::DateTime time = engine::Clock::LocalNow());
};

// --- writing ---

// A logger for one level, sender and tag. When the level does not pass it is false and writes nothing.
class LoggerFacade {
public:
    LoggerFacade() = default;
    LoggerFacade(ILogging* logger, TypeLog level, LogName sender, LogName tag);
    explicit operator bool() const { return logger_ != nullptr; }

    // An exception is logged as an exception, whatever the level of this logger.
    template <class T>
    void Log(const T& message) const {
        constexpr bool is_exception = std::is_same_v<T, std::exception_ptr> || std::is_base_of_v<std::exception, T>;
        if (!logger_) return;
        if constexpr (std::is_same_v<T, std::string>)
            Write(level_, message);
        else
            Write(is_exception ? TypeLog::Exception : level_, LogStringFactory::CreateString(level_, message));
    }
    // The values stand where the format says "{0}", "{1}" ...
    template <class... T>
    void LogFormat(std::string_view format, const T&... values) const {
        if (!logger_) return;
        std::string text;
        SafeAppendFormat(text, format, {PlainText(values).value_or("")...});
        Write(level_, text);
    }

private:
    void Write(TypeLog level, std::string_view message) const { logger_->Log(level, sender_, tag_, message); }

    ILogging* logger_ = nullptr;
    TypeLog level_ = TypeLog::None;
    LogName sender_, tag_;
};

// `logger` may be null; nothing is written then.
LoggerFacade IsTrace(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsDebug(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsInfo(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsWarn(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsError(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsException(ILogging* logger, LogName sender = {}, LogName tag = {});

// Puts a message together from named values: "deviceId=(a1b2) source=(Guid) ".
class LogBuilder {
public:
    // For callers that only want the text.
    LogBuilder() = default;
    explicit LogBuilder(LoggerFacade logger) : logger_(std::move(logger)), is_wanted_(logger_) {}
    // Appends to the given text.
    explicit LogBuilder(std::string& text) : text_(text) {}
    LogBuilder(const LogBuilder&) = delete;

    template <class T>
    LogBuilder& AddNode(const T& value) {
        if (is_wanted_) AddValue(PlainText(value));
        return *this;
    }
    // Without a key only the value is written.
    template <class T>
    LogBuilder& AddNode(std::string_view key, const T& value) {
        if (is_wanted_) AddPair(key, PlainText(value));
        return *this;
    }
    template <class T>
    LogBuilder& AppendConcreteWithBrackets(const T& value) {
        if (is_wanted_) AppendWithBrackets(text_, PlainText(value).value_or(""));
        return *this;
    }
    // Does nothing when the text ends with a new line already.
    LogBuilder& AddNewLine();

    void Build();
    const std::string& ToString() const { return text_; }

private:
    void AddValue(const std::optional<std::string>& value);
    void AddPair(std::string_view key, const std::optional<std::string>& value);

    LoggerFacade logger_;
    bool is_wanted_ = true;
    std::string own_text_;
    std::string& text_ = own_text_;
};

// For code without a logger: exceptions and errors go to the console, and everything else is dropped.
class StaticLogger {
public:
    static void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message);
    static void LogError(const LogName& sender, const LogName& tag, std::string_view message) {
        Log(TypeLog::Error, sender, tag, message);
    }
    static void LogException(const LogName& sender, const LogName& tag, const std::exception_ptr& exception) {
        Log(TypeLog::Exception, sender, tag, engine::Describe(exception));
    }
};

// For those who have two functions in place of a logger: whether to write at all, and where the messages go.
class WrapperLegacyLogger final : public ILogging {
public:
    WrapperLegacyLogger(std::function<bool()> is_log, std::function<void(std::string_view message)> log)
        : is_log_(std::move(is_log)), log_(std::move(log)) {}
    bool IsLog(TypeLog, const LogName&, const LogName&) override { return !is_log_ || is_log_(); }
    void Log(TypeLog, const LogName&, const LogName&, std::string_view message) override {
        if (log_) log_(message);
    }

private:
    std::function<bool()> is_log_;
    std::function<void(std::string_view)> log_;
};

} // namespace core::logging
