#pragma once

#include "game/game_analytics/api/raisers.h"

namespace game_analytics::raisers {

// Runs the raisers of all rooms in a fixed order, which decides who throws first when several watch the same source.
class SpecificEventsManager {
public:
    explicit SpecificEventsManager(const std::vector<EventRaiser*>& raisers);

    void Run();
    void Stop();

private:
    std::vector<EventRaiser*> available_events_;
};

} // namespace game_analytics::raisers
