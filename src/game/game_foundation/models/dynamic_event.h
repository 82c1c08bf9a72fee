#pragma once

#include "library/ui_framework/values/dynamic_value_model.h"

namespace game_foundation::models {

// An event that a scenario raises for its views. A binding can follow it as if it were a value.
template <class... Args>
class IDynamicEventReadonly : public ui_framework::values::IModelChangeToken {
public:
    // Raised before `ModelChanged`.
    engine::Event<Args...> Event;
};

template <class... Args>
class DynamicEvent final : public IDynamicEventReadonly<Args...> {
public:
    void Trigger(Args... args) {
        this->Event.Raise(args...);
        this->ModelChanged.Raise();
    }
};

} // namespace game_foundation::models
