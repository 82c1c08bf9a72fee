/*
 * Turns engine values and type names into short readable text, choosing the form by the kind of
 * value.
 */
#include "library/core/app/texts.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/type.h"

namespace core::app {

std::string ToText(const engine::Value& value) {
    using engine::ValueKind;
    switch (value.Kind()) {
        case ValueKind::Null:
            return {};
        case ValueKind::Flag:
            return value.As<bool>() ? "True" : "False";
        case ValueKind::Text:
            return value.As<std::string>();
        case ValueKind::Object:
            if (const auto exception = value.Object<std::exception_ptr>()) return engine::Describe(*exception);
            return engine::NameOf(*value.As<engine::AnyObject>().type);
        default:
            return engine::WriteJson(value);
    }
}

std::string SimpleNameOf(const std::type_info& type) {
    const std::string name = engine::NameOf(type);
    // The search stops at the first '<', so that a "::" within template arguments is not taken for
    // the last one: "a::Box<b::Item>" becomes "Box<b::Item>".
    const std::size_t room = name.substr(0, name.find('<')).rfind("::");
    return room == std::string::npos ? name : name.substr(room + 2);
}

} // namespace core::app
