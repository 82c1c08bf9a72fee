// The events that the client logs by itself at every start: about the device, the versions of the program's modules,
// and the player.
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
    // Reads lines of the form "name=version", and skips the section headings in brackets. Any other line is logged as
    // an error.
    static engine::Dictionary ReadVersions(std::string_view lines);
};

} // namespace ulvo
