// For libraries that may log events before the client exists. They wait for it, and check twice a second.
#pragma once

#include <deque>

#include "engine/waiting/task.h"
#include "library/analytics_clients/ulvo/ulvo_client.h"

namespace ulvo {

struct IabStringsSender {
    // Sends the player's consent strings as attributes of the player. Does nothing for null or an empty dictionary.
    static void SendIabStrings(Parameters strings);
};

class DataEventSender {
public:
    // At most this many events wait; when there are more, the oldest are dropped.
    static constexpr std::size_t LimitCache = 20;

    void SendData(const std::string& name, Parameters parameters);

private:
    engine::Routine SendWhenPossible();

    std::deque<std::pair<std::string, Parameters>> cache_;
    engine::Routine waiting_;
};

} // namespace ulvo
