/*
 * Creates and keeps one implementation for each format, on first request, with the ad unit key
 * that the config gives for this platform. GetAdImplementation looks among those already made, and
 * otherwise Create asks AdKeyOf for the key and builds the matching class. A format without a key
 * yields null, which callers must expect.
 */
#include "game/ads/formats/storage.h"

#include "game/ads/formats/banner_ad.h"
#include "game/ads/formats/full_screen_ads.h"
#include "game/game_foundation/helpers/platform.h"

namespace ads::formats {

// The whole show happens inside this call: the call-back has its answer before Success is raised,
// and Dismissed is not raised here.
void EmptyAdImplementation::ShowAd(const AdMetaInfoModel& meta, const std::string& group, ShowCallback callback) {
    const AdEventArgs args{ImpressionDataModel{"special_editor_network", "editor", 0, "editor", "editor"}, meta, group};
    Started.Raise(args);
    Displayed.Raise(args);
    if (callback) callback(true);
    Success.Raise(args);
}

std::vector<IAdImplementation*> AdImplementationsStorage::AllImplementations() const {
    std::vector<IAdImplementation*> all;
    for (const auto& implementation : implementations_) all.push_back(implementation.get());
    return all;
}

// The pointer stays good while the list grows, since the list holds owning pointers. A null result
// is not remembered, so the next request tries again.
IAdImplementation* AdImplementationsStorage::GetAdImplementation(AdTypes type) {
    const auto known = std::ranges::find(implementations_, type, &IAdImplementation::AdType);
    if (known != implementations_.end()) return known->get();
    auto made = Create(type);
    return made ? implementations_.emplace_back(std::move(made)).get() : nullptr;
}

std::optional<std::string> AdImplementationsStorage::AdKeyOf(AdTypes type) const {
    const auto* const keys = config_.GetAdUnitKeyModel(game_foundation::helpers::PlatformConsts::platform_id, type);
    if (!keys) return {};
    return is_debug_ ? keys->debug_key : keys->release_key;
}

std::unique_ptr<IAdImplementation> AdImplementationsStorage::Create(AdTypes type) const {
    // Comes before the look-up of the key, since this implementation needs none.
    if (type == AdTypes::Unknown) return std::make_unique<EmptyAdImplementation>();
    const auto key = AdKeyOf(type);
    if (!key) return nullptr;
    switch (type) {
        case AdTypes::Interstitial:
            return std::make_unique<InterstitialAdImplementation>(sdk_, async_processor_, *key);
        case AdTypes::Rewarded:
            return std::make_unique<RewardedAdImplementation>(sdk_, async_processor_, *key);
        case AdTypes::Banner:
            return std::make_unique<BannerAdImplementation>(sdk_, async_processor_, *key);
        default:
            return nullptr;
    }
}

} // namespace ads::formats
