#pragma once

#include <string>

#include "engine/waiting/task.h"

namespace engine::outside {

// Another company's collector of crashes.
class ICloudDiagnostics {
public:
    virtual ~ICloudDiagnostics() = default;

    // Adds a value to every report.
    virtual void SetUserMetadata(const std::string& key, std::string value) = 0;
    virtual void CaptureExceptions() = 0;
    // Throws when the service can't begin.
    virtual Task<> Initialize(std::string environment) = 0;
};

} // namespace engine::outside
