// What the client tells of its surroundings at every start: the device, what the program is made of, and the player.
#pragma once

#include "engine/data/value.h"

namespace ulvo {

struct UMDOptions;

struct ServiceEvent {
    std::string name;
    engine::Dictionary parameters;
};

struct ServiceEventsProvider {
    static std::vector<ServiceEvent> ServiceEvents(const UMDOptions& options);
};

struct SubmoduleVersionsReader {
    // Lines of "name=version"; those in brackets head a section. A line that is neither is logged and left out.
    static engine::Dictionary ReadVersions(std::string_view lines);
};

} // namespace ulvo
