#pragma once

#include <deque>

#include "engine/outside/crashlytics.h"

namespace stand_ins {

// Remembers the last that it was told, and reports to nobody.
class Crashlytics final : public engine::outside::ICrashlytics {
public:
    std::deque<std::string> lines;
    std::string user_id;

    void Log(std::string text) override {
        if (lines.size() == 200) lines.pop_front();
        lines.push_back(std::move(text));
    }
    void SetUserId(std::string id) override { user_id = std::move(id); }
};

} // namespace stand_ins
