#pragma once

#include <vector>

namespace bundles::delivery {

// How patient the library is with the network. All times are in seconds.
struct RequestSettings {
    int bundle_repeat_count = 3;
    int bundle_global_timeout = 300;
    std::vector<float> bundle_delay_between_fail_request{1, 2, 3};
    // For one try, and for a time without any bytes. Each time-out makes the next try more patient.
    std::vector<float> bundle_manual_timeout{30, 60, 90, 120};
    std::vector<float> bundle_progress_timeout{7, 10, 15, 20, 30};

    int fetch_repeat_count = 3;
    int fetch_global_timeout = 60;
    // In one request; 0 is as many as the server takes.
    int fetch_limit_hashes = 0;
    std::vector<float> fetch_delay_between_fail_request{1, 2, 3};
    // For one try of the request for addresses. The engine's own limit of 0 is none.
    std::vector<float> fetch_manual_timeout{30, 60, 90, 120};
    std::vector<float> fetch_progress_timeout{7, 10, 15, 20, 30};
    std::vector<float> fetch_native_timeout{0};
};

// What the list has for the n-th time; its last value from then on.
inline float StepOf(const std::vector<float>& steps, int n) {
    return steps.empty() ? 0 : steps[std::min(std::size_t(n), steps.size() - 1)];
}

} // namespace bundles::delivery
