#pragma once

#include <string>

#include "engine/waiting/task.h"

namespace engine::outside {

// The store's own dialog for a review, shown inside the game. An error is the name of the store's code; empty is none.
class IInAppReview {
public:
    virtual ~IInAppReview() = default;

    struct Request {
        std::string error;
        // For `LaunchReviewFlow`. Only the store understands it.
        std::string review_info;
    };
    virtual Task<Request> RequestReviewFlow() = 0;
    // Ends with the error when the dialog is closed. The store never tells whether anything was written.
    virtual Task<std::string> LaunchReviewFlow(std::string review_info) = 0;
};

} // namespace engine::outside
