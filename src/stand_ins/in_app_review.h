#pragma once

#include "engine/outside/in_app_review.h"
#include "engine/waiting/waits.h"

namespace stand_ins {

// A store that shows no dialog, as the real one does for a player who has seen it lately.
class InAppReview final : public engine::outside::IInAppReview {
public:
    std::string request_error, launch_error;
    int launches = 0;

    engine::Task<Request> RequestReviewFlow() override {
        co_await engine::NextFrame();
        co_return Request{request_error, "review"};
    }
    engine::Task<std::string> LaunchReviewFlow(std::string) override {
        ++launches;
        co_await engine::NextFrame();
        co_return launch_error;
    }
};

} // namespace stand_ins
