// What a view model shows but does not make.
#pragma once

#include "library/ui_framework/values/dynamic_value_model.h"

namespace window_layer {

// Keeps a shared object alive. Any other must outlive it, as a service or a member of the model around it does.
template <class T>
class Held {
public:
    Held(T& borrowed) : target_(std::shared_ptr<void>(), &borrowed) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Held(std::shared_ptr<U> kept) : target_(std::move(kept)) {}

    T* operator->() const { return target_.get(); }
    T& operator*() const { return *target_; }

private:
    std::shared_ptr<T> target_;
};

template <class T>
using HeldValue = Held<ui_framework::values::IDynamicValueModelReadonly<T>>;

// For a value that never changes.
template <class T>
HeldValue<T> Fixed(T value) {
    return std::make_shared<ui_framework::values::DynamicValueModel<T>>(std::move(value));
}

} // namespace window_layer
