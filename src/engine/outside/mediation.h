// Another company's service that fetches advertisements from many networks and shows them. It calls back on the main
// thread, never inside the call that asked, and by format: every event carries the id of its ad unit.
#pragma once

#include <string>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "engine/base/geometry.h"

namespace engine::outside {

struct AdInfo {
    std::string network_name, network_placement, creative_identifier;
    // In US dollars.
    double revenue = 0;
    std::string ad_unit_identifier;
};

NAMED_ENUM(AdErrorCode, std::int32_t, Unspecified, NoFill, AdNotReady, AdDisplayFailed)
struct AdErrorInfo {
    AdErrorCode code = AdErrorCode::Unspecified;
    std::string message;
};

struct AdReward {
    std::string label;
    int amount = 0;
};

using AdEvent = Event<const std::string&, const AdInfo&>;

class IAdFormat {
public:
    virtual ~IAdFormat() = default;

    virtual void Load(const std::string& unit) = 0;
    virtual void Show(const std::string& unit) = 0;

    AdEvent Loaded, Clicked, RevenuePaid;
    Event<const std::string&, const AdErrorInfo&> LoadFailed;
};

// Interstitials, or rewarded advertisements.
class IFullScreenAds : public IAdFormat {
public:
    // True from `Loaded` until the advertisement is shown. Can be called before the service has started.
    virtual bool IsReady(const std::string& unit) const = 0;

    AdEvent Displayed, Hidden;
    Event<const std::string&, const AdErrorInfo&, const AdInfo&> DisplayFailed;
    // Raised for a rewarded advertisement, before `Hidden`.
    Event<const std::string&, const AdReward&, const AdInfo&> ReceivedReward;
};

class IBannerAds : public IAdFormat {
public:
    enum class Position { TopCenter, BottomCenter };
    virtual void Create(const std::string& unit, Position position) = 0;
    virtual void SetBackgroundColor(const std::string& unit, Color color) = 0;
    // While the refresh is on, the banner is replaced by a new one from time to time.
    virtual void StartAutoRefresh(const std::string& unit) = 0;
    virtual void StopAutoRefresh(const std::string& unit) = 0;
    virtual void Hide(const std::string& unit) = 0;

    AdEvent Expanded, Collapsed;
};

class IMediationSdk {
public:
    virtual ~IMediationSdk() = default;

    // --- before the start ---
    virtual void SetVerboseLogging(bool is_verbose) = 0;
    virtual void SetUserId(std::string id) = 0;
    virtual void InitializeSdk(std::vector<std::string> units) = 0;
    // Raised once, with whether the start has succeeded.
    Event<bool> SdkInitialized;

    // --- after it ---
    virtual void SetMuted(bool is_muted) = 0;
    virtual void SetHasUserConsent(bool has_consent) = 0;
    virtual void SetDoNotSell(bool do_not_sell) = 0;
    virtual void ShowMediationDebugger() = 0;

    virtual IFullScreenAds& Interstitials() = 0;
    virtual IFullScreenAds& RewardedAds() = 0;
    virtual IBannerAds& Banners() = 0;
};

} // namespace engine::outside
