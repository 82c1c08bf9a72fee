#pragma once

#include "game/game_analytics/api/raisers.h"

namespace game_analytics::raisers {

// Runs the raisers of all rooms, always in the same order: of two with one source, the earlier is heard first.
class SpecificEventsManager {
public:
    explicit SpecificEventsManager(const std::vector<EventRaiser*>& raisers);

    void Run();
    void Stop();

private:
    std::vector<EventRaiser*> available_events_;
};

} // namespace game_analytics::raisers
