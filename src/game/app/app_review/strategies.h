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

// For devices without a store. It completes at once.
class DefaultAppReviewStrategy final : public AppReviewStrategy {
public:
    bool ReviewFlowIsRunning() const override { return false; }
    void RunReviewFlow() override;
};

// The system's own question, or else the game's page in the App Store. Neither tells how it has ended.
class IOSAppReviewStrategy final : public AppReviewStrategy {
public:
    // `ask_system` answers false where the system does not allow its question.
    IOSAppReviewStrategy(std::function<bool()> ask_system, std::int64_t app_store_id)
        : ask_system_(std::move(ask_system)), app_store_id_(app_store_id) {}
    bool ReviewFlowIsRunning() const override { return false; }
    void RunReviewFlow() override;

private:
    const std::function<bool()> ask_system_;
    const std::int64_t app_store_id_;
};

// A device with little memory can't hold the dialog and the game at once.
std::unique_ptr<AppReviewStrategy> ChooseStrategy(int memory_in_megabytes, engine::outside::IInAppReview& store);

} // namespace app::app_review
