// For libraries that have something to tell before there may be a client. They look for it twice a second.
#pragma once

#include <deque>

#include "engine/waiting/task.h"
#include "library/analytics_clients/ulvo/ulvo_client.h"

namespace ulvo {

struct IabStringsSender {
    // What the player has consented to becomes attributes of the player. Nothing for none.
    static void SendIabStrings(Parameters strings);
};

class DataEventSender {
public:
    // So many wait at most; the oldest are lost.
    static constexpr std::size_t LimitCache = 20;

    void SendData(const std::string& name, Parameters parameters);

private:
    engine::Routine SendWhenPossible();

    std::deque<std::pair<std::string, Parameters>> cache_;
    engine::Routine waiting_;
};

} // namespace ulvo
