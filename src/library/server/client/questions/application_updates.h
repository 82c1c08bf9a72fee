// Whether the store has a newer version than the one that runs.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

namespace server {

// All versions are version codes.
struct ApplicationUpdatesResponseModel {
    std::int32_t live_version = 0;
    std::vector<std::int32_t> critical_updates;

    static void Describe(auto& type) {
        type.Field("live_version", &ApplicationUpdatesResponseModel::live_version);
        type.Field("is_critical", &ApplicationUpdatesResponseModel::critical_updates);
    }
};

struct ApplicationUpdates : ApplicationUpdatesResponseModel {
    std::int32_t running_version = 0;

    bool NewVersionAvailable() const { return live_version > running_version; }
    // Whether a critical version was published after the running one, up to the newest.
    bool NewVersionIsCritical() const {
        return std::ranges::any_of(critical_updates,
                                   [this](auto code) { return code > running_version && code <= live_version; });
    }
};

} // namespace server
