// Advertised games whose banners come late, or never, as a test wants: `PlayedGame game(WithAdsAndGames)`.
#pragma once

#include "engine/graphics/resources/texture.h"
#include "game/crosspromo/api/static_cross_promo.h"
#include "tests/game/staged_ads.h"

namespace screens {

struct StagedCampaign final : crosspromo::IStaticCrossPromoController {
    using Texture = engine::graphics::Texture;
    StagedCampaign(std::string id, int priority) : id(std::move(id)), priority(priority) {}

    std::string Id() const override { return id; }
    bool IsAppInstalled() const override { return is_installed; }
    int Priority() const override { return priority; }
    engine::Task<std::shared_ptr<Texture>> GetTexture() override { return banner.Task(); }
    void OpenApp() override { ++opened; }
    void MarkAsViewed() override { ++viewed; }
    // A plain blue one.
    void SendBanner() {
        banner.TrySet(std::make_shared<Texture>(
            engine::graphics::Image{.width = 2, .height = 1, .pixels = {81, 158, 223, 255, 81, 158, 223, 255}}));
    }

    std::string id;
    int priority, opened = 0, viewed = 0;
    bool is_installed = false;
    engine::Completion<std::shared_ptr<Texture>> banner;
};

struct StagedCrossPromo final : crosspromo::IStaticCrossPromoManager {
    void ValidateFeature() override {}
    void UpdateCampaigns() override {}
    Campaigns ActiveCampaigns() const override { return campaigns; }
    StagedCampaign& Add(std::string id, int priority) {
        const auto campaign = std::make_shared<StagedCampaign>(std::move(id), priority);
        campaigns.push_back(campaign);
        return *campaign;
    }
    Campaigns campaigns;
};

inline void WithAdsAndGames(engine::application::Application& application) {
    WithAds(application);
    auto& services = application.services;
    services.Add<StagedCrossPromo>().As<crosspromo::IStaticCrossPromoManager>();
}

} // namespace screens
