// Which version of the game runs, and which ones this player has had.
#pragma once

#include "engine/base/time.h"
#include "engine/base/version.h"

namespace app::versions {

// 3.2.24 is 3022400. What is no number counts as 0.
std::int32_t GetVersionCode(std::string_view version);

class IVersionManager {
public:
    virtual ~IVersionManager() = default;

    virtual int CiBuildNumber() const = 0;
    virtual engine::Version CurrentVersion() const = 0;
    virtual std::string CurrentVersionText() const = 0;
    virtual std::int32_t CurrentVersionCode() const = 0;

    // --- from the profile, so not before that is loaded ---

    // The version with which this player began. Throws `FormatError` when the saved text is no version.
    virtual engine::Version InstalledVersion() const = 0;
    virtual std::int32_t InstalledVersionCode() const = 0;
    virtual engine::DateTime RegistrationDate() const = 0;
    virtual bool IsVersionWasInstalled(std::string_view version) const = 0;

    // 0.0.0 until the profile was brought over from an earlier edition.
    virtual engine::Version MigrationVersion() const = 0;
    virtual void MigrationCompleted() = 0;
};

} // namespace app::versions
