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

    // Raised after every sign-in of any kind. The argument is whether the player is authorized by it.
    engine::Event<bool> SignInEnded;
};

// The values that many requests carry.
class IStandardParameters {
public:
    virtual ~IStandardParameters() = default;

    virtual std::string GetPlatform() const = 0;
    virtual std::string GetAppVersion() const = 0;
    // `GetDeviceId` is the id that the device has itself, `GetDeviceUid` the one that the backend has given it.
    virtual std::string GetDeviceId() const = 0;
    virtual std::string GetDeviceUid() const = 0;
};

} // namespace server::requests
