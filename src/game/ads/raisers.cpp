/*
 * Turns events of the advertisement formats and of the consent popup into analytics records. Three
 * raisers share `WatchFormats`, which subscribes to one event of each configured format once the
 * manager is ready; they differ in that event and in the dictionary they build. `AddRaisers` ties
 * each raiser to the trigger under which it reports.
 */
#include "game/ads/raisers.h"

#include <set>

#include "game/ads/api/ad_config.h"
#include "game/ads/api/ad_implementations.h"
#include "game/ads/api/ad_manager.h"
#include "game/ads/api/consent.h"
#include "game/game_analytics/api/raisers.h"

namespace ads {
namespace {

using engine::Dictionary;
using engine::Value;
using game_analytics::raisers::EventRaiser;

using FormatEvent = engine::Event<const AdEventArgs&> IAdImplementation::*;

// Watches one event of every advertisement format, and raises for it only while a unit of that format is available.
void WatchFormats(EventRaiser& raiser, IAdManager& ads, FormatEvent event,
                  Dictionary (*describe)(const std::string& type, const AdEventArgs& args)) {
    // Passing both the state and the event covers a manager that is ready already and one that
    // becomes ready later. The lambda may outlive this call, so it copies `event` and `describe`;
    // `raiser` and `ads` are held by reference and must live as long as the subscriptions.
    raiser.WhenReady(ads.IsReady(), ads.Ready, [&raiser, &ads, event, describe] {
        const auto* const config = ads.AdConfigProvider();
        if (!config) return;
        const auto listed = config->GetAdUnitKeys();
        // Several units may share a format, and the set leaves one subscription for each. With
        // units of types A, A and B, there is one listener for A and one for B, so an event of A
        // is not reported twice.
        for (const AdTypes type : std::set(listed.begin(), listed.end())) {
            IAdImplementation* const format = ads.AdImplementationsStorage()->GetAdImplementation(type);
            // A configured format without an implementation is passed over, and the others are
            // still watched.
            if (!format) continue;
            raiser.On(format->*event, [&raiser, &ads, type, describe](const AdEventArgs& args) {
                // Asked anew at every event, not once when subscribing. One available unit of the
                // type is enough, whichever unit the event came from.
                if (std::ranges::any_of(ads.GetUnitControllersByType(type), &IAdUnitController::IsAvailable))
                    raiser.Raise(describe(engine::ToText(type), args));
            });
        }
    });
}

// A field of the impression data; null when the advertisement has reported none.
Value Impression(const AdEventArgs& args, auto ImpressionDataModel::* field) {
    // The member pointer picks the field, so text and numbers go through the same check for
    // missing data.
    return args.ImpressionData ? Value((*args.ImpressionData).*field) : Value();
}

// Hangs on `Success`, whereas `AdDisplayedEventRaiser` hangs on `Started`; the two are easily
// confused.
void AdShownEventRaiser(EventRaiser& raiser, IAdManager& ads) {
    WatchFormats(raiser, ads, &IAdImplementation::Success, [](const std::string& type, const AdEventArgs& args) {
        return Dictionary{{"ad_type", type},
                          {"network", Impression(args, &ImpressionDataModel::NetworkName)},
                          {"network_placement", Impression(args, &ImpressionDataModel::NetworkPlacement)},
                          {"creative_identifier", Impression(args, &ImpressionDataModel::CreativeIdentifier)},
                          {"revenue", Impression(args, &ImpressionDataModel::Revenue)},
                          {"place", args.Meta.placement},
                          {"from", args.Meta.info},
                          {"unit", Impression(args, &ImpressionDataModel::AdUnit)}};
    });
}

// Leaves out "revenue", "from" and "unit", which the record for `Success` has.
void AdDisplayedEventRaiser(EventRaiser& raiser, IAdManager& ads) {
    WatchFormats(raiser, ads, &IAdImplementation::Started, [](const std::string& type, const AdEventArgs& args) {
        return Dictionary{{"ad_type", type},
                          {"network", Impression(args, &ImpressionDataModel::NetworkName)},
                          {"creative_identifier", Impression(args, &ImpressionDataModel::CreativeIdentifier)},
                          {"network_placement", Impression(args, &ImpressionDataModel::NetworkPlacement)},
                          {"place", args.Meta.placement}};
    });
}

void AdRevenuePaidEventRaiser(EventRaiser& raiser, IAdManager& ads) {
    WatchFormats(raiser, ads, &IAdImplementation::RevenuePaid, [](const std::string& type, const AdEventArgs& args) {
        // Without impression data the network and the unit read "Unknown" here, where the other
        // two records give null.
        const auto paid =
            args.ImpressionData.value_or(ImpressionDataModel{.NetworkName = "Unknown", .AdUnit = "Unknown"});
        // Revenue of zero or less goes out as 0.0: -1 becomes 0.0, while 0.02 stays 0.02. The
        // placement is under "location" here, not "place".
        return Dictionary{{"ad_type", type},
                          {"network", paid.NetworkName},
                          {"revenue", paid.Revenue > 0 ? paid.Revenue : 0.0},
                          {"location", args.Meta.placement},
                          {"from", args.Meta.info},
                          {"unit", paid.AdUnit}};
    });
}

// The consent popup does not belong to the window manager, but is reported like its windows.
void PersonalDataConsentWindowEventRaiser(EventRaiser& raiser, personal_data::IPersonalDataConsentManager& consent) {
    // `PersonalDataConsentManager` raises this event even for a popup that was up before it
    // subscribed to the module, so an early popup is reported too, provided this listener exists
    // by then.
    raiser.On(consent.GdprPopupShown,
              [&] { raiser.Raise({{"scene_name", "GDPRPopup"}, {"scene_from", ""}, {"window_type", "popup"}}); });
}

} // namespace

void AddRaisers(engine::Container& services) {
    using namespace game_analytics::raisers;
    AddRaiser(services, Trigger::AdShown, AdShownEventRaiser);
    AddRaiser(services, Trigger::AdDisplayed, AdDisplayedEventRaiser);
    AddRaiser(services, Trigger::AdRevenuePaid, AdRevenuePaidEventRaiser);
    AddRaiser(services, Trigger::WindowActivated, PersonalDataConsentWindowEventRaiser);
}

} // namespace ads
