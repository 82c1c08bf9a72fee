/*
 * Declares the builder and the controller that bring the Firebase start into the module system.
 * The builder takes the SDK objects, or none when the config asks for the fake, and returns the
 * module as an `IFirebaseWrapper`, which hides the initializer from its users.
 */
#pragma once

#include "engine/outside/crashlytics.h"
#include "library/analytics_clients/firebase/config.h"
#include "library/analytics_clients/firebase/firebase_wrapper.h"
#include "library/core/modules/module_controller.h"

namespace firebase {

class FirebaseWrapperBuilder final
    : public core::modules::ModuleBuilder<FirebaseWrapperBuilder, IFirebaseWrapper, Config> {
public:
    static constexpr const char* module_tag = "FirebaseWrapper";
    // Required, unless the config asks for the fake.
    FirebaseWrapperBuilder& SetSdk(engine::outside::IFirebase& sdk, engine::outside::ICrashlytics& crashlytics);

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "2.5.1"}; }
    bool Validation() const override;
    std::shared_ptr<IFirebaseWrapper> CreateModule(const core::modules::BuilderInfo& parts) override;

    // Not owned. Both stay null unless `SetSdk` is called, which is allowed only with the fake.
    engine::outside::IFirebase* sdk_ = nullptr;
    engine::outside::ICrashlytics* crashlytics_ = nullptr;
};

// Relies on the base class alone: it overrides nothing and declares no parameters of its own.
class FirebaseWrapperController final
    : public core::modules::ModuleControllerExtension<IFirebaseWrapper, FirebaseWrapperBuilder> {
public:
    explicit FirebaseWrapperController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Builder::module_tag) {}
};

} // namespace firebase
