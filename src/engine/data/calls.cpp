/*
 * Runs a template's listed calls in order, finding each operation by name in the target's
 * description when the call is due.
 */
#include "engine/data/calls.h"

#include "engine/base/log.h"

namespace engine {

void Calls::Invoke(const Value& told) const {
    // A call may destroy the component that holds this list.
    const std::vector<AuthoredCall> calls = all;
    for (const AuthoredCall& call : calls) {
        Object* const target = call.target.Get();
        // An unset or vanished target is skipped without a log entry.
        if (!target) continue;
        const Type* type = target->DescribedType();
        const Operation* operation = type ? type->FindOperation(call.operation) : nullptr;
        if (!operation) {
            LogError("base.Calls",
                     (type ? type->name : "an object without description") + " has no operation " + call.operation);
            continue;
        }
        try {
            // The cast to void gives the start of the whole object.
            operation->call(dynamic_cast<void*>(target), call.argument.IsNull() ? told : call.argument);
        } catch (...) {
            LogCurrentException("base.Calls");
        }
    }
}

} // namespace engine
