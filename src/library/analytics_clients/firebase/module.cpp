/*
 * Chooses between the real Firebase and a fake and hands the choice to `FirebaseInitializator` as
 * a connector. The initializer works the same way with both, so time-outs and repeats can be tried
 * without the SDK. The real connector only refers to the SDK objects, which must outlive it.
 */
#include "library/analytics_clients/firebase/module.h"

#include "library/analytics_clients/firebase/initializator.h"

namespace firebase {
namespace {

using namespace engine::outside;

class FirebaseConnector final : public IFirebaseConnector {
public:
    FirebaseConnector(IFirebase& sdk, ICrashlytics& crashlytics) : sdk_(sdk), crashlytics_(crashlytics) {}

    const FirebaseApp* App() override { return &sdk_.DefaultInstance(); }
    engine::Task<DependencyStatus> GetInitTask() override { return sdk_.CheckAndFixDependenciesAsync(); }
    void SetCrashlyticsEnabled(bool is_enabled) override { crashlytics_.SetCollectionEnabled(is_enabled); }

private:
    IFirebase& sdk_;
    ICrashlytics& crashlytics_;
};

class FakeFirebaseConnector final : public IFirebaseConnector {
public:
    explicit FakeFirebaseConnector(const Config& config) : config_(config) {}

    // Null even after a successful start, so code that runs with the fake must expect `App` to
    // return null.
    const FirebaseApp* App() override { return nullptr; }
    engine::Task<DependencyStatus> GetInitTask() override {
        // Read before the wait, so that the coroutine doesn't touch this object when it resumes.
        // With a wait of 30 seconds and a time-out of 20, the first attempt fails and the second,
        // if allowed, gets the same check's result about 10 seconds later.
        const bool succeeds = config_.fake_firebase_init_result_success;
        co_await engine::RealSeconds(float(config_.fake_firebase_init_time_secs));
        co_return succeeds ? DependencyStatus::Available : DependencyStatus::UnavailableOther;
    }
    void SetCrashlyticsEnabled(bool) override {}

private:
    const Config config_;
};

} // namespace

FirebaseWrapperBuilder& FirebaseWrapperBuilder::SetSdk(IFirebase& sdk, ICrashlytics& crashlytics) {
    crashlytics_ = &crashlytics;
    return Set(sdk_, &sdk);
}

bool FirebaseWrapperBuilder::Validation() const {
    // Testing `sdk_` is enough, because `SetSdk` sets both pointers, and from references.
    if (!sdk_ && !config_.fake_firebase) throw engine::ArgumentError("FirebaseWrapper: call SetSdk before build");
    return true;
}

std::shared_ptr<IFirebaseWrapper> FirebaseWrapperBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    std::unique_ptr<IFirebaseConnector> connector;
    if (config_.fake_firebase)
        connector = std::make_unique<FakeFirebaseConnector>(config_);
    else
        connector = std::make_unique<FirebaseConnector>(*sdk_, *crashlytics_);
    const auto module = std::make_shared<FirebaseInitializator>(std::move(connector), config_, parts.logger);
    // Only begins the start: the outcome is first looked at when the timer fires, so the caller
    // still has time to subscribe to the events.
    if (config_.auto_start) module->Init();
    return module;
}

} // namespace firebase
