// Freezes and crashes, as the platform tells of them.
#pragma once

#include "engine/outside/native_watcher.h"
#include "library/diagnostics/builder.h"

namespace diagnostics::glitches {

enum class GlitchSession { Previous, Current };

class GlitchesModule {
public:
    // `watcher` may be null; then no freeze and no crash is noticed.
    GlitchesModule(ModuleParameters& services, engine::outside::INativeWatcher* watcher);

    // How long a freeze lasts before it is reported, in seconds; at least 5. It can be set until the watching begins,
    // a second after the start.
    std::int64_t AnrTimeout() const { return anr_timeout_; }
    void SetAnrTimeout(std::int64_t seconds);

    // A freeze, with the stack of the main thread, which is never empty. Raised on the main thread.
    engine::Event<const std::string&, GlitchSession> AnrCaught;
    // A crash of an earlier run, with its tag, "ANDROID_CRASH" or "IOS_CRASH", and its stack.
    engine::Event<const std::string&, const std::string&> CrashCaught;

    void OnAndroidAnrCaught(const std::string& stack, GlitchSession session);
    void OnAndroidCrashCaught(const std::string& stack);
    void OnIosCrashCaught(engine::DateTime time, const std::string& text);

private:
    void StartWatchers();
    engine::outside::INativeWatcher::Callback OnMainThread(std::function<void(const std::string&)> hear);
    void WarnIfUnheard(bool has_listeners, const std::string& stack) const;

    ModuleParameters& services_;
    engine::outside::INativeWatcher* watcher_;
    std::int64_t anr_timeout_ = ModuleSettings::default_anr_timeout;
    core::runtime::TimerOnFrameLogic start_timer_{engine::TimeSpan::Seconds(1), [this] { StartWatchers(); }};
};

class GlitchesBuilder final : public BuilderNode {
public:
    GlitchesBuilder() : BuilderNode(Order::Glitches) {}
    // The watcher must outlive the center.
    void SetNativeWatcher(engine::outside::INativeWatcher& watcher) { watcher_ = &watcher; }

private:
    void OnBuild() override;
    void OnCrossBuild() override;

    engine::outside::INativeWatcher* watcher_ = nullptr;
};

} // namespace diagnostics::glitches
