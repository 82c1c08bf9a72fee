// The banner below a level, and the advertisements between two levels.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/sudoku/api/board.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace screens::puzzle {

class LevelAds {
public:
    explicit LevelAds(ads::IAdManager& ads) : ads_(ads) {}

    // Between these two calls the banner is shown whenever one is available, and the board makes room for it.
    void StartBanner(sudoku::board::IBoardOnScreen& board);
    void StopBanner();
    // For the time that a window covers the level: the banner would lie over the window. The board keeps the room for
    // it.
    void PauseBanner();
    void ResumeBanner();
    // Whether there is room for the banner. True also while the banner is loading or paused.
    ui_framework::values::IDynamicValueModelReadonly<bool>& BannerIsVisible() { return banner_is_visible_; }

    // These return at once, and do nothing when no advertisement is ready.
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
