/*
 * Sends the game's static log calls to a replaceable logger, or to the engine's console while none
 * is set. The four log methods share Write, and all state lies in one Target that is made on first
 * use.
 */
#include "engine/base/log.h"
#include "game/app/api/logger.h"
#include "library/core/logging/outputs.h"

namespace app::logger {
namespace {

using core::logging::TypeLog;

constexpr const char* sender = "ProjectLogger";

struct Target {
    std::shared_ptr<core::logging::ILogging> logger;
    // GetLogger hands out this proxy instead of the logger, so whoever got it before SetLogger
    // still reaches the logger that is set later.
    std::shared_ptr<core::logging::LoggerProxy> for_modules = std::make_shared<core::logging::LoggerProxy>();
};
Target& CommonTarget() {
    static Target target;
    return target;
}

void Write(TypeLog level, std::string_view message, void (*to_console)(std::string_view, std::string_view)) {
    // The copy keeps the logger alive during the call, even if logging leads to SetLogger.
    const auto logger = CommonTarget().logger;
    if (!logger)
        to_console(sender, message);
    else if (logger->IsLog(level, sender, {}))
        logger->Log(level, sender, {}, message);
}

} // namespace

void ProjectLogger::Log(std::string_view message) { Write(TypeLog::Info, message, engine::Log); }
void ProjectLogger::LogWarning(std::string_view message) { Write(TypeLog::Warning, message, engine::LogWarning); }
void ProjectLogger::LogError(std::string_view message) { Write(TypeLog::Error, message, engine::LogError); }
void ProjectLogger::LogException(const std::exception_ptr& exception) {
    Write(TypeLog::Exception, engine::Describe(exception), engine::LogException);
}

void ProjectLogger::SetLogger(std::shared_ptr<core::logging::ILogging> logger) {
    CommonTarget().logger = logger;
    // On null the old proxy is cleared first, because modules may still hold it after the fresh
    // Target has taken its place.
    CommonTarget().for_modules->Set(logger);
    // The next logger hears nothing of what is kept until now.
    if (!logger) CommonTarget() = {};
}

std::shared_ptr<core::logging::ILogging> ProjectLogger::GetLogger() { return CommonTarget().for_modules; }

} // namespace app::logger
