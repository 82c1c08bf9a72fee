#pragma once

#include <vector>

namespace bundles::delivery {

// How patient the library is with the network. All times are in seconds.
struct RequestSettings {
    int bundle_repeat_count = 3;
    int bundle_global_timeout = 300;
    std::vector<float> bundle_delay_between_fail_request{1, 2, 3};
    // The time-outs of one download, and of a pause in which no bytes arrive. After each time-out the next value
    // counts.
    std::vector<float> bundle_manual_timeout{30, 60, 90, 120};
    std::vector<float> bundle_progress_timeout{7, 10, 15, 20, 30};
    // A limit of the engine's own for one download; 0 is none.
    std::vector<float> bundle_native_timeout{0};

    int fetch_repeat_count = 3;
    int fetch_global_timeout = 60;
    // The most hashes in one request for addresses; 0 is as many as the server takes.
    int fetch_limit_hashes = 0;
    std::vector<float> fetch_delay_between_fail_request{1, 2, 3};
    // The time-outs of one request for addresses, step by step. As the engine's own limit, 0 means none.
    std::vector<float> fetch_manual_timeout{30, 60, 90, 120};
    std::vector<float> fetch_progress_timeout{7, 10, 15, 20, 30};
    std::vector<float> fetch_native_timeout{0};
};

// The n-th value of the list, or its last one when the list is shorter.
inline float StepOf(const std::vector<float>& steps, int n) {
    return steps.empty() ? 0 : steps[std::min(std::size_t(n), steps.size() - 1)];
}

} // namespace bundles::delivery
