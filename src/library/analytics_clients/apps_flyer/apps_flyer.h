#pragma once

#include <optional>

#include "engine/data/value.h"
#include "engine/outside/apps_flyer.h"

namespace apps_flyer {

using engine::outside::MediationNetwork;
using Parameters = engine::outside::IAppsFlyerSdk::Parameters;
// Data that the attribution service has sent; none before the first time, and when the data could not be parsed.
using CallbackData = std::optional<engine::Dictionary>;

// The attribution module. It has an id as soon as it is initialised, but starts only when the device is known to the
// backend and the player has been asked for consent.
class IAppsFlyerDecorator {
public:
    virtual ~IAppsFlyerDecorator() = default;

    // --- the start; the module does it itself, except in the launch mode `Manual` ---
    virtual void Init() = 0;
    virtual void Start() = 0;
    virtual bool IsInited() const = 0;
    virtual bool IsStarted() const = 0;
    engine::Event<> InitEvent, StartEvent;

    virtual std::string Id() const = 0;
    virtual std::string AppId() const = 0;
    virtual void SetTrackingEnabled(bool is_enabled) = 0;
    // An empty code changes nothing.
    virtual void SetCurrencyCode(const std::string& code) = 0;

    // --- what has led to the install, and to the present opening of the game ---
    virtual const CallbackData& ConversionData() const = 0;
    virtual const CallbackData& AttributionData() const = 0;
    engine::Event<const CallbackData&> ConversionDataReceived, AttributionDataReceived;
    engine::Event<const std::string&> ConversionDataReceivedWithError, AttributionDataReceivedWithError;

    // --- reports ---
    // Every value is sent as text.
    virtual void LogEvent(const std::string& name, const engine::Dictionary& parameters) = 0;
    // The report waits until the module has started. Without a currency the config's currency is used.
    virtual void LogAdRevenue(std::string monetization_network, MediationNetwork mediation_network, double revenue,
                              std::optional<std::string> currency, Parameters parameters) = 0;

    // --- other games, and friends ---
    virtual void RecordCrossPromoImpression(std::string app_id, std::string campaign, Parameters parameters) = 0;
    virtual void AttributeAndOpenStore(std::string app_id, std::string campaign, Parameters parameters) = 0;
    virtual void SetAppInviteOneLinkID(std::string id) = 0;
    virtual void GenerateUserInviteLink(Parameters parameters) = 0;
    engine::Event<const std::string&> InviteLinkGenerated, InviteLinkGeneratedFailure;
};

} // namespace apps_flyer
