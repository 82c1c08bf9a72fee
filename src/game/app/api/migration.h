#pragma once

#include <string>

namespace app::migration {

// Players of the game's previous edition, whose progress the server brings over. An id that is not known is empty.
class ICocosMigrationManager {
public:
    virtual ~ICocosMigrationManager() = default;

    // The player's ids in that edition: the one given by its maker, and that of the social network.
    virtual std::string PtUid() const = 0;
    virtual std::string FbUid() const = 0;
    // Set by a tester, in place of both.
    virtual std::string DebugId() const = 0;

    bool IsMigrationNeeded() const { return !DebugId().empty() || !PtUid().empty() || !FbUid().empty(); }
};

} // namespace app::migration
