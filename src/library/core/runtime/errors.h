// What the library modules throw besides the errors of the engine.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/base/errors.h"

namespace core::runtime {

// Thrown for a value of an enumeration that a `switch` does not handle.
struct NotImplementationSwitchCaseEnum : engine::Error {
    template <engine::NamedEnum T>
    explicit NotImplementationSwitchCaseEnum(T value)
        : Error(engine::EnumerationOf<T>().Name() + "." + engine::ToText(value)) {}
};

} // namespace core::runtime
