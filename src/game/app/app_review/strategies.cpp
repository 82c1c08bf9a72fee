/*
 * Carries out the review request in the way that suits the device, and reports the outcome through
 * the Completed and Failed events where it can be known.
 */
#include "game/app/app_review/strategies.h"

#include "engine/device/device.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::app_review {

void GooglePlayInAppReviewStrategyForFastDevices::RunReviewFlow() {
    // Run is detached, so the caller does not wait; the flag stays set across both store calls and
    // turns a second request into a warning.
    if (!std::exchange(is_running_, true)) return Run().Detach();
    game_foundation::logger::ProjectLogger::LogWarning(
        "Another in app review process is in progress! Please wait until it finished!");
}

engine::Task<> GooglePlayInAppReviewStrategyForFastDevices::Run() {
    auto [error, review_info] = co_await store_.RequestReviewFlow();
    if (error.empty()) error = co_await store_.LaunchReviewFlow(review_info);
    // Cleared before the events, so that a listener may start a new flow from its handler.
    is_running_ = false;
    error.empty() ? Completed.Raise() : Failed.Raise(error);
}

void GooglePlayInAppReviewStrategyForSlowDevices::RunReviewFlow() {
    engine::device::OpenAddress("https://play.google.com/store/apps/details?id=" +
                                std::string(engine::device::application_id));
    Completed.Raise();
}

void DefaultAppReviewStrategy::RunReviewFlow() {
    game_foundation::logger::ProjectLogger::Log("Empty app review completed!");
    Completed.Raise();
}

// Raises neither event, so listeners must not wait for one.
void IOSAppReviewStrategy::RunReviewFlow() {
    if (!ask_system_()) engine::device::OpenAddress("https://apps.apple.com/app/id" + std::to_string(app_store_id_));
}

std::unique_ptr<AppReviewStrategy> ChooseStrategy(int memory_in_megabytes, engine::outside::IInAppReview& store) {
    constexpr int enough_memory_size = 2000;
    // 1999 megabytes gives the store page, 2000 the dialog.
    if (memory_in_megabytes < enough_memory_size)
        return std::make_unique<GooglePlayInAppReviewStrategyForSlowDevices>();
    return std::make_unique<GooglePlayInAppReviewStrategyForFastDevices>(store);
}

} // namespace app::app_review
