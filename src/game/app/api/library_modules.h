// The library modules as the game sets them up and finds them. A room that has wishes for one says so in its door:
//
//     static void BuildStore(StoreServicesBuilder& builder, IProjectConfig& config) { ... }
//     app::library_modules::ConfigureModule<StoreServicesController>(services, BuildStore);
#pragma once

#include "game/app/api/with_services.h"
#include "library/core/modules/master_module.h"

namespace server::http {
class INetworkObserver;
}

namespace app::library_modules {

// The registry, a service. Its modules are there from the fourth entry of the start on.
using IMasterModuleController = core::modules::MasterModuleController;

// Null before the modules have begun, and for one that failed to.
template <class Module>
std::shared_ptr<Module> FindModule(const IMasterModuleController& registry) {
    const auto modules = registry.GetModule();
    return modules ? modules->GetModule<Module>() : nullptr;
}

// That of the backend client; null when there is no client.
server::http::INetworkObserver* NetworkObserver(const IMasterModuleController& registry);

// Has its turn when the project config can be read, and before any other module begins.
struct ModuleSetUp {
    std::function<void(core::modules::MasterModule&)> apply;
};

template <class Controller, class... Asked>
void ConfigureModule(engine::Container& services, void (*configure)(typename Controller::Builder&, Asked...)) {
    const auto apply = [&, configure](core::modules::MasterModule& modules) {
        if (const auto controller = modules.GetModuleController<Controller>())
            controller->AddPostBuildCallback([&, configure](typename Controller::Builder& builder) {
                configure(builder, ServiceFor<Asked>(services)...);
            });
    };
    services.AddShared(std::make_shared<ModuleSetUp>(ModuleSetUp{apply}));
}

inline core::logging::FilterState FullLogIf(bool is_wanted) {
    return is_wanted ? core::logging::FilterState::Full : core::logging::FilterState::Critical;
}
// False for the complaints of devices without a store, which are worth no report.
bool PassesCustomLogFilter(std::string_view message);

// Who this player and this device are to others. None while the module that knows is not there.
class IIdsManager {
public:
    virtual ~IIdsManager() = default;

    virtual std::optional<std::string> SharingDeviceId() const = 0;
    virtual std::optional<std::string> StaticDeviceId() const = 0;
    virtual std::optional<std::string> AppsFlyerId() const = 0;
    virtual std::optional<std::string> ProfileUid() const = 0;
    virtual std::optional<std::string> UserId() const = 0;
    // Empty until the player is signed in.
    virtual std::string ServerSid() const = 0;
};

} // namespace app::library_modules
