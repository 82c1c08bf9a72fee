#include "game/app/startup/social_entries.h"

#include "game/ads/api/tracking.h"
#include "game/app/api/startup.h"

namespace app::startup {
namespace {

engine::Task<> InitializeIdfa(ads::tracking::IAppTrackingTransparency& tracking, ads::tracking::AdSettings& settings) {
    // The listener has a share in it, for this task ends inside its call.
    const auto answered = std::make_shared<engine::Completion<>>();
    const auto listening = tracking.StatusRequestCompleted.Subscribe([answered] { answered->TrySet(); });
    tracking.RunStatusRequest();
    co_await answered->Task();

    using enum ads::tracking::AppTrackingStatus;
    const auto status = tracking.GetAppTrackingStatus();
    settings.SetAdvertiserTrackingEnabled(status != DENIED && status != RESTRICTED);
}

} // namespace

void AddSocialEntries(engine::Container& services) { AddEntry(services, Entry::InitializeIdfa, InitializeIdfa); }

} // namespace app::startup
