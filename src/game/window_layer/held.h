// A reference from a view model to a value or an object that it shows, and may or may not own.
#pragma once

#include "library/ui_framework/values/dynamic_value_model.h"

namespace window_layer {

// Made from a `shared_ptr`, it keeps the object alive. Made from a plain reference, it relies on the object to live
// longer, as services do.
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

// A value that never changes, for view models that expect one which may.
template <class T>
HeldValue<T> Fixed(T value) {
    return std::make_shared<ui_framework::values::DynamicValueModel<T>>(std::move(value));
}

} // namespace window_layer
