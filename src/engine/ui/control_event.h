// The events of controls.
#pragma once

#include "engine/base/event.h"
#include "engine/data/calls.h"

namespace engine::ui {

// An event that runs the calls listed in the template before it calls the listeners. A call without an argument of its
// own gets the event's.
template <class... Told>
class ControlEvent : public Event<Told...> {
public:
    Calls calls;

    void Raise(Told... told) const {
        if (!calls.all.empty()) calls.Invoke(Value(told...));
        Event<Told...>::Raise(told...);
    }
};

} // namespace engine::ui

namespace engine {

template <class... Told>
struct FieldTraits<ui::ControlEvent<Told...>> {
    using Field = ui::ControlEvent<Told...>;
    static FieldType Make() {
        FieldType type = FieldTypeOf<Calls>();
        type.copy = [](const void* from, void* to) {
            FieldTypeOf<Calls>().copy(&static_cast<const Field*>(from)->calls, &static_cast<Field*>(to)->calls);
        };
        type.write = [](const void* field) { return ToValue(static_cast<const Field*>(field)->calls); };
        type.read = [](const Value& value, void* field, ReferenceSource* references) {
            ReadValue(value, static_cast<Field*>(field)->calls, references);
        };
        return type;
    }
};

} // namespace engine
