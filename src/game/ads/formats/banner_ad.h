// The strip at the bottom of the screen. It stays loaded while it is hidden, and changes only while it is shown.
#pragma once

#include "game/ads/formats/mediated_ad.h"

namespace ads::formats {

// A view of a banner counts when the player taps it.
class BannerAdImplementation final : public MediatedAd {
public:
    BannerAdImplementation(engine::outside::IMediationSdk& sdk, IAsyncProcessor& async_processor, std::string ad_key)
        : MediatedAd(async_processor, std::move(ad_key)), sdk_(sdk.Banners()) {}

    AdTypes AdType() const override { return AdTypes::Banner; }
    void Activate() override;
    bool IsAdReady() const override { return is_loaded_; }
    // A banner that is not loaded yet appears as soon as it is. The call-back is never called.
    void ShowAd(const AdMetaInfoModel& meta, const std::string& group, ShowCallback callback) override;
    void HideAd() override;

private:
    void Create();
    void Load() override;
    void Show(const AdMetaInfoModel& meta);
    void SetIsLoaded(bool is_loaded);
    ImpressionDataModel UnknownImpression() const { return {"Unknown", "Unknown", 0, ad_key_, "Unknown"}; }

    void OnLoaded(const AdInfo& info);
    void OnLoadFailed(const AdErrorInfo& error);
    void OnClicked(const AdInfo& info);
    void OnRevenuePaid(const AdInfo& info);

    engine::outside::IBannerAds& sdk_;
    ImpressionDataModel impression_ = UnknownImpression();
    bool is_loaded_ = false, needs_to_be_shown_ = false, is_shown_ = false;
};

} // namespace ads::formats
