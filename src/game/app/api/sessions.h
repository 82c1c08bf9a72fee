#pragma once

namespace app::sessions {

class ISessionNumberStorage {
public:
    virtual ~ISessionNumberStorage() = default;

    // How often this player has started the game, this time included; 0 until the profile is loaded.
    virtual int SessionNumber() const = 0;
    // Counts one more start. Before the profile is loaded, the count waits for it.
    virtual void IncSessionNumber() = 0;
};

} // namespace app::sessions
