#pragma once

namespace app::migration {

// Players of the game's previous edition.
class ICocosMigrationManager {
public:
    virtual ~ICocosMigrationManager() = default;

    // Whether this device holds the progress of one.
    virtual bool IsMigrationNeeded() const = 0;
};

} // namespace app::migration
