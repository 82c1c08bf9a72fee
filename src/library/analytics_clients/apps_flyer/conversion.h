// Handles conversion data: publishes a short record for the other modules, and reports the media source to the backend.
#pragma once

#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "library/analytics_clients/apps_flyer/config.h"

namespace apps_flyer {

// "prefix", "media_source", "campaign" and "install_time", which is a shared `engine::DateTime` or null.
engine::Dictionary MapConversionData(const engine::Dictionary& data, core::logging::ILogging* logger);

// Publishes the record, and reports its media source unless the backend has accepted that one before.
engine::Task<> SendConversionData(CallbackData data, Connections connections,
                                  std::shared_ptr<core::logging::ILogging> logger);

} // namespace apps_flyer
