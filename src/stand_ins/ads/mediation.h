// Shows solving tips in place of advertisements, and reports to nobody.
#pragma once

#include "stand_ins/ads/formats.h"

namespace stand_ins::ads {

// One `Behaviour` and one `Network` serve all three formats, so a change to `behaviour` reaches
// each of them. The setters only store what they are given.
class Mediation final : public engine::outside::IMediationSdk {
public:
    Mediation(panel::Panel& panel, engine::scene::World& world, engine::assets::Assets& assets)
        : panel_(panel), banners_(network_, world, assets) {}

    // Must stay declared before `network_`, which is initialised from it and keeps a reference to
    // it.
    Behaviour behaviour = ReadBehaviour<Behaviour>("Ads");

    // --- what it was told last ---
    bool is_verbose = false, is_muted = false;
    // Empty until the game has called the setter, which the debugger page shows as "not set"
    // rather than "no".
    std::optional<bool> has_user_consent, do_not_sell;
    std::string user_id;
    std::vector<std::string> units;

    void SetVerboseLogging(bool wanted) override { is_verbose = wanted; }
    void SetUserId(std::string id) override { user_id = std::move(id); }
    void InitializeSdk(std::vector<std::string> ids) override;
    void SetMuted(bool wanted) override { is_muted = wanted; }
    void SetHasUserConsent(bool given) override { has_user_consent = given; }
    void SetDoNotSell(bool wanted) override { do_not_sell = wanted; }
    void ShowMediationDebugger() override;

    engine::outside::IFullScreenAds& Interstitials() override { return interstitials_; }
    engine::outside::IFullScreenAds& RewardedAds() override { return rewarded_; }
    engine::outside::IBannerAds& Banners() override { return banners_; }

private:
    panel::Panel& panel_;
    Network network_{behaviour};
    FullScreenAds interstitials_{FullScreenAds::Kind::Interstitial, network_, panel_};
    FullScreenAds rewarded_{FullScreenAds::Kind::Rewarded, network_, panel_};
    // The qualifier is needed because the method `Banners()` hides the class name in this scope.
    ads::Banners banners_;
};

} // namespace stand_ins::ads
