/*
 * Answers the calls of Firebase that take time, each after a wait and with an error if the
 * behaviour names one.
 */
#include "stand_ins/telemetry/firebase.h"

#include "engine/device/device.h"
#include "stand_ins/backend/call.h"

namespace stand_ins::telemetry {

static void ThrowIfAny(const std::string& error) {
    if (!error.empty()) throw engine::Error(error);
}

// Built from the device's id alone, so no state has to be stored for it.
std::string Firebase::Token() { return "push-" + backend::Fingerprint("push " + engine::device::UniqueId()); }

engine::Task<Firebase::DependencyStatus> Firebase::CheckAndFixDependenciesAsync() {
    // Counted before the wait, so checks that are pending or fail are included.
    ++checks;
    co_await engine::RealSeconds(behaviour.seconds_of_check);
    ThrowIfAny(behaviour.check_error);
    co_return behaviour.status;
}

engine::Task<> Firebase::RequestPermissionAsync() {
    ++permission_requests;
    co_await engine::NextFrame();
    ThrowIfAny(behaviour.permission_error);
}

engine::Task<std::string> Firebase::GetTokenAsync() {
    co_await engine::NextFrame();
    ThrowIfAny(behaviour.token_error);
    co_return Token();
}

} // namespace stand_ins::telemetry
