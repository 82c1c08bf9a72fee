/*
 * Loads one banner and moves it between hidden and shown, driven by requests from the game and by
 * events from the mediation. `needs_to_be_shown_` holds what the game wants, `is_shown_` what was
 * done about it, and `is_loaded_` whether there is something to show. A request without a loaded
 * banner only starts a load, and `OnLoaded` completes it.
 */
#include "game/ads/formats/banner_ad.h"

#include <fmt/format.h>

namespace ads::formats {

void BannerAdImplementation::Activate() {
    Listen(sdk_.Loaded, [this](const AdInfo& info) { OnLoaded(info); });
    Listen(sdk_.LoadFailed, [this](const AdErrorInfo& error) { OnLoadFailed(error); });
    Listen(sdk_.Clicked, [this](const AdInfo& info) { OnClicked(info); });
    Listen(sdk_.RevenuePaid, [this](const AdInfo& info) { OnRevenuePaid(info); });
    Listen(sdk_.Expanded, [](const AdInfo&) { LogAds("Banner Ad Expanded"); });
    Listen(sdk_.Collapsed, [](const AdInfo&) { LogAds("Banner Ad Collapsed"); });
    // Listening comes first, so that no report of this first load is missed.
    Create();
    Load();
}

void BannerAdImplementation::ShowAd(const AdMetaInfoModel& meta, const std::string& group, ShowCallback) {
    needs_to_be_shown_ = true;
    meta_ = meta;
    group_ = group;
    is_loaded_ ? Show(meta) : Load();
}

void BannerAdImplementation::HideAd() {
    // Cleared even when nothing is on the screen: otherwise a load still running would bring the
    // banner up after it was hidden.
    needs_to_be_shown_ = false;
    if (!std::exchange(is_shown_, false)) return;
    LogAds("Banner Ad Request to Hide");
    sdk_.StopAutoRefresh(ad_key_);
    sdk_.Hide(ad_key_);
}

void BannerAdImplementation::Create() {
    LogAds("Create MaxSdk banner");
    sdk_.Create(ad_key_, engine::outside::IBannerAds::Position::BottomCenter);
    sdk_.SetBackgroundColor(ad_key_, {1, 1, 1, 1});
    sdk_.StopAutoRefresh(ad_key_);
}

void BannerAdImplementation::Load() {
    LogAds("Try to load Banner Ad");
    SetIsLoaded(false);
    sdk_.Load(ad_key_);
}

void BannerAdImplementation::Show(const AdMetaInfoModel& meta) {
    LogAds("Banner Ad Request to Show");
    sdk_.StartAutoRefresh(ad_key_);
    sdk_.Show(ad_key_);
    is_shown_ = true;
    Started.Raise({impression_, meta, group_});
}

void BannerAdImplementation::SetIsLoaded(bool is_loaded) {
    is_loaded_ = is_loaded;
    SetIsReady(is_loaded);
}

void BannerAdImplementation::OnLoaded(const AdInfo& info) {
    // Stored before `Show`, which raises `Started` with it.
    impression_ = ImpressionOf(info);
    LogAds("Banner Ad Loaded: " + info.network_name);
    SetIsLoaded(true);
    ForgetFailedLoads();
    // A load that ends while the banner is shown does not raise `Started` again. The event carries
    // this placement, while `meta_` keeps that of the request.
    if (needs_to_be_shown_ && !is_shown_) Show({"auto_show_after_load"});
}

void BannerAdImplementation::OnLoadFailed(const AdErrorInfo& error) {
    impression_ = UnknownImpression();
    LogAds(fmt::format("Banner Ad Load Failed. Code: {}, Message: {}", engine::ToText(error.code), error.message));
    SetIsLoaded(false);
    LoadAgainLater();
}

void BannerAdImplementation::OnClicked(const AdInfo& info) {
    Success.Raise(EventArgs(ImpressionOf(info)));
    LogAds("Banner Ad Clicked");
}

void BannerAdImplementation::OnRevenuePaid(const AdInfo& info) {
    // Revenue reported during a load or after a failed one is dropped.
    if (!is_loaded_) return;
    LogAds(fmt::format("Banner Ad Revenue Paid: {} from {} for {}", info.revenue, info.network_name,
                       info.ad_unit_identifier));
    impression_ = ImpressionOf(info);
    RevenuePaid.Raise(EventArgs(impression_, "revenue_paid"));
}

} // namespace ads::formats
