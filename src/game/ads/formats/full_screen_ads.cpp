/*
 * Takes a full-screen advertisement from load to show to end, then loads the next. `ShowAd` stores
 * the request's call-back and details, and the mediation's events finish the work: they stop the
 * wait for the display, answer the call-back and raise the events of the format. The shared class
 * handles loading, display and revenue, while interstitials and rewarded advertisements each bring
 * their own `Load` and their own reaction to the end of a show.
 */
#include "game/ads/formats/full_screen_ads.h"

#include <fmt/format.h>

#include "engine/base/text.h"
#include "library/core/runtime/texts.h"

namespace ads::formats {

void FullScreenAd::Activate() {
    Listen(sdk_.Loaded, [this](const AdInfo& info) { OnLoaded(info); });
    Listen(sdk_.LoadFailed, [this](const AdErrorInfo& error) { OnLoadFailed(error); });
    Listen(sdk_.DisplayFailed, [this](const AdErrorInfo& error, const AdInfo&) { OnDisplayFailed(error); });
    Listen(sdk_.Displayed, [this](const AdInfo& info) { OnDisplayed(info); });
    // The events that end a show differ by format, so the subclass subscribes to them.
    ListenToEnds();
    Listen(sdk_.RevenuePaid, [this](const AdInfo& info) { OnRevenuePaid(info); });
    Load();
}

void FullScreenAd::ShowAd(const AdMetaInfoModel& meta, const std::string& group, ShowCallback callback) {
    LogAds("Try to show " + Name());
    show_callback_ = std::move(callback);
    // Allows one reward for this show; `OnReceivedReward` takes it back.
    is_reward_due_ = true;
    meta_ = meta;
    group_ = group;
    Started.RaiseToEach(EventArgs(ad_loaded_ ? std::optional(ImpressionOf(*ad_loaded_)) : std::nullopt));
    // The old wait is stopped first, so two quick requests leave one. The new one starts before
    // `Show`, because a report made within that call must find it to stop it.
    async_processor_.StopRoutine(waiting_for_display_);
    waiting_for_display_ = async_processor_.StartRoutine(LoadUnlessDisplayed());
    sdk_.Show(ad_key_);
}

// The next advertisement is loaded at the end of a show, which is never reported for one that does not come onto the
// screen.
engine::Routine FullScreenAd::LoadUnlessDisplayed() {
    constexpr float longest_wait_in_seconds = 10;
    // A display reported after 3 seconds stops this routine, and the next load waits for the end
    // of the show; with no report the load starts after 10.
    co_await engine::RealSeconds(longest_wait_in_seconds);
    Load();
}

void FullScreenAd::HideAd() {
    LogAds("Try to hide " + Name());
    Load();
}

void FullScreenAd::OnLoaded(const AdInfo& info) {
    LogAds(Name() + " Loaded");
    ForgetFailedLoads();
    ad_loaded_ = info;
    RefreshIsReady();
}

void FullScreenAd::OnLoadFailed(const AdErrorInfo& error) {
    LogAds(fmt::format("{} Load Failed. Code: {}, Message: {}", Name(), engine::ToText(error.code), error.message));
    ad_loaded_.reset();
    RefreshIsReady();
    LoadAgainLater();
}

void FullScreenAd::OnDisplayFailed(const AdErrorInfo& error) {
    LogAds(fmt::format("{} show failed. Error code: {}; Description: {}", Name(), engine::ToText(error.code),
                       error.message));
    async_processor_.StopRoutine(waiting_for_display_);
    ad_loaded_.reset();
    // Emptied before the call, so that a call-back which asks for another show can store a new
    // one, and no later event answers this request again.
    if (const ShowCallback callback = std::exchange(show_callback_, {})) callback(false);
    FailedToDisplay.RaiseToEach();
    Load();
}

void FullScreenAd::OnDisplayed(const AdInfo& info) {
    LogAds(Name() + " Impression Success: " + info.network_name);
    async_processor_.StopRoutine(waiting_for_display_);
    Displayed.Raise(EventArgs(ImpressionOf(info)));
}

void FullScreenAd::OnRevenuePaid(const AdInfo& info) {
    LogAds(Name() + " has revenue paid successfully");
    RevenuePaid.Raise(EventArgs(ImpressionOf(info), engine::Lowered(engine::ToText(AdType())) + "_revenue_paid"));
}

void FullScreenAd::Dismiss() {
    LogAds(Name() + " Dismissed Callback");
    ad_loaded_.reset();
    Dismissed.RaiseToEach();
}

// --- interstitials ---

InterstitialAdImplementation::InterstitialAdImplementation(engine::outside::IMediationSdk& sdk,
                                                           IAsyncProcessor& async_processor, std::string ad_key)
    : FullScreenAd(sdk.Interstitials(), async_processor, std::move(ad_key)) {
    RefreshIsReady();
}

void InterstitialAdImplementation::Load() {
    LogAds("Load Interstitial Ad");
    sdk_.Load(ad_key_);
    RefreshIsReady();
}

void InterstitialAdImplementation::ListenToEnds() {
    Listen(sdk_.Hidden, [this](const AdInfo& info) { OnHidden(info); });
}

void InterstitialAdImplementation::OnHidden(const AdInfo& info) {
    Dismiss();
    if (const ShowCallback callback = std::exchange(show_callback_, {})) callback(false);
    Success.RaiseToEach(EventArgs(ImpressionOf(info)));
    Load();
}

// --- rewarded advertisements ---

void RewardedAdImplementation::Load() {
    LogAds("Load Rewarded Ad");
    RefreshIsReady();
    sdk_.Load(ad_key_);
}

void RewardedAdImplementation::ListenToEnds() {
    Listen(sdk_.Clicked, [](const AdInfo&) { LogAds("Rewarded Ad Clicked"); });
    Listen(sdk_.Hidden, [this](const AdInfo&) { OnHidden(); });
    Listen(sdk_.ReceivedReward,
           [this](const engine::outside::AdReward&, const AdInfo& info) { OnReceivedReward(info); });
}

void RewardedAdImplementation::OnReadyChanged(bool is_ready) {
    LogAds("Rewarded Ad availability state changed: " + core::runtime::ToText(is_ready));
}

void RewardedAdImplementation::OnHidden() {
    Dismiss();
    // After a reward this is the second answer: true from `OnReceivedReward`, then false here.
    // Without a reward it is the only one.
    Answer(false);
    Load();
}

void RewardedAdImplementation::OnReceivedReward(const AdInfo& info) {
    // A second report for the same show ends here, so one show gives at most one `Success` and one
    // true.
    if (!std::exchange(is_reward_due_, false)) return;
    LogAds("Rewarded Ad has shown successfully");
    ad_loaded_.reset();
    Success.RaiseToEach(EventArgs(ImpressionOf(info)));
    Answer(true);
    Load();
}

// The call-back stays for the next answer. It is copied because it may ask for another show, which replaces it.
void RewardedAdImplementation::Answer(bool is_rewarded) const {
    // Empty when the request came without a call-back; calling an empty function would throw.
    if (const ShowCallback callback = show_callback_) callback(is_rewarded);
}

} // namespace ads::formats
