// What requests need of the rest of the backend client.
#pragma once

#include <string>

#include "engine/base/event.h"

namespace server::requests {

class ISession {
public:
    virtual ~ISession() = default;

    // Empty while nobody is signed in.
    virtual std::string Sid() const = 0;
    virtual bool IsProcessAuthorize() const = 0;
    virtual void SignInAnonymously() = 0;

    // After every sign-in, of whichever kind and however it has ended: whether the player is authorized by it.
    engine::Event<bool> SignInEnded;
};

// The values that many requests carry.
class IStandardParameters {
public:
    virtual ~IStandardParameters() = default;

    virtual std::string GetPlatform() const = 0;
    virtual std::string GetAppVersion() const = 0;
    // The device's own, and the one that the backend has given to it.
    virtual std::string GetDeviceId() const = 0;
    virtual std::string GetDeviceUid() const = 0;
};

} // namespace server::requests
