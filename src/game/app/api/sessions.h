#pragma once

namespace app::sessions {

class ISessionNumberStorage {
public:
    virtual ~ISessionNumberStorage() = default;

    // How often this player has started the game, this time included.
    virtual int SessionNumber() const = 0;
};

} // namespace app::sessions
