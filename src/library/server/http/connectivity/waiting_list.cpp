#include "library/server/http/connectivity/waiting_list.h"

#include "library/core/tasks/invoke_safe.h"

namespace server::http {

bool WaitingList::Add(const Waiter& waiter) {
    Count();
    if (std::ranges::any_of(waiters_, [&](const auto& present) { return present.lock() == waiter; })) return false;
    waiters_.push_back(waiter);
    return true;
}

int WaitingList::Count() {
    std::erase_if(waiters_, [](const auto& waiter) { return waiter.expired(); });
    return int(waiters_.size());
}

void WaitingList::Release(std::string_view name) {
    for (const auto& waiter : std::exchange(waiters_, {}))
        if (const Waiter go_on = waiter.lock()) core::tasks::InvokeSafe(name, *go_on);
}

} // namespace server::http
