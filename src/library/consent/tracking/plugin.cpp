/*
 * Asks the platform for tracking permission and reports one settled status through
 * OnAuthorizationRequestDone. TryRunRequest waits until the application is active and asks; the
 * platform's callback leads to ApplyTrackingState, which compares the answer with the system's own
 * status. If they don't settle the matter, TryCheckNativeStatus either asks again or waits for the
 * system. The steps are detached coroutines that poll, so each chain holds a shared pointer to the
 * plugin while it runs.
 */
#include "library/consent/tracking/plugin.h"

#include <fmt/format.h>

#include "engine/device/device.h"

namespace consent::tracking {
namespace {

using engine::ToText;

constexpr float poll_seconds = 0.1f;

void LogPlugin(const std::string& message, void (*log)(std::string_view, std::string_view) = engine::Log) {
    log("tracking.AppTrackingTransparency", "[AppTrackingPlugin] " + message);
}
void LogNotSupported(const char* operation) {
    LogPlugin(fmt::format("{} platform '{}' not supported", operation, ToText(engine::device::platform)));
}

} // namespace

AppTrackingStatus AppTrackingTransparency::TrackingAppTrackingStatus() const {
    return platform_ ? platform_->TrackingAuthorizationStatus() : AppTrackingStatus::NOT_DETERMINED;
}

std::optional<std::string> AppTrackingTransparency::IdentifierForAdvertising() const {
    if (platform_) return platform_->IdentifierForAdvertising();
    LogNotSupported("IdentifierForAdvertising");
    LogPlugin("IDFA is 'NULL'");
    return {};
}

void AppTrackingTransparency::RequestTrackingAuthorization() {
    if (platform_) return TryRunRequest().Detach();
    LogNotSupported("RequestTrackingAuthorization");
    // Raised before the call returns, so a caller has to subscribe first.
    OnAuthorizationRequestDone.Raise(AppTrackingStatus::NOT_DETERMINED);
}

engine::Task<> AppTrackingTransparency::TryRunRequest() {
    // The coroutine is detached and may be suspended for long; this pointer keeps the members
    // valid until it ends.
    const auto kept = shared_from_this();
    while (!platform_->IsApplicationStateActive()) co_await engine::RealSeconds(poll_seconds);
    waits_for_callback_ = true;
    // Only a weak pointer goes to the platform, so a callback that comes after the plugin is gone
    // does nothing.
    platform_->RequestTrackingAuthorization([weak = weak_from_this()](AppTrackingStatus answered) {
        if (const auto plugin = weak.lock()) plugin->ApplyTrackingState(answered).Detach();
    });
}

engine::Task<> AppTrackingTransparency::ApplyTrackingState(AppTrackingStatus answered) {
    const auto kept = shared_from_this();
    co_await engine::RealSeconds(poll_seconds);
    // The first callback to get here clears the flag. A second one for the same request finds it
    // false, is logged and raises no event.
    if (!std::exchange(waits_for_callback_, false))
        co_return LogPlugin(fmt::format("[ApplyTrackingState] duplicate status({}). Ignore.", ToText(answered)),
                            engine::LogError);

    const AppTrackingStatus native = TrackingAppTrackingStatus();
    LogPlugin(
        fmt::format("[ApplyTrackingState] callbackStatus({}) nativeStatus({})", ToText(answered), ToText(native)));
    // AUTHORIZED from both sides ends the request here. AUTHORIZED against NOT_DETERMINED goes on
    // to the check below, and so does NOT_DETERMINED from both, since nothing is decided yet.
    if (native == answered && native != AppTrackingStatus::NOT_DETERMINED)
        co_return OnAuthorizationRequestDone.Raise(native);
    LogPlugin("The answer and the system's status disagree, which is a fault of iOS 17.4", engine::LogWarning);
    co_await TryCheckNativeStatus(answered);
}

// Has no shared pointer of its own: it relies on the one in ApplyTrackingState, which awaits it.
engine::Task<> AppTrackingTransparency::TryCheckNativeStatus(AppTrackingStatus answered) {
    constexpr auto open = AppTrackingStatus::NOT_DETERMINED;
    co_await engine::RealSeconds(poll_seconds);
    if (TrackingAppTrackingStatus() == open && answered == open) {
        LogPlugin("[TryCheckNativeStatus] Restart native request authorization to iOS");
        co_return co_await TryRunRequest();
    }
    if (TrackingAppTrackingStatus() == open)
        LogPlugin(
            fmt::format("[TryCheckNativeStatus] Native status not determined, but callback status is exist({}). "
                        "Wait native status infinity.",
                        ToText(answered)));
    while (TrackingAppTrackingStatus() == open) co_await engine::RealSeconds(poll_seconds);
    // The system's status is what gets reported, even if the callback said something else.
    OnAuthorizationRequestDone.Raise(TrackingAppTrackingStatus());
}

} // namespace consent::tracking
