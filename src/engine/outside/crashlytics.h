#pragma once

#include <string>

namespace engine::outside {

// Another company's crash reports, which carry the last lines that they were given.
class ICrashlytics {
public:
    virtual ~ICrashlytics() = default;
    virtual void Log(std::string text) = 0;
    virtual void SetUserId(std::string id) = 0;
    virtual void SetCollectionEnabled(bool is_enabled) = 0;
};

} // namespace engine::outside
