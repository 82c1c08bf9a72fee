/*
 * Turns the raw settings into the values that the library works with, and keeps the log that its
 * parts share. LogAt asks GetLogger for a target: the module's logger once SetLogger has stored
 * one, before that a proxy, which is pointed at the logger when it arrives.
 */
#include "library/remote_configs/parameters.h"

#include <fmt/format.h>

#include "engine/base/time.h"
#include "engine/device/device.h"
#include "library/core/logging/outputs.h"
#include "library/core/serialize/json.h"

namespace remote_configs {

using namespace core::logging;

int GeneralConfigParameters::GlobalTimeoutInSec() const {
    // A negative setting means the default of 15; large ones are capped, so 120 becomes 90, while
    // 0 stays 0.
    const int seconds = config.request_global_timeout;
    return seconds < 0 ? Config::default_global_timeout : std::min(seconds, Config::max_timeout);
}

std::string GeneralConfigParameters::GetAppVersion() const {
    return app_version.value_or(std::string(engine::device::application_version));
}

std::optional<std::string> GeneralConfigParameters::GetAppVersionForCacheValidation() const {
    if (!config.validation_cache_on_app_version_changed) return std::nullopt;
    return GetAppVersion();
}

std::string GeneralConfigParameters::ToString() const {
    // Shows the version as it was set, so it is empty where GetAppVersion falls back to the
    // engine's.
    return fmt::format("GlobalTimeoutInSec={}, AppVersion={}, ValidationCacheOnAppVersionChanged={}",
                       GlobalTimeoutInSec(), app_version.value_or(""),
                       *PlainText(config.validation_cache_on_app_version_changed));
}

std::string LoadStatusArgs::ToString() const { return core::serialize::EngineJsonConverter::ToPrettyJson(*this); }

static std::shared_ptr<ILogging> module_logger;
static std::shared_ptr<LoggerProxy> waiting_lines;

ILogging* DebugLogger::GetLogger() {
    if (module_logger) return module_logger.get();
    if (!waiting_lines) waiting_lines = std::make_shared<LoggerProxy>(module_tag);
    return waiting_lines.get();
}

void DebugLogger::SetLogger(std::shared_ptr<ILogging> logger) {
    module_logger = std::move(logger);
    // Emptied even for a null logger, in which case the next GetLogger call makes a new proxy.
    if (const auto waiting = std::exchange(waiting_lines, nullptr); waiting && module_logger)
        waiting->Set(module_logger);
}

LoggerFacade LogAt(TypeLog level, LogName sender, LogName tag) {
    ILogging* const logger = DebugLogger::GetLogger();
    if (!logger->IsLog(level, sender, tag)) return {};
    return {logger, level, std::move(sender), std::move(tag)};
}

std::uint32_t SecondsFromUnixEra() {
    // Rounded, so 1.6 gives 2, and clamped before the cast, since converting a double beyond the
    // target's range is undefined.
    return std::uint32_t(std::clamp(std::nearbyint(engine::Clock::UtcNow().UnixSeconds()), 0., double(UINT32_MAX)));
}

} // namespace remote_configs
