#pragma once

#include <string>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"

namespace engine::outside {

// The companies that bring advertisements, by the numbers of the attribution service.
NAMED_ENUM(MediationNetwork, std::int32_t, Unknown = 0, ApplovinMax = 3)

// Another company's service that finds out which advertisement has brought a player, and what that player has earned.
class IAppsFlyerSdk {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;
    struct AdRevenue {
        std::string monetization_network;
        MediationNetwork mediation_network = MediationNetwork::Unknown;
        // The currency's code, such as "USD".
        std::string currency;
        double revenue = 0;
    };
    virtual ~IAppsFlyerSdk() = default;

    // --- nothing leaves the device before `StartSdk` ---
    virtual void SetIsDebug(bool is_debug) = 0;
    virtual void SetCurrencyCode(std::string code) = 0;
    virtual void InitSdk(std::string dev_key, std::string app_id) = 0;
    // Whether the service reads the player's consent from the device.
    virtual void EnableTcfDataCollection(bool is_enabled) = 0;
    virtual void SetCustomerUserId(std::string id) = 0;
    virtual void StartSdk() = 0;
    virtual void StopSdk(bool is_stopped) = 0;
    // Empty before `InitSdk`, and the same in every run.
    virtual std::string GetAppsFlyerId() const = 0;

    virtual void SendEvent(std::string name, Parameters parameters) = 0;
    virtual void LogAdRevenue(AdRevenue revenue, Parameters parameters) = 0;
    virtual void UpdateServerUninstallToken(std::string push_token) = 0;

    virtual void RecordCrossPromoteImpression(std::string app_id, std::string campaign, Parameters parameters) = 0;
    virtual void AttributeAndOpenStore(std::string app_id, std::string campaign, Parameters parameters) = 0;
    virtual void SetAppInviteOneLinkId(std::string id) = 0;
    virtual void GenerateUserInviteLink(Parameters parameters) = 0;

    // Writes to the service's own console, which is no part of the game's log.
    virtual void AfLog(std::string_view name, std::string_view text) = 0;

    // --- its answers, on the main thread: JSON, a link, or what went wrong ---
    using Callback = Event<const std::string&>;
    Callback ConversionDataSuccess, ConversionDataFail;
    Callback AppOpenAttribution, AppOpenAttributionFailure;
    Callback InviteLinkGenerated, InviteLinkGeneratedFailure;
    Callback OpenStoreLinkGenerated;
};

} // namespace engine::outside
