#include "library/ui_framework/custom_objects/custom_object.h"

#include "engine/base/log.h"

namespace ui_framework::custom_objects {

std::string CustomObject::Text() const {
    if (enumeration_) {
        const std::string_view name = enumeration_->NameOf(value_.ToInt64());
        if (!name.empty()) return std::string(name);
    }
    if (const auto* object = value_.If<engine::AnyObject>()) return engine::NameOf(*object->type);
    return core::serialize::ChangeType<std::string>(value_).value_or("");
}

void CustomObject::LogFailure(const std::type_info& wanted) const {
    engine::LogError("custom_objects.CustomObject", "Cannot convert " + Text() + " to " + engine::NameOf(wanted));
}

} // namespace ui_framework::custom_objects
