/*
 * Listens to the paid revenue of each listed advertisement format and hands it to the loggers as
 * one common model. `Start` subscribes at once or waits for the ad manager's `Ready`.
 */
#include "game/game_analytics/hub/ad_revenue.h"

#include <set>

#include "game/ads/api/ad_config.h"

namespace game_analytics::hub {

void AdRevenueManager::Start() {
    if (ads_.IsReady()) return Subscribe();
    // Keeps a repeated `Start` from waiting twice.
    Stop();
    subscriptions_ += ads_.Ready.Subscribe(this, &AdRevenueManager::Subscribe);
}

void AdRevenueManager::Subscribe() {
    // Ends the wait for `Ready` as well as older format subscriptions, which would otherwise
    // report the same revenue again.
    Stop();
    const auto* const config = ads_.AdConfigProvider();
    auto* const formats = ads_.AdImplementationsStorage();
    if (!config || !formats) return;
    // A set, so that the revenue of a format that is listed twice is not reported twice.
    const auto listed = config->GetAdUnitKeys();
    for (const ads::AdTypes type : std::set(listed.begin(), listed.end()))
        if (auto* const format = formats->GetAdImplementation(type))
            subscriptions_ += format->RevenuePaid.Subscribe(
                [this, format](const ads::AdEventArgs& args) { OnRevenuePaid(format->AdType(), args); });
}

void AdRevenueManager::OnRevenuePaid(ads::AdTypes type, const ads::AdEventArgs& args) const {
    // An event without impression data is still reported, with the model's default values.
    const auto impression = args.ImpressionData.value_or(ads::ImpressionDataModel());
    const AdRevenueModel model{impression.NetworkName, impression.Revenue, "USD",
                               engine::outside::MediationNetwork::ApplovinMax, type};
    for (IAdRevenueLogger* const logger : loggers_) logger->LogRevenue(model);
}

} // namespace game_analytics::hub
