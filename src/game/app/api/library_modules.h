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

// The registry of the library modules, a service. The modules are there from the fourth entry of the start on.
using IMasterModuleController = core::modules::MasterModuleController;

// Null before the modules have begun, and for one that failed to.
template <class Module>
std::shared_ptr<Module> FindModule(const IMasterModuleController& registry) {
    const auto modules = registry.GetModule();
    return modules ? modules->GetModule<Module>() : nullptr;
}

// The backend client's watch on the connection; null when there is no client.
server::http::INetworkObserver* NetworkObserver(const IMasterModuleController& registry);

// The game's wishes for one module. They are applied as soon as the project config can be read, before that module is
// built.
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

// The ids by which the backend and other companies know this player and this device. None while the module that has
// the id is missing.
class IIdsManager {
public:
    virtual ~IIdsManager() = default;

    virtual std::optional<std::string> SharingDeviceId() const = 0;
    // Signs the player in by itself: only the game's own requests may carry it.
    virtual std::optional<std::string> StaticDeviceId() const = 0;
    // What everybody else is told in its place.
    virtual std::optional<std::string> PublicDeviceId() const = 0;
    virtual std::optional<std::string> AppsFlyerId() const = 0;
    virtual std::optional<std::string> ProfileUid() const = 0;
    virtual std::optional<std::string> UserId() const = 0;
    // Empty until the player is signed in.
    virtual std::string ServerSid() const = 0;
};

} // namespace app::library_modules
