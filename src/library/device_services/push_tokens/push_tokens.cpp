/*
 * Asks the provider until it answers, then logs the token masked and tells the listeners.
 */
#include "library/device_services/push_tokens/push_tokens.h"

#include "library/server/http/messages/secrets.h"

namespace device_services::push_tokens {

using core::logging::IsInfo;

engine::Task<std::string> IPushTokens::GetPushTokenAsync() {
    // Keeps the module alive through the waits below.
    const auto kept = shared_from_this();
    // A token that is already held is not requested again.
    if (PushToken().empty()) co_await AskProvider();
    while (!token_) {
        co_await engine::RealSeconds(float(delays_.Current()));
        delays_.MoveNext();
        co_await AskProvider();
    }
    // A copy, because a listener may start another request that changes token_.
    const std::string token = *token_;
    IsInfo(logger_.get(), this).Log("Your push token is " + server::http::MaskedValue(token));
    PushTokenObtained.RaiseToEach(token);
    co_return token;
}

engine::Task<> IPushTokens::AskProvider() {
    try {
        // If this throws, token_ stays as it was and the caller's loop decides.
        token_ = co_await provider_->GetPushTokenAsync();
    } catch (const std::exception& error) {
        // The description holds the exceptions inside it as well.
        IsInfo(logger_.get(), this)
            .LogFormat("{0} exception: {1}", core::runtime::SimpleNameOf(typeid(error)), std::current_exception());
    }
}

} // namespace device_services::push_tokens
