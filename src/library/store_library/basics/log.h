#pragma once

#include "library/core/logging/logging.h"

namespace store_library {

// The module's logger under the name of one of its parts. Values stand where the format says "{0}", "{1}" ...
class Log {
public:
    // Without a logger nothing is written.
    Log(std::shared_ptr<core::logging::ILogging> logger = nullptr, std::string tag = "")
        : logger_(std::move(logger)), tag_(std::move(tag)) {}
    Log Tagged(std::string tag) const { return {logger_, std::move(tag)}; }

    void Debug(std::string_view format, const auto&... values) const { At(Level::Debug).LogFormat(format, values...); }
    void Info(std::string_view format, const auto&... values) const { At(Level::Info).LogFormat(format, values...); }
    void Warn(std::string_view format, const auto&... values) const { At(Level::Warning).LogFormat(format, values...); }
    void Error(std::string_view format, const auto&... values) const { At(Level::Error).LogFormat(format, values...); }
    void Exception(std::string_view format, const auto&... values) const {
        At(Level::Exception).LogFormat(format, values...);
    }

private:
    using Level = core::logging::TypeLog;
    core::logging::LoggerFacade At(Level level) const { return {logger_.get(), level, "StoreServices", tag_}; }

    std::shared_ptr<core::logging::ILogging> logger_;
    std::string tag_;
};

} // namespace store_library
