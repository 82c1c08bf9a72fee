// Starts Firebase: runs its dependency check, looks for the result twice a second, and repeats a failed check as often
// as the config allows.
#pragma once

#include "library/analytics_clients/firebase/config.h"
#include "library/analytics_clients/firebase/firebase_wrapper.h"
#include "library/core/runtime/timers.h"

namespace firebase {

class IFirebaseConnector {
public:
    virtual ~IFirebaseConnector() = default;
    virtual const engine::outside::FirebaseApp* App() = 0;
    virtual engine::Task<DependencyStatus> GetInitTask() = 0;
    virtual void SetCrashlyticsEnabled(bool is_enabled) = 0;
};

class FirebaseInitializator final : public core::tasks::TaskSource, public IFirebaseWrapper {
public:
    FirebaseInitializator(std::unique_ptr<IFirebaseConnector> connector, Config config,
                          std::shared_ptr<core::logging::ILogging> logger)
        : connector_(std::move(connector)), config_(config), logger_(std::move(logger)) {}

    ITaskSourceState& Init() override;
    const engine::outside::FirebaseApp* App() const override { return app_; }

private:
    static constexpr float poll_seconds = 0.5f;

    void OnSuccess() override;

    void BeginAttempt();
    engine::Task<DependencyStatus> Check();
    void Poll();
    void ContinueInit();
    void TakeStatus(DependencyStatus status);
    void FailAttempt(FailureInfo failure);
    core::logging::LoggerFacade At(core::logging::TypeLog level) const;

    const std::unique_ptr<IFirebaseConnector> connector_;
    const Config config_;
    std::shared_ptr<core::logging::ILogging> logger_;
    core::runtime::TimerOnFrameLogic timer_{engine::TimeSpan::Seconds(poll_seconds), [this] { Poll(); }};
    // The dependency check. When an attempt times out before the check ends, the next attempt waits for the same check.
    std::optional<engine::Task<DependencyStatus>> check_;
    int attempt_ = 1;
    float seconds_left_ = 0;
    const engine::outside::FirebaseApp* app_ = nullptr;
};

} // namespace firebase
