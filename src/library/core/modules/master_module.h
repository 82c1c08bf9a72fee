// The registry of library modules: makes their controllers, orders them by what they need of each other and begins one
// after another.
//
//     registry.SetConfig(config);
//     co_await tasks::WaitTask(*registry.Initialize());
//     MasterModule& modules = *registry.GetModule();
//     modules.GetModuleController<AdsController>()->AddPostBuildCallback([](AdsBuilder& builder) { ... });
//     co_await tasks::WaitTask(*modules.InitializeModules());
//     modules.GetModule<IAds>()->Show();
#pragma once

#include "library/core/modules/catalogue.h"
#include "library/core/runtime/platform.h"
#include "library/core/tasks/operations.h"

namespace core::modules {

// What the game tells all modules, each value under the key of its name. What is left empty is not shared.
struct CommonParameters {
    std::string server_url;
    // While one of these is empty, the modules that need it do not begin.
    std::string project_uid, application_version;
    std::int32_t session_number = 0;
    // When left empty, they are those of this device and its store.
    std::string application_platform, server_platform;
    // The same for ever for one folder of data: files scrambled in another way are read as nonsense.
    bool data_crypt = false;
    std::optional<logging::FilterState> logger_filter_state;
    // Without one there is a proxy, which somebody may lead to a logger later.
    std::shared_ptr<logging::ILogging> logger;
};

struct MasterModuleConfig : BaseConfig {
    CommonParameters common_parameters;
};

class MasterModule : public std::enable_shared_from_this<MasterModule> {
public:
    // `modules_by_init_order` holds a part of every tag that is expected: it is checked, and changes nothing else.
    MasterModule(const MasterModuleConfig& config, engine::assets::Assets& resources, const ModuleCatalogue& catalogue,
                 const std::vector<std::string>& modules_by_init_order = {});

    DynamicParametersObserver& GetObserver() { return observer_; }
    // Null until the module is initialised.
    template <class TModule>
    std::shared_ptr<TModule> GetModule() const {
        return observer_.GetParameter<TModule>();
    }
    // Made when it is first asked for. Null, with an error in the log, for a module that is not in the catalogue.
    template <class Controller>
    std::shared_ptr<Controller> GetModuleController() {
        Registered* const module = Find(typeid(typename Controller::Module));
        if (module) return std::dynamic_pointer_cast<Controller>(GetOrCreateInstanceModule(*module));
        LogUnregistered({&typeid(Controller)});
        return nullptr;
    }

    // One after another, together with those whose offers they need. The first that fails ends it with its reason;
    // those after it do not begin.
    std::shared_ptr<tasks::ITaskSourceState> InitializeModules();
    // No module begins when one of the list is not in the catalogue.
    std::shared_ptr<tasks::ITaskSourceState> InitializeModules(const ModuleCatalogue& modules);
    template <class Controller>
    std::shared_ptr<tasks::ITaskSourceState> InitializeModule() {
        return InitializeModules({ModuleTypeInfo::Of<Controller>()});
    }
    // Raised after each module that was initialised.
    engine::Event<IModuleController&> OnInitModule;

private:
    using Controllers = std::vector<std::shared_ptr<IModuleController>>;
    struct Registered {
        ModuleTypeInfo info;
        std::shared_ptr<IModuleController> controller;
    };

    void ApplyCommonParameters(const CommonParameters& parameters);
    // Null when the module is not in the catalogue.
    Registered* Find(const std::type_info& module);
    std::string LogUnregistered(const std::vector<const std::type_info*>& controllers) const;
    const std::shared_ptr<IModuleController>& GetOrCreateInstanceModule(Registered& module);
    void OnInitializeModule(IModuleController& controller);

    std::shared_ptr<tasks::ITaskSourceState> InitializeInOrder(const std::vector<Registered*>& modules);
    // Modules that are left in `waiting` can never begin.
    Controllers CalculateOrderedInitModulesByDependencies(Controllers& waiting, std::set<ParameterKey> available);
    // Further modules that must begin, because they offer what the waiting ones need. Empty when that would not help.
    Controllers FindProviders(const Controllers& waiting, const std::set<ParameterKey>& available);
    std::shared_ptr<tasks::ITaskSourceState> Begin(IModuleController& controller);
    void LogError(const std::string& text) const { logging::IsError(logger_.get(), this).Log(text); }

    DynamicParametersObserver observer_;
    std::shared_ptr<logging::ILogging> logger_;
    std::vector<Registered> modules_;
    int initialized_modules_ = 0;
};

class MasterModuleController final : public ModuleController<MasterModule> {
public:
    MasterModuleController(engine::assets::Assets& resources, ModuleCatalogue catalogue);

    std::string Id() const override { return "MasterModule"; }
    // Called before the initialisation, which fails without a config.
    void SetConfig(MasterModuleConfig config) { config_ = std::move(config); }

private:
    engine::Task<std::shared_ptr<MasterModule>> StartProcessCreateModule() override;

    engine::assets::Assets& resources_;
    ModuleCatalogue catalogue_;
    std::optional<MasterModuleConfig> config_;
};

} // namespace core::modules
