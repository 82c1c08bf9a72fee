// What the three formats that come from the mediation have in common.
#pragma once

#include "engine/outside/mediation.h"
#include "game/ads/api/ad_implementations.h"
#include "game/game_foundation/commands/delayed_actions.h"

namespace ads::formats {

using engine::outside::AdErrorInfo;
using engine::outside::AdInfo;
using game_foundation::commands::IAsyncProcessor;

// Writes a line that begins "[AdManager] ".
void LogAds(std::string_view message);
ImpressionDataModel ImpressionOf(const AdInfo& info);

class MediatedAd : public IAdImplementation {
public:
    void Deactivate() final { sdk_events_.EndAll(); }

protected:
    MediatedAd(IAsyncProcessor& async_processor, std::string ad_key)
        : ad_key_(std::move(ad_key)), async_processor_(async_processor) {}

    virtual void Load() = 0;
    // After 2, 4, 8, 16, 32 and from then on 64 seconds of game time.
    void LoadAgainLater();
    void ForgetFailedLoads() { retry_attempt_ = 0; }

    // Raises `ReadyStateChanged` when the value changes.
    void SetIsReady(bool is_ready);
    virtual void OnReadyChanged(bool is_ready) {}

    // The mediation has one set of events for all units of a format, so the handlers need no id.
    template <class... Args>
    void Listen(engine::Event<const std::string&, Args...>& event, auto handler) {
        sdk_events_ += event.Subscribe([handler](const std::string&, Args... args) { handler(args...); });
    }
    // Describes the last request to show. Before the first request, the placement is the fallback.
    AdEventArgs EventArgs(std::optional<ImpressionDataModel> impression, std::string fallback_placement = {}) const;

    // The mediation's id for the format.
    const std::string ad_key_;
    IAsyncProcessor& async_processor_;
    // The placement and the group of the last request to show.
    std::optional<AdMetaInfoModel> meta_;
    std::string group_;

private:
    engine::Routine WaitAndExecute(float seconds);

    engine::Subscriptions sdk_events_;
    int retry_attempt_ = 0;
    bool is_ready_ = false;
};

} // namespace ads::formats
