#pragma once

#include <string>

namespace app::migration {

// Players of the game's previous edition, whose progress the server brings over. An id that is not known is empty.
class ICocosMigrationManager {
public:
    virtual ~ICocosMigrationManager() = default;

    // Who the player was to that edition's maker, and to the social network.
    virtual std::string PtUid() const = 0;
    virtual std::string FbUid() const = 0;
    // Set by a tester, in place of both.
    virtual std::string DebugId() const = 0;

    bool IsMigrationNeeded() const { return !DebugId().empty() || !PtUid().empty() || !FbUid().empty(); }
};

} // namespace app::migration
