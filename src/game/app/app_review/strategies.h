// The ways to the store's review.
#pragma once

#include "engine/base/event.h"
#include "engine/outside/in_app_review.h"

namespace app::app_review {

class AppReviewStrategy {
public:
    virtual ~AppReviewStrategy() = default;

    virtual bool ReviewFlowIsRunning() const = 0;
    virtual void RunReviewFlow() = 0;
    engine::Event<> Completed;
    engine::Event<const std::string&> Failed;
};

// The store's dialog inside the game.
class GooglePlayInAppReviewStrategyForFastDevices final : public AppReviewStrategy {
public:
    explicit GooglePlayInAppReviewStrategyForFastDevices(engine::outside::IInAppReview& store) : store_(store) {}
    bool ReviewFlowIsRunning() const override { return is_running_; }
    void RunReviewFlow() override;

private:
    engine::Task<> Run();

    engine::outside::IInAppReview& store_;
    bool is_running_ = false;
};

// The game's page in the store.
class GooglePlayInAppReviewStrategyForSlowDevices final : public AppReviewStrategy {
public:
    bool ReviewFlowIsRunning() const override { return false; }
    void RunReviewFlow() override;
};

// A device with little memory can't hold the dialog and the game at once.
std::unique_ptr<AppReviewStrategy> ChooseStrategy(int memory_in_megabytes, engine::outside::IInAppReview& store);

} // namespace app::app_review
