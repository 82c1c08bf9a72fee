/*
 * Sends the game's own lines to DebugEx under one sender name, and gives library modules a proxy
 * with an exchangeable target. GetLogger hands out the same proxy each time, so SetLogger also
 * redirects modules that took their logger earlier.
 */
#include "game/game_foundation/logger/project_logger.h"

#include "library/core/logging/outputs.h"
#include "library/diagnostics/debug_ex.h"

namespace game_foundation::logger {
namespace {

using core::logging::LoggerProxy;
using diagnostics::DebugEx;

constexpr const char* sender = "ProjectLogger";

const std::shared_ptr<LoggerProxy>& ForModules() {
    // Built on the first call, so it does not depend on the order in which static objects of other
    // sources are initialized.
    static const auto proxy = std::make_shared<LoggerProxy>("", DebugEx::GetLogger());
    return proxy;
}

} // namespace

void ProjectLogger::Log(std::string_view message) { DebugEx::IsLogInfo(sender, nullptr).Log(message); }
void ProjectLogger::LogWarning(std::string_view message) { DebugEx::IsLogWarning(sender, nullptr).Log(message); }
void ProjectLogger::LogError(std::string_view message) { DebugEx::IsLogError(sender, nullptr).Log(message); }
void ProjectLogger::LogException(const std::exception_ptr& exception) {
    DebugEx::IsLogException(sender, nullptr).Log(exception);
}

void ProjectLogger::SetLogger(std::shared_ptr<core::logging::ILogging> logger) {
    ForModules()->Set(logger ? std::move(logger) : DebugEx::GetLogger());
}

std::shared_ptr<core::logging::ILogging> ProjectLogger::GetLogger() { return ForModules(); }

} // namespace game_foundation::logger
