// Passes data that other modules publish on to the collector: the conversion data of the attribution, and the push
// token.
#pragma once

#include "library/core/modules/dynamic_parameters.h"

namespace ulvo {

class IUMD;
class PushTokenUpdater;
class UMDInternalOptions;

// Reports every shared parameter that is added or changed. (Its namesake in `core::modules` reports only additions.)
class ObserverDataListener {
public:
    explicit ObserverDataListener(core::modules::DynamicParametersObserver& observer);
    ObserverDataListener(const ObserverDataListener&) = delete;

    // Reports the parameter at once if it exists.
    void TryGetData(const std::string& key);
    // The value that was reported last.
    const engine::Value& Data() const { return data_; }
    engine::Event<const std::string&, const engine::Value&> DataArrived;

private:
    void PassOn(const std::string& key, const engine::Value& value);

    core::modules::DynamicParametersObserver& observer_;
    engine::Value data_;
    engine::Subscription changes_;
};

class ExternalEventsProvider {
public:
    ExternalEventsProvider(IUMD& client, UMDInternalOptions& internal_options, PushTokenUpdater& push_tokens)
        : client_(client), internal_options_(internal_options), push_tokens_(push_tokens) {}

    // Begins with the values that have been published already.
    void Listen(ObserverDataListener& listener);

private:
    void TakeConversionData(const engine::Value& data);
    void TakePushToken(const engine::Value& token);

    IUMD& client_;
    UMDInternalOptions& internal_options_;
    PushTokenUpdater& push_tokens_;
    engine::Subscriptions feeds_;
};

} // namespace ulvo
