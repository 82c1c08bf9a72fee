/*
 * Ends a load with its ids, and lets the default source look for the application's own id again
 * and again until there is one.
 */
#include "library/device_services/sharing_device_id/providers.h"

namespace device_services::sharing_device_id {

void Provider::Succeed(std::vector<std::string> ids) {
    // Ids that arrive after the load has ended are dropped, so the earlier result stays.
    if (!IsProcess()) return;
    ids_ = std::move(ids);
    TaskSuccess();
}

DefaultProvider::DefaultProvider(OwnId own_id, float pause_in_seconds, FirstLook first_look)
    : own_id_(std::move(own_id)),
      first_look_(first_look),
      pause_(engine::TimeSpan::Seconds(pause_in_seconds > 0 ? pause_in_seconds : 3), [this] { Check(); }) {}

void DefaultProvider::Check() {
    if (!IsProcess()) return;
    const std::string id = own_id_();
    id.empty() ? pause_.Restart() : Succeed({id});
}

} // namespace device_services::sharing_device_id
