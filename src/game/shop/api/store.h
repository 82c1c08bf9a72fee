#pragma once

namespace shop {

class IStoreFacade {
public:
    virtual ~IStoreFacade() = default;

    // Whether things can be bought for money now.
    virtual bool IsInAppsReady() const = 0;
    // Whether this player ever did.
    virtual bool IsPayer() const = 0;
};

} // namespace shop
