// The device's back key. Every open window hears it as its close action.
#pragma once

#include "library/core/runtime/holders.h"

namespace window_layer {

class IDeviceBackButtonController {
public:
    virtual ~IDeviceBackButtonController() = default;

    // The key does nothing while anybody blocks it. Blocking twice is blocking once.
    virtual bool IsBackButtonEnabled() const = 0;
    virtual void AddBlocker(const core::runtime::Holder& blocker) = 0;
    virtual void RemoveBlocker(const core::runtime::Holder& blocker) = 0;
    // Whether it went down in this frame, and is enabled.
    virtual bool IsBackButtonPressed() const = 0;
};

// The one blocker that all steps of the tutorial share.
struct DeviceBackButtonLocker {};
using IDeviceBackButtonLocker = DeviceBackButtonLocker;

} // namespace window_layer
