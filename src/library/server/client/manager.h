// The backend client, as every library sees it that talks to the game's server:
//
//     const auto protocol = client.CreateBuilderProtocolWithModelResponse<Gift>()
//                               .SetTypeRequest("get_gift").SetAuthorizeRequire().AddParameter("day", 3).Build();
//     client.RequestManager().CreateRequestBuilder(protocol)
//         .RepeatWhileWebError(http::unlimited)
//         .OnRequestComplete<Gift>([this](std::optional<Gift> gift) { ... })
//         .Run();
//
// It signs the player in by itself, and a request that needs the session waits for that.
#pragma once

#include "library/server/client/identity/request_parameters.h"
#include "library/server/client/identity/user_info.h"
#include "library/server/client/request_manager.h"
#include "library/server/client/sign_in/authorize_service.h"
#include "library/server/requests/protocol_builder.h"

namespace server {

class IEventManager;     // events/event_manager.h
class LocaleServiceImpl; // services/locale.h
class MigrationService;  // services/migration.h
class RemoveUserControl; // services/removal.h
class RlvDataProvider;   // questions/data_provider.h
class TimeService;       // time/time_service.h
struct MiscServices;     // services/outside_rewards.h

class IRlvManager {
public:
    virtual ~IRlvManager() = default;

    virtual RequestParameters& Parameters() = 0;
    virtual RlvRequestManager& RequestManager() = 0;
    virtual RlvDataProvider& DataProvider() = 0;
    virtual RlvUserInfo& UserInfo() = 0;
    virtual server::AuthorizeService& AuthorizeService() = 0;
    virtual TimeService& TimeServices() = 0;
    virtual http::INetworkObserver& NetworkObserver() = 0;
    virtual IEventManager& EventManager() = 0;
    virtual RemoveUserControl& RemoveUser() = 0;
    virtual LocaleServiceImpl& LocaleService() = 0;
    // The same service for the same uid; null for an empty uid.
    virtual MigrationService* GetMigrationService(const std::string& uid) = 0;
    virtual server::MiscServices& MiscServices() = 0;

    // --- protocols, by what their answer is read as ---
    using AfterBuild = requests::RlvProtocolBuilder::AfterBuild;
    template <class T>
    requests::RlvProtocolBuilder CreateBuilderProtocolWithModelResponse(AfterBuild after = AfterBuild::Reset) {
        return {Parameters(), &requests::RlvProtocols::CreateProtocolWithModelResponse<T>, after};
    }
    requests::RlvProtocolBuilder CreateBuilderProtocolWithDictionaryResponse(AfterBuild after = AfterBuild::Reset) {
        return {Parameters(), &requests::RlvProtocols::CreateProtocolWithDictResponse, after};
    }
    // The list stands under a nested key, which must be set.
    requests::RlvProtocolBuilder CreateBuilderProtocolWithArrayResponse(AfterBuild after = AfterBuild::Reset) {
        return {Parameters(), &requests::RlvProtocols::CreateProtocolWithArrayResponse, after};
    }
};

} // namespace server
