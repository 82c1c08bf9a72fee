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

// Who writes, or what it is about: an object, known by its class, or a text.
class LogName {
public:
    LogName(std::nullptr_t = nullptr) {}
    LogName(std::string text) : text_(std::move(text)) {}
    LogName(const char* text) : text_(text) {}
    template <class T>
    LogName(const T* object) : type_(object ? &typeid(*object) : nullptr) {}

    std::string Text() const { return type_ ? ShortNameOf(*type_) : text_; }
    // Null for a text.
    const std::type_info* Type() const { return type_; }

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

// Something that says more or less of itself, depending on the level.
class ILogNode {
public:
    virtual ~ILogNode() = default;
    virtual void GetLog(TypeLog level, std::string& text) const = 0;
};

// --- writing ---

// A logger for one level, sender and tag. False, and deaf, when the level does not pass.
class LoggerFacade {
public:
    LoggerFacade() = default;
    LoggerFacade(ILogging* logger, TypeLog level, LogName sender, LogName tag);
    explicit operator bool() const { return logger_ != nullptr; }

    // What was thrown is logged as an exception, whatever the level.
    template <class T>
    void Log(const T& message) const {
        if (!logger_) return;
        if constexpr (std::is_base_of_v<ILogNode, T>) {
            std::string text;
            message.GetLog(level_, text);
            Write(level_, text);
        } else if constexpr (std::is_same_v<T, std::string>) {
            Write(level_, message);
        } else {
            constexpr bool is_exception = std::is_same_v<T, std::exception_ptr> || std::is_base_of_v<std::exception, T>;
            Write(is_exception ? TypeLog::Exception : level_, LogText(message));
        }
    }

private:
    void Write(TypeLog level, std::string_view message) const { logger_->Log(level, sender_, tag_, message); }

    ILogging* logger_ = nullptr;
    TypeLog level_ = TypeLog::None;
    LogName sender_, tag_;
};

// Without a logger nothing is written.
LoggerFacade IsTrace(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsDebug(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsInfo(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsWarn(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsError(ILogging* logger, LogName sender = {}, LogName tag = {});
LoggerFacade IsException(ILogging* logger, LogName sender = {}, LogName tag = {});

// Puts a message together from named values: "deviceId=(a1b2) source=(Guid) ".
class LogBuilder {
public:
    // Only for its text.
    LogBuilder() = default;
    explicit LogBuilder(LoggerFacade logger) : logger_(std::move(logger)), is_wanted_(logger_) {}

    template <class T>
    LogBuilder& AddNode(const T& value) {
        if (!is_wanted_) return *this;
        if (const auto text = PlainText(value)) AddValue(*text);
        return *this;
    }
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
    // Never two in a row.
    LogBuilder& AddNewLine();

    void Build();
    const std::string& ToString() const { return text_; }

private:
    void AddValue(std::string_view text);
    void AddPair(std::string_view key, const std::optional<std::string>& value);

    LoggerFacade logger_;
    bool is_wanted_ = true;
    std::string text_;
};

// --- lines ---

// "[2026-12-20 06-18-05-123456 +3][Info][DeviceInfo][DeviceIdStorage] message", and the end of the line.
std::string LogLine(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message,
                    engine::DateTime time = engine::Clock::LocalNow());

// For code without a logger: exceptions and errors go to the console, all else nowhere.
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

} // namespace core::logging
