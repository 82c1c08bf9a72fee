#pragma once

#include "engine/outside/crashlytics.h"
#include "stand_ins/common/recent.h"

namespace stand_ins::telemetry {

// A service for crash reports that sends nothing, and only remembers the last lines of the log.
class Crashlytics final : public engine::outside::ICrashlytics {
public:
    Recent<std::string> lines;
    std::string user_id;
    bool is_collecting = false;

    void Log(std::string text) override { lines.Add(std::move(text)); }
    void SetUserId(std::string id) override { user_id = std::move(id); }
    void SetCollectionEnabled(bool is_enabled) override { is_collecting = is_enabled; }
};

} // namespace stand_ins::telemetry
