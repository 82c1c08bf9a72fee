#pragma once

#include <deque>
#include <thread>

#include "engine/outside/crashlytics.h"
#include "library/analytics_clients/firebase/firebase_wrapper.h"
#include "library/diagnostics/logs/pipeline.h"

namespace app::logger {

// Gives the messages of the log to the other company's crash reports: on the main thread, about ten a frame, and not
// before its services are up. What is held back goes with a later message.
class FirebaseLogOutput final : public diagnostics::logs::ILogOutput, public diagnostics::IParametersUpdate {
public:
    static constexpr int most_in_a_frame = 10;
    static constexpr std::size_t most_held_back = 100;

    FirebaseLogOutput(std::shared_ptr<firebase::IFirebaseWrapper> firebase, engine::outside::ICrashlytics& crashlytics)
        : firebase_(std::move(firebase)), crashlytics_(crashlytics) {}

    void OutputLog(const diagnostics::logs::ILogProvider& provider, const diagnostics::logs::LogData& record) override;
    void OnUpdateParameters(const diagnostics::Parameters& parameters) override;
    void BeginFrame();

private:
    void HandOverArrived();
    void HandOver(std::string message);
    void Write(std::string message);

    const std::shared_ptr<firebase::IFirebaseWrapper> firebase_;
    engine::outside::ICrashlytics& crashlytics_;
    const std::thread::id main_thread_ = std::this_thread::get_id();
    // `arrived_` takes what comes from other threads or during a hand-over, `held_back_` what must wait for a later
    // frame.
    std::deque<std::string> arrived_, held_back_;
    int written_in_frame_ = 0;
    bool is_active_ = true, is_handing_over_ = false;
};

} // namespace app::logger
