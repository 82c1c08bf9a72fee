#pragma once

#include "library/core/modules/dynamic_parameters.h"

namespace core::modules {

// For a module that waits for a parameter of another. It is told when a key is added, but not when the value changes or
// is removed.
class ObserverDataListener {
public:
    explicit ObserverDataListener(DynamicParametersObserver& shared)
        : shared_(shared),
          additions_(
              shared.AddListener([this](TypeAction action, const ParameterKey& key, const Value&, const Value& value) {
                  if (action == TypeAction::Add) Arrive(key, value);
              })) {}
    ObserverDataListener(const ObserverDataListener&) = delete;

    engine::Event<const ParameterKey&, const Value&> DataArrived;
    // The last value that arrived.
    const Value& Data() const { return data_; }
    // Raises `DataArrived` at once if the parameter exists already.
    void TryGetData(const ParameterKey& key) {
        if (shared_.IsExistParameter(key)) Arrive(key, shared_.GetParameterObject(key));
    }

private:
    void Arrive(const ParameterKey& key, const Value& value) {
        data_ = value;
        DataArrived.RaiseToEach(key, value);
    }

    DynamicParametersObserver& shared_;
    Value data_;
    const engine::Subscription additions_;
};

} // namespace core::modules
