// The advertisements of the game. A window that offers a rewarded one opens the scenario "Advertisement"
// (game/screens/api/advertisement.h), and asks here only whether to show its button:
//
//     const auto* const unit = ads.GetUnitController(AdNames::DailySpinAdKey);
//     const bool is_offered = unit && unit->IsAvailable();
#pragma once

#include <vector>

#include "game/ads/api/ad_units.h"

namespace ads {

struct AdConfigModel;
class IAdConfigProvider;
class IAdImplementationsStorage;

class IAdManager {
public:
    virtual ~IAdManager() = default;

    // --- the mediation, another company's service that delivers the advertisements ---
    // Makes the units of the config and starts the mediation. Only the first call counts.
    virtual void InitializeMediation(bool is_debug) = 0;
    // Stays false when the mediation fails to start.
    virtual bool IsReady() const = 0;
    engine::Event<> Ready;
    // Opens the mediation's own debugger.
    virtual void ValidateIntegration() = 0;

    // --- banners and interstitials; rewarded advertisements stay whatever these say ---
    // Called with false when the player has bought "No advertisements".
    virtual void SetIsAvailable(bool is_available) = 0;
    virtual bool IsAvailable() const = 0;
    // Whether the player has bought "No advertisements". `IsAvailable` is also false before they begin at all.
    virtual bool IsDisabled() const = 0;
    engine::Event<bool> AvailabilityStateChanged;
    virtual bool IsDisableAdAvailable() const = 0;

    // --- units; there are none before `InitializeMediation` ---
    // The ids of all units, in the order of the config.
    virtual std::vector<std::string> AvailableUnits() const = 0;
    // Null for an id that the config does not have. A unit lives as long as the manager.
    virtual IAdUnitController* GetUnitController(std::string_view id) = 0;
    // Empty until `IsReady`.
    virtual std::vector<IAdUnitController*> GetUnitControllersByType(AdTypes type) = 0;
    // Raised with a unit's id, for every unit of the format that is shown. One show may finish twice.
    engine::Event<const std::string&> AdStarted, AdFinished;
    // By the device's local clock.
    virtual engine::DateTime LastAdFinishedTime() const = 0;

    virtual const AdConfigModel& AdConfig() const = 0;
    // Neither is null once the manager is ready.
    virtual const IAdConfigProvider* AdConfigProvider() const = 0;
    virtual IAdImplementationsStorage* AdImplementationsStorage() = 0;
};

} // namespace ads
