/*
 * Writes the client's messages to one shared logger proxy, which `SetLogger` connects to the real
 * logger. Each logging method asks the proxy for the facade of its own level. The three that
 * accept further lines hand that facade to one helper, which joins everything into a single log
 * entry.
 */
#include "library/analytics_clients/ulvo/basics/debug_logger.h"

#include "library/analytics_clients/ulvo/basics/constants.h"
#include "library/core/logging/outputs.h"

namespace ulvo {
namespace {

using namespace core::logging;

LoggerProxy* Proxy() {
    // Created on the first call, so it also exists for code that logs while static objects are
    // still being initialized.
    static LoggerProxy proxy(Consts::ModuleTag);
    return &proxy;
}

void Write(const LoggerFacade& logger, const std::string& message, const DebugLogger::Lines& information,
           const DebugLogger::Lines& parameters) {
    // A false facade ends the call before any text is put together.
    if (!logger) return;
    if (information.empty() && parameters.empty()) return logger.Log(message);
    std::string text = message + "\n";
    for (const std::string& line : information) text += "    " + line + "\n";
    for (const std::string& line : parameters) text += "        " + line + "\n";
    logger.Log(text);
}

} // namespace

void DebugLogger::SetLogger(std::shared_ptr<ILogging> logger) { Proxy()->Set(std::move(logger)); }

bool DebugLogger::IsDebug() { return bool(core::logging::IsDebug(Proxy())); }

void DebugLogger::Debug(const std::string& message) { core::logging::IsDebug(Proxy()).Log(message); }

void DebugLogger::Log(const std::string& message, const Lines& information, const Lines& parameters) {
    Write(IsInfo(Proxy()), message, information, parameters);
}

void DebugLogger::LogWarning(const std::string& message, const Lines& information, const Lines& parameters) {
    Write(IsWarn(Proxy()), message, information, parameters);
}

void DebugLogger::LogError(const std::string& message, const Lines& information, const Lines& parameters) {
    Write(IsError(Proxy()), message, information, parameters);
}

} // namespace ulvo
