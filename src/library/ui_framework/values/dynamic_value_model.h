// Observable values. Models, controllers and timers use them to report changes to views.
#pragma once

#include "engine/base/event.h"

namespace ui_framework::values {

// Reports that something has changed, without saying what.
class IModelChangeToken {
public:
    virtual ~IModelChangeToken() = default;

    engine::Event<> ModelChanged;
};

template <class T>
class IDynamicValueModelReadonly : public IModelChangeToken {
public:
    const T& Value() const { return value_; }

    // Raised with the new value, before `ModelChanged`.
    engine::Event<const T&> Changed;

protected:
    explicit IDynamicValueModelReadonly(T value) : value_(std::move(value)) {}

    T value_;
};

template <class T>
class DynamicValueModel final : public IDynamicValueModelReadonly<T> {
public:
    explicit DynamicValueModel(T value = T()) : IDynamicValueModelReadonly<T>(std::move(value)) {}

    // A constant with the default value, for models that have nothing to show.
    static IDynamicValueModelReadonly<T>& Empty() {
        static DynamicValueModel empty;
        return empty;
    }

    // Raises the events only if the value is different from the old one.
    void SetValue(T value) {
        if (this->value_ == value) return;
        this->value_ = value;
        // The value is passed as a copy, because a listener may set it again.
        const std::weak_ptr<void> life = life_.Watch();
        this->Changed.Raise(value);
        if (!life.expired()) this->ModelChanged.Raise();
    }

private:
    // Shows after a callback whether the value still exists. Copies of the value get a `Life` of their own.
    struct Life {
        Life() = default;
        Life(const Life&) {}
        Life& operator=(const Life&) { return *this; }
        const std::shared_ptr<void>& Watch() { return token ? token : token = std::make_shared<bool>(); }
        std::shared_ptr<void> token;
    } life_;
};

} // namespace ui_framework::values
