#include "engine/base/log.h"
#include "game/app/api/logger.h"

namespace app::logger {

static constexpr std::string_view sender = "ProjectLogger";

void ProjectLogger::Log(std::string_view message) { engine::Log(sender, message); }
void ProjectLogger::LogWarning(std::string_view message) { engine::LogWarning(sender, message); }
void ProjectLogger::LogError(std::string_view message) { engine::LogError(sender, message); }
void ProjectLogger::LogException(const std::exception_ptr& exception) { engine::LogException(sender, exception); }

} // namespace app::logger
