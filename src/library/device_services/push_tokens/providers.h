// Where a push token comes from. This game uses Firebase or the fake; the others are for other stores and platforms.
#pragma once

#include "engine/outside/amazon_messaging.h"
#include "library/analytics_clients/firebase/firebase_wrapper.h"
#include "library/core/modules/observer_data_listener.h"
#include "library/device_services/push_tokens/push_tokens.h"

namespace device_services::push_tokens {

using Logger = std::shared_ptr<core::logging::ILogging>;

// Waits for the Firebase module, however late that is published, and for the end of its start.
class FirebaseMessagingPushTokenProvider final : public IPushTokenProvider {
public:
    FirebaseMessagingPushTokenProvider(engine::outside::IFirebaseMessaging& messaging,
                                       std::shared_ptr<core::modules::ObserverDataListener> shared, Logger logger);
    engine::Task<std::string> GetPushTokenAsync() override;

private:
    engine::Task<bool> WaitFirebaseInit();

    engine::outside::IFirebaseMessaging& messaging_;
    const std::shared_ptr<core::modules::ObserverDataListener> shared_;
    const Logger logger_;
    engine::Completion<std::shared_ptr<firebase::IFirebaseWrapper>> firebase_;
    engine::Subscription arrivals_;
    // The first outcome of Firebase's start holds for the whole run.
    std::optional<engine::Task<bool>> firebase_init_;
    bool has_asked_permission_ = false;
};

class FakeFirebaseMessagingPushTokenProvider final : public IPushTokenProvider {
public:
    explicit FakeFirebaseMessagingPushTokenProvider(bool succeeds) : succeeds_(succeeds) {}
    engine::Task<std::string> GetPushTokenAsync() override;

private:
    const bool succeeds_;
};

class AmazonMessagingPushTokenProvider final : public IPushTokenProvider {
public:
    AmazonMessagingPushTokenProvider(std::unique_ptr<engine::outside::IAmazonMessaging> plugin, bool is_debug_mode,
                                     Logger logger);
    // Callers that ask at the same time share one request.
    engine::Task<std::string> GetPushTokenAsync() override;

private:
    // Where the plug-in's thread leaves its answer.
    class Mailbox;
    engine::Task<std::string> Request();

    const std::shared_ptr<Mailbox> mailbox_;
    const std::unique_ptr<engine::outside::IAmazonMessaging> plugin_;
    std::optional<engine::Task<std::string>> request_;
};

class EditorPushTokenProvider final : public IPushTokenProvider {
public:
    engine::Task<std::string> GetPushTokenAsync() override;
};

class UnknownPlatformTokenProvider final : public IPushTokenProvider {
public:
    explicit UnknownPlatformTokenProvider(Logger logger) : logger_(std::move(logger)) {}
    engine::Task<std::string> GetPushTokenAsync() override;

private:
    const Logger logger_;
};

} // namespace device_services::push_tokens
