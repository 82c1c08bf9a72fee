/*
 * The sources of a push token, apart from the Amazon one. The Firebase provider first waits for
 * the Firebase module to arrive and start, then asks for permission, then for the token. How a
 * provider ends matters to the module: a text, even an empty one, is a final answer, while an
 * exception leads to another try.
 */
#include "library/device_services/push_tokens/providers.h"

#include "engine/device/device.h"
#include "library/core/device_info/device_info.h"
#include "library/core/tasks/waiting.h"

namespace device_services::push_tokens {

using core::logging::IsWarn;
using core::modules::ParameterKey;
using engine::Task;
using firebase::IFirebaseWrapper;

FirebaseMessagingPushTokenProvider::FirebaseMessagingPushTokenProvider(
    engine::outside::IFirebaseMessaging& messaging, std::shared_ptr<core::modules::ObserverDataListener> shared,
    Logger logger)
    : messaging_(messaging), shared_(std::move(shared)), logger_(std::move(logger)) {
    // The subscription has to stand before TryGetData below, or a module delivered at once would
    // be missed.
    arrivals_ = shared_->DataArrived.Subscribe([this](const ParameterKey& key, const engine::Value& value) {
        const auto module = value.Object<IFirebaseWrapper>();
        if (module && key == ParameterKey(typeid(IFirebaseWrapper))) firebase_.TrySet(module);
    });
    shared_->TryGetData(typeid(IFirebaseWrapper));
}

// Has no time limit of its own: it waits until a module arrives. A failed start becomes false.
Task<bool> FirebaseMessagingPushTokenProvider::WaitFirebaseInit() {
    const auto firebase = co_await firebase_.Task();
    co_return core::tasks::IsSuccess((co_await core::tasks::WaitTask(firebase->Init())).Status);
}

Task<std::string> FirebaseMessagingPushTokenProvider::GetPushTokenAsync() {
    // Stored before it is awaited, so callers who come during the start wait for the same task.
    if (!firebase_init_) firebase_init_ = WaitFirebaseInit();
    if (!co_await *firebase_init_) {
        IsWarn(logger_.get(), this).Log("Firebase was not init successfully. Return empty string as token");
        co_return "";
    }
    if (!has_asked_permission_) {
        messaging_.SetTokenRegistrationOnInitEnabled(false);
        co_await messaging_.RequestPermissionAsync();
        // Set only after the wait, so if asking throws, the next call asks again.
        has_asked_permission_ = true;
    }
    co_return co_await messaging_.GetTokenAsync();
}

Task<std::string> FakeFirebaseMessagingPushTokenProvider::GetPushTokenAsync() {
    // Lets the module's retries be tried out.
    if (!succeeds_) throw engine::ArgumentError("Exception thrown from FakeFirebaseMessagingPushTokenProvider");
    co_return "#FAKE_FCM_TOKEN";
}

Task<std::string> EditorPushTokenProvider::GetPushTokenAsync() {
    return "#EDITOR_STUB_TOKEN_" + core::device_info::PublicDeviceId(engine::device::UniqueId());
}

Task<std::string> UnknownPlatformTokenProvider::GetPushTokenAsync() {
    IsWarn(logger_.get(), this).Log("Platform is not supported. Consider push token as empty string.");
    // Empty and not an exception, so the module stops asking.
    return "";
}

} // namespace device_services::push_tokens
