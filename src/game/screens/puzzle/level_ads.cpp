#include "game/screens/puzzle/level_ads.h"

namespace screens::puzzle {

void LevelAds::StartBanner(sudoku::board::IBoardOnScreen& board) {
    board_ = &board;
    is_paused_ = false;
    UpdateBannerState();
    changes_ += ads_.AvailabilityStateChanged.Subscribe([this](bool) { UpdateBannerState(); });
    changes_ += ads_.Ready.Subscribe(this, &LevelAds::UpdateBannerState);
}

void LevelAds::StopBanner() {
    changes_.EndAll();
    HideBanner();
    board_ = nullptr;
}

void LevelAds::PauseBanner() {
    if (!std::exchange(is_paused_, true) && banner_) banner_->HideAd();
}

void LevelAds::ResumeBanner() {
    if (std::exchange(is_paused_, false) && banner_) ShowBanner();
}

void LevelAds::ShowBanner() {
    if (!banner_) banner_ = ads_.GetUnitController(ads::AdNames::GameBannerAdKey);
    if (!banner_ || !banner_->IsAvailable()) return;
    // Room is made before it has loaded, or a late one would move the boosters to where a finger expects the numbers.
    SetBannerVisible(true);
    banner_ready_ = {};
    if (is_paused_) return;
    if (!banner_->IsAdReady()) {
        banner_ready_ = banner_->ReadyStateChanged.Subscribe([this](bool) { ShowBanner(); });
        return;
    }
    banner_->ShowAd({.placement = banner_->Id()}, {});
}

void LevelAds::HideBanner() {
    if (!banner_) return;
    banner_ready_ = {};
    SetBannerVisible(false);
    std::exchange(banner_, nullptr)->HideAd();
}

void LevelAds::SetBannerVisible(bool is_visible) {
    board_->UpdateScrollRectForBanner(is_visible);
    banner_is_visible_.SetValue(is_visible);
}

void LevelAds::ShowInterstitial(std::string_view unit_id, std::string placement) {
    auto* const unit = AreAdsOn() ? ads_.GetUnitController(unit_id) : nullptr;
    if (unit && unit->IsAvailable() && unit->IsAdReady() && unit->GetTimeBeforeLimitsReset() <= engine::TimeSpan())
        unit->ShowAd({.placement = std::move(placement)}, {});
}

} // namespace screens::puzzle
