// What other modules publish, and the collector wants to know: where the player came from, and the push token.
#pragma once

#include "library/core/modules/dynamic_parameters.h"

namespace ulvo {

class IUMD;
class PushTokenUpdater;
class UMDInternalOptions;

// Passes on what is added to the shared parameters and, unlike its namesake in `core::modules`, what is changed there.
class ObserverDataListener {
public:
    explicit ObserverDataListener(core::modules::DynamicParametersObserver& observer);
    ObserverDataListener(const ObserverDataListener&) = delete;

    // Passes on what is there already.
    void TryGetData(const std::string& key);
    // The last value that it passed on.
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

    // Begins with what was published before.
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
