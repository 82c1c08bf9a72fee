// Whether the device has a network. A loss is told within a second; a new network only once it has stayed for a while,
// so that a flicker troubles nobody.
#pragma once

#include "engine/base/event.h"
#include "engine/device/device.h"
#include "engine/waiting/task.h"

namespace server::http {

class PhysicalNetworkController {
public:
    PhysicalNetworkController();
    // The instance that all clients of the application share.
    static std::shared_ptr<PhysicalNetworkController> Shared();

    // What the device reports at this moment.
    static bool IsNetwork();
    static bool IsLongAreaNetwork();
    // The state that `ChangeConnect` has told last.
    bool IsNetworkConnect() const { return is_connected_; }
    engine::Event<bool> ChangeConnect;

private:
    engine::Routine Watch();
    engine::Routine Settle();
    void Tell(bool is_connected);

    bool is_connected_ = IsNetwork();
    engine::Routine watching_, settling_;
};

} // namespace server::http
