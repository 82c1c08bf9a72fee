#pragma once

namespace sound {

class ISoundManager {
public:
    virtual ~ISoundManager() = default;

    // The player's own switches.
    virtual bool IsMusicEnabled() const = 0;
    virtual bool IsSoundsEnabled() const = 0;
};

} // namespace sound
