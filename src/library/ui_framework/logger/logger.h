// The logger of the UI managers. By default they log nothing.
#pragma once

#include "engine/base/log.h"

namespace ui_framework::logger {

// Both methods take views, so an implementation that keeps a message beyond the call must copy it.
class ILogger {
public:
    virtual ~ILogger() = default;
    virtual void Log(std::string_view tag, std::string_view message) = 0;
    virtual void LogError(std::string_view tag, std::string_view message) = 0;
};

// Drops both kinds of message, so its holder can log without a null check.
class FakeLogger final : public ILogger {
public:
    void Log(std::string_view, std::string_view) override {}
    void LogError(std::string_view, std::string_view) override {}
};

class EngineLogger final : public ILogger {
public:
    void Log(std::string_view tag, std::string_view message) override { engine::Log(sender, Line(tag, message)); }
    void LogError(std::string_view tag, std::string_view message) override {
        engine::LogError(sender, Line(tag, message));
    }

private:
    static constexpr std::string_view sender = "ui_framework.EngineLogger";
    // Two views can't be joined with `+`, hence the copies. Tag "A" and message "b" give "A b".
    static std::string Line(std::string_view tag, std::string_view message) {
        return std::string(tag) + " " + std::string(message);
    }
};

} // namespace ui_framework::logger
