// The backend client at work: all its services, in the order in which they rest on each other.
#pragma once

#include "library/server/client/email/email_service.h"
#include "library/server/client/events/limit_offline.h"
#include "library/server/client/manager.h"
#include "library/server/client/module/builder.h"
#include "library/server/client/module/tracing.h"
#include "library/server/client/questions/data_provider.h"
#include "library/server/client/services/crash_reports.h"
#include "library/server/client/services/locale.h"
#include "library/server/client/services/migration.h"
#include "library/server/client/services/outside_rewards.h"
#include "library/server/client/services/removal.h"
#include "library/server/client/sign_in/authorization_manager.h"
#include "library/server/client/storage.h"
#include "library/server/client/time/time_service.h"

namespace server {

// Owns the services of the client and hands them out by reference, so nothing obtained from it may
// be used after it is gone. The order of the members is part of the design: each is built from
// those above it, and destruction runs the other way. Moving a member therefore changes what its
// constructor may rely on.
class RlvManager final : public IRlvManager {
public:
    // Takes over the parameters, whose logger must not be null because it is dereferenced here.
    // `Init` has to follow once construction is complete.
    explicit RlvManager(ModuleParameters module);
    // Signs in and begins to talk to the backend.
    void Init();

    RequestParameters& Parameters() override { return parameters_; }
    RlvRequestManager& RequestManager() override { return requests_; }
    RlvDataProvider& DataProvider() override { return data_provider_; }
    RlvUserInfo& UserInfo() override { return user_info_; }
    // The type is written with its namespace because the method of the same name hides it inside
    // the class.
    server::AuthorizeService& AuthorizeService() override { return authorize_service_; }
    TimeService& TimeServices() override { return time_; }
    http::INetworkObserver& NetworkObserver() override { return web_->NetworkObserver(); }
    // Returns the concrete manager, where the interface promises only `IEventManager`, so code
    // that holds an `RlvManager` needs no cast.
    server::EventManager& EventManager() override { return events_; }
    RemoveUserControl& RemoveUser() override { return removal_; }
    LocaleServiceImpl& LocaleService() override { return locale_; }
    MigrationService* GetMigrationService(const std::string& uid) override;
    server::MiscServices& MiscServices() override { return misc_; }

    // Null unless a game has created the limit, which lives as long as the client.
    LimitOfflineGameService* LimitOffline() { return limit_offline_.get(); }
    LimitOfflineGameService& CreateLimitOffline();
    // Null unless a game sends its crash reports this way.
    server::ReportsManager* ReportsManager() { return reports_ ? &*reports_ : nullptr; }
    server::ReportsManager& CreateReportsManager();

private:
    std::shared_ptr<http::IWebClient> CreateWebClient();

    // Stays first, since the initialisers below read its config and logger. Its credentials are
    // moved on into `parameters_` and are not to be read from here afterwards.
    ModuleParameters module_;
    core::logging::ILogging& logger_;
    DataStorageManager storage_;
    RlvUserInfo user_info_;
    RequestParameters parameters_;
    DeviceProvider device_;
    AuthorizationManager authorization_;
    // Stands before `web_`, whose callback may point to it.
    AnalyticSystem tracing_;
    const std::shared_ptr<http::IWebClient> web_;
    RlvRequestManager requests_;

    EmailAuthorizeService email_;
    server::AuthorizeService authorize_service_;
    TimeService time_;
    server::EventManager events_;
    RlvDataProvider data_provider_;
    server::MiscServices misc_;
    LocaleServiceImpl locale_;
    RemoveUserControl removal_;
    // Grows by one service for each different uid and is not pruned. The container must keep its
    // elements in place, as callers hold pointers to them.
    std::map<std::string, MigrationService> migrations_;
    std::unique_ptr<LimitOfflineGameService> limit_offline_;
    std::optional<server::ReportsManager> reports_;
    // Stays last, so that it is destroyed first, while `user_info_` and `tracing_`, to which its
    // handlers point, still exist.
    engine::Subscriptions subscriptions_;
};

} // namespace server
