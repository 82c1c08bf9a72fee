// Callbacks that wait for a connection or a sign-in, in the order in which they were added.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace server::http {

// A callback that waits for as long as somebody holds it. Destroying it takes it off every list.
using Waiter = std::shared_ptr<std::function<void()>>;
inline Waiter MakeWaiter(std::function<void()> go_on) {
    return std::make_shared<std::function<void()>>(std::move(go_on));
}

class WaitingList {
public:
    // False for one that is on the list already.
    bool Add(const Waiter& waiter);
    int Count();
    // Calls each once, whatever the others throw, which is logged under the name. Who comes meanwhile waits on.
    void Release(std::string_view name);

private:
    std::vector<std::weak_ptr<std::function<void()>>> waiters_;
};

} // namespace server::http
