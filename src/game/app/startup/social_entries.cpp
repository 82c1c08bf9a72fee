#include "game/app/startup/social_entries.h"

#include "game/ads/api/tracking.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/social/api/facebook.h"

namespace app::startup {
namespace {

class InitializeFacebookCommand final : public InitializeCommand,
                                        public std::enable_shared_from_this<InitializeFacebookCommand> {
public:
    InitializeFacebookCommand(social::facebook::IFacebookWrapperManager& network,
                              server_configs::IServerConfigsManager& configs)
        : network_(network), configs_(configs) {}
    void Execute() override { Run().Detach(); }

private:
    engine::Task<> Run() {
        const auto kept = shared_from_this();
        try {
            co_await network_.Init(configs_.GetConfigData("facebook_wrapper_config", server_configs::TypeConfig::Base));
        } catch (...) {
            game_foundation::logger::ProjectLogger::LogException(std::current_exception());
            co_return OnFailed();
        }
        // The start does not wait for the login, nor does it fail with it.
        OnCompleted();
        if (network_.IsLoggedIn()) co_await network_.Login();
    }

    social::facebook::IFacebookWrapperManager& network_;
    server_configs::IServerConfigsManager& configs_;
};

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

void AddSocialEntries(engine::Container& services) {
    AddEntry<InitializeFacebookCommand>(services, Entry::InitializeFacebook);
    AddEntry(services, Entry::InitializeIdfa, InitializeIdfa);
}

} // namespace app::startup
