// The device's back key. It sends the close action to the windows that are open.
#pragma once

#include "library/core/runtime/holders.h"

namespace window_layer {

class IDeviceBackButtonController {
public:
    virtual ~IDeviceBackButtonController() = default;

    // The key does nothing while there is any blocker. One that is added twice needs only one removal.
    virtual bool IsBackButtonEnabled() const = 0;
    virtual void AddBlocker(const core::runtime::Holder& blocker) = 0;
    virtual void RemoveBlocker(const core::runtime::Holder& blocker) = 0;
    // Whether the key was pressed in this frame. Always false while it is blocked.
    virtual bool IsBackButtonPressed() const = 0;
};

// The blocker that all steps of the tutorial share, so that a later step can remove what an earlier one has added.
struct DeviceBackButtonLocker {};
using IDeviceBackButtonLocker = DeviceBackButtonLocker;

} // namespace window_layer
