#include "library/server/http/connectivity/physical_network.h"

#include "library/server/http/connectivity/shared_in_world.h"

namespace server::http {

using engine::device::NetworkReachability;
using engine::device::Reachability;

PhysicalNetworkController::PhysicalNetworkController() { (watching_ = Watch()).Start(); }

std::shared_ptr<PhysicalNetworkController> PhysicalNetworkController::Shared() {
    return SharedInWorld<PhysicalNetworkController>();
}

bool PhysicalNetworkController::IsNetwork() { return NetworkReachability() != Reachability::None; }
bool PhysicalNetworkController::IsLongAreaNetwork() { return NetworkReachability() == Reachability::LocalNetwork; }

engine::Routine PhysicalNetworkController::Watch() {
    while (true) {
        co_await engine::RealSeconds(1);
        if (!IsNetwork()) {
            settling_ = {};
            Tell(false);
        } else if (!is_connected_ && settling_.IsDone()) {
            (settling_ = Settle()).Start();
        }
    }
}

engine::Routine PhysicalNetworkController::Settle() {
    co_await engine::RealSeconds(IsLongAreaNetwork() ? 3 : 1);
    // A few long frames are no proof that it has stayed.
    for (int frame = 0; frame < 2; ++frame) co_await engine::NextFrame();
    Tell(IsNetwork());
}

void PhysicalNetworkController::Tell(bool is_connected) {
    if (std::exchange(is_connected_, is_connected) != is_connected) ChangeConnect.RaiseToEach(is_connected);
}

} // namespace server::http
