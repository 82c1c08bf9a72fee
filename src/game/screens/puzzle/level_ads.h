// The banner under a level, and the advertisements between two.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/sudoku/api/board.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace screens::puzzle {

class LevelAds {
public:
    explicit LevelAds(ads::IAdManager& ads) : ads_(ads) {}

    // Between these the banner is shown whenever there is one, and the board makes room for it.
    void StartBanner(sudoku::board::IBoardOnScreen& board);
    void StopBanner();
    // It would lie over the windows that cover the level, so it goes meanwhile. Its room stays.
    void PauseBanner();
    void ResumeBanner();
    // Also while it is loading or paused.
    ui_framework::values::IDynamicValueModelReadonly<bool>& BannerIsVisible() { return banner_is_visible_; }

    // Nobody waits for them, and nothing happens when there is none.
    void ShowBeforeRestart() {
        ShowInterstitial(ads::AdNames::GameRestartInterstitialAdKey, ads::AdNames::LevelRestartKey);
    }
    void ShowBeforeExit(std::string placement) {
        ShowInterstitial(ads::AdNames::GameExitInterstitialAdKey, std::move(placement));
    }

private:
    bool AreAdsOn() const { return ads_.IsAvailable() && ads_.IsReady(); }
    void UpdateBannerState() { AreAdsOn() ? ShowBanner() : HideBanner(); }
    void ShowBanner();
    void HideBanner();
    void SetBannerVisible(bool is_visible);
    void ShowInterstitial(std::string_view unit_id, std::string placement);

    ads::IAdManager& ads_;
    sudoku::board::IBoardOnScreen* board_ = nullptr;
    ads::IAdUnitController* banner_ = nullptr;
    ui_framework::values::DynamicValueModel<bool> banner_is_visible_;
    engine::Subscriptions changes_;
    engine::Subscription banner_ready_;
    bool is_paused_ = false;
};

} // namespace screens::puzzle
