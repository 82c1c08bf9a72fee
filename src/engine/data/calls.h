// Calls that a template lists: "on this event, call that operation of that component".
#pragma once

#include <string>
#include <vector>

#include "engine/data/type.h"

namespace engine {

struct AuthoredCall {
    Ref<Object> target;
    std::string operation;
    // Null for an operation that takes no argument, or takes the event's.
    Value argument;

    static void Describe(auto& type) {
        type.Field("target", &AuthoredCall::target);
        type.Field("operation", &AuthoredCall::operation);
        type.Field("argument", &AuthoredCall::argument);
    }
};

class Calls {
public:
    std::vector<AuthoredCall> all;

    // `told` is the event's argument, for calls that list none of their own. What a call throws is logged, and the next
    // ones still run.
    void Invoke(const Value& told = {}) const;
};

template <>
struct FieldTraits<Calls> {
    static FieldType Make() {
        using AllTraits = FieldTraits<std::vector<AuthoredCall>>;
        static_assert(sizeof(Calls) == sizeof(std::vector<AuthoredCall>));
        FieldType type = AllTraits::Make();
        type.form = FieldForm::Calls;
        return type;
    }
};

} // namespace engine
