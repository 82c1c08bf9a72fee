// A library module from the outside: its id, what it needs of others and offers them, and how it begins.
//
//     class DeviceInfoController final : public ModuleControllerExtension<IDeviceInfo, DeviceInfoBuilder> {
//     public:
//         explicit DeviceInfoController(DynamicParametersObserver& observer)
//             : ModuleControllerExtension(observer, "DeviceInfo") {}
//         std::vector<ParameterKey> GetAvailableParameters() const override { return {keys::static_device_id}; }
//
//     private:
//         void OnPostInitModule(IDeviceInfo& module) override {
//             Observer().SetParameter(keys::static_device_id, module.GetDeviceId());
//         }
//     };
//
// With `AddModule` in the door of its room it is part of the program.
#pragma once

#include "library/core/modules/builder.h"
#include "library/core/modules/shared_keys.h"
#include "library/core/tasks/data_source.h"

namespace core::modules {

// The module begins after every `Critical` key is there.
NAMED_ENUM(TypeParameter, std::int32_t, Critical, Optional)

struct ParameterInfo {
    template <std::convertible_to<ParameterKey> Key>
    ParameterInfo(const Key& key, TypeParameter type = TypeParameter::Critical) : key(key), type(type) {}

    ParameterKey key;
    TypeParameter type;
};

// Controllers are always held by `shared_ptr`.
class IModuleController : public std::enable_shared_from_this<IModuleController> {
public:
    virtual ~IModuleController() = default;

    virtual std::string Id() const = 0;
    virtual std::vector<ParameterInfo> GetDependenciesParameters() const { return {}; }
    // The keys that the module offers. The module itself, under its type, is added to them.
    virtual std::vector<ParameterKey> GetAvailableParameters() const { return {}; }

    // Builds the module, once. A failure is logged, ends the task and is final. The data of the task is the controller.
    std::shared_ptr<tasks::IDataSourceReadonly<>> Initialize();
    std::shared_ptr<tasks::IDataSourceReadonly<>> GetInitTask();
    bool IsInitCompletedOrInProcess();

    virtual const std::type_info& GetModuleType() const = 0;
    // Null before it is built.
    const Value& GetModuleObject() const { return module_; }

protected:
    virtual engine::Task<Value> CreateModuleObject() = 0;
    virtual void PostInitModule() {}

private:
    class InitTask;
    engine::Task<> CreateModule(std::shared_ptr<IModuleController> kept);

    std::shared_ptr<InitTask> init_task_;
    // Whether the module was still missing when `Initialize` returned.
    bool is_created_late_ = false;
    Value module_;
};

template <class TModule>
class ModuleController : public IModuleController {
public:
    using Module = TModule;

    const std::type_info& GetModuleType() const final { return typeid(TModule); }
    // Null before it is built.
    std::shared_ptr<TModule> GetModule() const { return GetModuleObject().template Object<TModule>(); }

protected:
    virtual engine::Task<std::shared_ptr<TModule>> StartProcessCreateModule() = 0;

private:
    engine::Task<Value> CreateModuleObject() final { co_return co_await StartProcessCreateModule(); }
};

// A module made by a builder.
template <class TModule, class TBuilder>
class ModuleControllerExtension : public ModuleController<TModule> {
public:
    using Builder = TBuilder;
    using PostBuildCallback = std::function<void(TBuilder&)>;

    ModuleControllerExtension(DynamicParametersObserver& observer, std::string module_tag)
        : observer_(observer), module_tag_(std::move(module_tag)) {}

    std::string Id() const final { return module_tag_; }
    // Sets up the builder from outside, after the controller and before the module is built.
    void AddPostBuildCallback(PostBuildCallback callback) { callbacks_.push_back(std::move(callback)); }

protected:
    DynamicParametersObserver& Observer() const { return observer_; }

    virtual std::string GetConfigName() const { return module_tag_ + "Config"; }
    // Gives the builder what the module needs of the shared parameters.
    virtual void OnInitModule(TBuilder& builder) {}
    // A module that has to wait for something does it here, before or after it is built.
    virtual engine::Task<std::shared_ptr<TModule>> BuildModule(TBuilder& builder) { return builder.Build(); }
    // Publishes what the module offers.
    virtual void OnPostInitModule(TModule& module) {}

private:
    engine::Task<std::shared_ptr<TModule>> StartProcessCreateModule() final {
        TBuilder builder;
        LoadConfig(builder);
        builder.SetDataCrypt(observer_.GetParameter(keys::data_crypt, true))
            .SetLogger(observer_.GetParameter(keys::logger))
            .SetLoggerFilter(observer_.GetLoggerFilterState(module_tag_));
        OnInitModule(builder);
        for (const PostBuildCallback& callback : std::exchange(callbacks_, {}))
            tasks::InvokeSafe(module_tag_, callback, builder);
        co_return co_await BuildModule(builder);
    }
    void LoadConfig(TBuilder& builder) const {
        const auto resources = observer_.GetParameter<engine::assets::Assets>();
        if (!resources) return;
        using Config = typename TBuilder::Config;
        const auto config = ModuleConfigFactory::GetConfig<Config>(*resources, module_tag_, GetConfigName());
        if (config) builder.SetConfig(config->Model());
    }
    void PostInitModule() final { OnPostInitModule(*this->GetModule()); }

    DynamicParametersObserver& observer_;
    const std::string module_tag_;
    std::vector<PostBuildCallback> callbacks_;
};

} // namespace core::modules
