#pragma once

#include "engine/base/time.h"
#include "engine/base/version.h"

namespace app::versions {

class IVersionManager {
public:
    virtual ~IVersionManager() = default;

    virtual int CiBuildNumber() const = 0;
    virtual engine::Version CurrentVersion() const = 0;
    // That with which this player began. Throws `FormatError` when the saved text is none.
    virtual engine::Version InstalledVersion() const = 0;
    virtual engine::DateTime RegistrationDate() const = 0;
};

} // namespace app::versions
