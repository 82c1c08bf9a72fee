#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/core/logging/logging.h"
#include "library/core/tasks/handlers.h"

namespace device_services::push_tokens {

class IPushTokenProvider {
public:
    virtual ~IPushTokenProvider() = default;
    // Empty when the device will never have a token. Throws when asking again may help.
    virtual engine::Task<std::string> GetPushTokenAsync() = 0;
};

// The address under which messages reach this device. Whoever has it can send them, so no log shows it.
class IPushTokens final : public std::enable_shared_from_this<IPushTokens> {
public:
    IPushTokens(std::unique_ptr<IPushTokenProvider> provider, std::shared_ptr<core::logging::ILogging> logger)
        : provider_(std::move(provider)), logger_(std::move(logger)) {}

    // Empty until a token is obtained.
    std::string PushToken() const { return token_.value_or(""); }
    // Asks, with growing pauses, until the provider answers.
    engine::Task<std::string> GetPushTokenAsync();
    // At the end of each such call, also with an empty token.
    engine::Event<const std::string&> PushTokenObtained;

private:
    engine::Task<> AskProvider();

    const std::unique_ptr<IPushTokenProvider> provider_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    std::optional<std::string> token_;
    core::tasks::DelayIterator delays_;
};

} // namespace device_services::push_tokens
