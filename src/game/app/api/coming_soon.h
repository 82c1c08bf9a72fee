#pragma once

namespace app::coming_soon {

// Whether the player was told that more levels will come. It is forgotten when the program ends.
class IComingSoonManager {
public:
    virtual ~IComingSoonManager() = default;

    // Always true. It also forgets that the window was shown.
    virtual bool IsNeedShowComingSoon() = 0;
    virtual void MarkIsShown() = 0;
};

} // namespace app::coming_soon
