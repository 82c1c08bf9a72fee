// How the store library becomes a module of the program. It waits for the backend client and the remote configs; the
// game gives its builder the products, the platform's store and the preferences.
#pragma once

#include "library/core/modules/builder.h"
#include "library/core/modules/module_controller.h"
#include "library/store_library/store_service.h"

namespace store_library {

class StoreServicesBuilder final : public core::modules::ModuleBuilder<StoreServicesBuilder, IStoreService, Config> {
public:
    using Self = StoreServicesBuilder;

    // --- needed ---

    Self& WithProductProvider(std::shared_ptr<IProductProvider> provider) {
        return Set(parameters_.product_provider, std::move(provider));
    }
    Self& SetServerManager(std::shared_ptr<server::IRlvManager> client) {
        return Set(parameters_.server_manager, std::move(client));
    }
    Self& SetPurchasing(engine::outside::IPurchasing& purchasing) { return Set(parameters_.purchasing, &purchasing); }
    Self& SetPreferences(engine::files::Preferences& preferences) { return Set(parameters_.preferences, &preferences); }

    // --- optional ---

    Self& WithStoreTimeout(std::int32_t seconds) { return Set(config_.store_timeout, seconds); }
    // Null is the default, which asks the backend.
    Self& WithCustomOrDefaultServerInfoExtractor(std::shared_ptr<IServerInfoExtractor> extractor) {
        return Set(parameters_.server_info_extractor, std::move(extractor));
    }
    Self& SetServerConsumeRequestLauncher(ConsumeRequestExecutor executor) {
        return Set(parameters_.consume_request_launcher, std::move(executor));
    }
    Self& WithAmazonSandboxJsonProvider(std::shared_ptr<IAmazonSandboxJsonProvider> provider) {
        return Set(parameters_.amazon_sandbox_json_provider, std::move(provider));
    }
    Self& WithAmazonSubscriptionRelations(std::shared_ptr<IAmazonSubscriptionRelationsProvider> provider) {
        return Set(parameters_.amazon_subscription_relations_provider, std::move(provider));
    }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, module_version}; }
    bool Validation() const override;
    std::shared_ptr<IStoreService> CreateModule(const core::modules::BuilderInfo& parts) override;

    ModuleParameters parameters_;
};

class StoreServicesController final
    : public core::modules::ModuleControllerExtension<IStoreService, StoreServicesBuilder> {
public:
    explicit StoreServicesController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, module_tag) {}
    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;

private:
    void OnInitModule(StoreServicesBuilder& builder) override;
};

} // namespace store_library
