#include "library/ui_framework/custom_objects/custom_object.h"

#include "engine/base/log.h"
#include "library/core/runtime/texts.h"

namespace ui_framework::custom_objects {

std::string CustomObject::Text() const {
    return enumeration_ ? enumeration_->TextOf(value_.ToInt64()) : core::runtime::ToText(value_);
}

void CustomObject::LogFailure(const std::type_info& wanted) const {
    engine::LogError("custom_objects.CustomObject", "Cannot convert " + Text() + " to " + engine::NameOf(wanted));
}

} // namespace ui_framework::custom_objects
