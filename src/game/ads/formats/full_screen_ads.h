// Interstitials and rewarded advertisements. Each keeps one loaded ahead, and loads the next after every show.
// A listener that throws is logged and skipped, since whoever asked for the show waits for its answer.
#pragma once

#include "game/ads/formats/mediated_ad.h"

namespace ads::formats {

class FullScreenAd : public MediatedAd {
public:
    void Activate() final;
    bool IsAdReady() const final { return sdk_.IsReady(ad_key_); }
    void ShowAd(const AdMetaInfoModel& meta, const std::string& group, ShowCallback callback) final;
    // Only the player closes a full-screen advertisement. So this is for one that is gone although its end was never
    // reported: the next one loads.
    void HideAd() final;

protected:
    FullScreenAd(engine::outside::IFullScreenAds& sdk, IAsyncProcessor& async_processor, std::string ad_key)
        : MediatedAd(async_processor, std::move(ad_key)), sdk_(sdk) {}

    // Subscribes to the events that end a show which has come onto the screen.
    virtual void ListenToEnds() = 0;
    void RefreshIsReady() { SetIsReady(IsAdReady()); }
    // "Interstitial Ad" or "Rewarded Ad", for the log.
    std::string Name() const { return engine::ToText(AdType()) + " Ad"; }
    void Dismiss();

    engine::outside::IFullScreenAds& sdk_;
    ShowCallback show_callback_;
    // True from a request to show until its reward: an SDK may report that twice.
    bool is_reward_due_ = false;
    // The advertisement that is loaded; none once it was shown or has failed.
    std::optional<AdInfo> ad_loaded_;

private:
    void OnLoaded(const AdInfo& info);
    void OnLoadFailed(const AdErrorInfo& error);
    void OnDisplayFailed(const AdErrorInfo& error);
    void OnDisplayed(const AdInfo& info);
    void OnRevenuePaid(const AdInfo& info);
    engine::Routine LoadUnlessDisplayed();

    IAsyncProcessor::RoutineId waiting_for_display_ = 0;
};

// A view counts when the player closes the interstitial. The call-back of a show always gets false.
class InterstitialAdImplementation final : public FullScreenAd {
public:
    InterstitialAdImplementation(engine::outside::IMediationSdk& sdk, IAsyncProcessor& async_processor,
                                 std::string ad_key);
    AdTypes AdType() const override { return AdTypes::Interstitial; }

private:
    void Load() override;
    void ListenToEnds() override;
    void OnHidden(const AdInfo& info);
};

// A view counts when the reward is earned. The call-back gets true for the reward, and false when the player closes it.
class RewardedAdImplementation final : public FullScreenAd {
public:
    RewardedAdImplementation(engine::outside::IMediationSdk& sdk, IAsyncProcessor& async_processor, std::string ad_key)
        : FullScreenAd(sdk.RewardedAds(), async_processor, std::move(ad_key)) {}
    AdTypes AdType() const override { return AdTypes::Rewarded; }

private:
    void Load() override;
    void ListenToEnds() override;
    void OnReadyChanged(bool is_ready) override;
    void OnHidden();
    void OnReceivedReward(const AdInfo& info);
    void Answer(bool is_rewarded) const;
};

} // namespace ads::formats
