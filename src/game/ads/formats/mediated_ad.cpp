/*
 * Holds what the mediation's formats share: the wait before a failed load is tried again, the
 * ready flag, and the arguments of their events. The formats call these steps from their own SDK
 * handlers.
 */
#include "game/ads/formats/mediated_ad.h"

#include "game/game_foundation/logger/project_logger.h"

namespace ads::formats {

void LogAds(std::string_view message) {
    game_foundation::logger::ProjectLogger::Log("[AdManager] " + std::string(message));
}

ImpressionDataModel ImpressionOf(const AdInfo& info) {
    return {.NetworkName = info.network_name,
            .NetworkPlacement = info.network_placement,
            .Revenue = info.revenue,
            .AdUnit = info.ad_unit_identifier,
            .CreativeIdentifier = info.creative_identifier};
}

// The counter rises before the wait is worked out, so the first failure gives 1 << 1 = 2 seconds.
// From the sixth on it stays at 1 << 6 = 64.
void MediatedAd::LoadAgainLater() {
    constexpr int most_doublings = 6;
    retry_attempt_ = std::min(retry_attempt_ + 1, most_doublings);
    async_processor_.StartRoutine(WaitAndExecute(float(1 << retry_attempt_)));
}

engine::Routine MediatedAd::WaitAndExecute(float seconds) {
    co_await engine::Seconds(seconds);
    Load();
}

// The new value is stored first, then the format's own hook runs, then the outside listeners.
void MediatedAd::SetIsReady(bool is_ready) {
    if (std::exchange(is_ready_, is_ready) == is_ready) return;
    OnReadyChanged(is_ready);
    ReadyStateChanged.Raise(is_ready);
}

AdEventArgs MediatedAd::EventArgs(std::optional<ImpressionDataModel> impression, std::string fallback_placement) const {
    return {std::move(impression), meta_.value_or(AdMetaInfoModel{std::move(fallback_placement)}), group_};
}

} // namespace ads::formats
