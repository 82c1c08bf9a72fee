#pragma once

namespace ads {

class IAdManager {
public:
    virtual ~IAdManager() = default;

    // False for a player who has bought himself free of advertising.
    virtual void SetIsAvailable(bool is_available) = 0;
};

} // namespace ads
