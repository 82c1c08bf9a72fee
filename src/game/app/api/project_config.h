#pragma once

namespace app::project_config {

// Switches that the build, the server or a file on the device may set.
class IProjectConfig {
public:
    virtual ~IProjectConfig() = default;

    virtual bool IsDebugMenuEnabled() const = 0;
};

} // namespace app::project_config
