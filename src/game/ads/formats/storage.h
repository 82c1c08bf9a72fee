// Which implementation serves each format.
#pragma once

#include "game/ads/api/ad_config.h"
#include "game/ads/formats/mediated_ad.h"

namespace ads::formats {

// An advertisement that is always ready and shows nothing: it counts as watched as soon as it is asked for.
class EmptyAdImplementation final : public IAdImplementation {
public:
    AdTypes AdType() const override { return AdTypes::Unknown; }
    void Activate() override {}
    void Deactivate() override {}
    bool IsAdReady() const override { return true; }
    void ShowAd(const AdMetaInfoModel& meta, const std::string& group, ShowCallback callback) override;
    void HideAd() override {}
};

// Makes each implementation when it is first asked for. One that is made after the mediation's start stays inactive.
class AdImplementationsStorage final : public IAdImplementationsStorage {
public:
    AdImplementationsStorage(const IAdConfigProvider& config, engine::outside::IMediationSdk& sdk,
                             IAsyncProcessor& async_processor, bool is_debug)
        : config_(config), sdk_(sdk), async_processor_(async_processor), is_debug_(is_debug) {}

    std::vector<IAdImplementation*> AllImplementations() const override;
    IAdImplementation* GetAdImplementation(AdTypes type) override;
    // The mediation's id for a format on the platform of this build.
    std::optional<std::string> AdKeyOf(AdTypes type) const;

private:
    std::unique_ptr<IAdImplementation> Create(AdTypes type) const;

    const IAdConfigProvider& config_;
    engine::outside::IMediationSdk& sdk_;
    IAsyncProcessor& async_processor_;
    const bool is_debug_;
    std::vector<std::unique_ptr<IAdImplementation>> implementations_;
};

// For a build without the mediation: one empty implementation for all formats.
class EditorAdImplementationsStorage final : public IAdImplementationsStorage {
public:
    std::vector<IAdImplementation*> AllImplementations() const override { return {empty_.get()}; }
    IAdImplementation* GetAdImplementation(AdTypes) override { return empty_.get(); }

private:
    const std::unique_ptr<IAdImplementation> empty_ = std::make_unique<EmptyAdImplementation>();
};

} // namespace ads::formats
