// Values that tell when they change: what models, controllers and timers show to the views.
#pragma once

#include "engine/base/event.h"

namespace ui_framework::values {

// Tells only that something changed; who listens asks for the rest.
class IModelChangeToken {
public:
    virtual ~IModelChangeToken() = default;

    engine::Event<> ModelChanged;
};

template <class T>
class IDynamicValueModelReadonly : public IModelChangeToken {
public:
    const T& Value() const { return value_; }

    // With the new value, and before `ModelChanged`.
    engine::Event<const T&> Changed;

protected:
    explicit IDynamicValueModelReadonly(T value) : value_(std::move(value)) {}

    T value_;
};

template <class T>
class DynamicValueModel final : public IDynamicValueModelReadonly<T> {
public:
    explicit DynamicValueModel(T value = T()) : IDynamicValueModelReadonly<T>(std::move(value)) {}

    // A value that never changes, for who has nothing to show.
    static IDynamicValueModelReadonly<T>& Empty() {
        static DynamicValueModel empty;
        return empty;
    }

    // An equal value changes nothing and tells nobody.
    void SetValue(T value) {
        if (this->value_ == value) return;
        this->value_ = value;
        // Listeners may set it again: each change is told with its own value.
        const std::weak_ptr<void> life = life_.Watch();
        this->Changed.Raise(value);
        if (!life.expired()) this->ModelChanged.Raise();
    }

private:
    // Tells whether a listener has ended the value's owner. A copy has a life of its own.
    struct Life {
        Life() = default;
        Life(const Life&) {}
        Life& operator=(const Life&) { return *this; }
        const std::shared_ptr<void>& Watch() { return token ? token : token = std::make_shared<bool>(); }
        std::shared_ptr<void> token;
    } life_;
};

} // namespace ui_framework::values
