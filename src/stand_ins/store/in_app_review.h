#pragma once

#include "engine/outside/in_app_review.h"
#include "engine/waiting/waits.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::store {

// The store's dialog for a review. It never appears, just as the real one stays away from a player who has seen it
// lately.
class InAppReview final : public engine::outside::IInAppReview {
public:
    struct Behaviour {
        std::string request_error, launch_error;

        static void Describe(auto& type) {
            type.Field("request_error", &Behaviour::request_error);
            type.Field("launch_error", &Behaviour::launch_error);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("InAppReview");
    int launches = 0;

    engine::Task<Request> RequestReviewFlow() override {
        co_await engine::NextFrame();
        co_return Request{behaviour.request_error, "review"};
    }
    engine::Task<std::string> LaunchReviewFlow(std::string) override {
        ++launches;
        co_await engine::NextFrame();
        co_return behaviour.launch_error;
    }
};

} // namespace stand_ins::store
