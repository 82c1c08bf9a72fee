#include "library/ui_framework/custom_objects/custom_object.h"

#include "engine/base/log.h"
#include "library/core/runtime/texts.h"

namespace ui_framework::custom_objects {

void* CustomObject::PartOf(const std::type_info& type) const {
    void* part = whole_.pointer.get();
    // C++ has no cast between types that are known only at run time. This is the function with which the runtime
    // library matches `catch` clauses.
    return part && type.__do_catch(whole_.type, &part, 1) ? part : nullptr;
}

std::string CustomObject::Text() const {
    return enumeration_ ? enumeration_->TextOf(value_.ToInt64()) : core::runtime::ToText(value_);
}

void CustomObject::LogFailure(const std::type_info& wanted) const {
    engine::LogError("custom_objects.CustomObject", "Cannot convert " + Text() + " to " + engine::NameOf(wanted));
}

} // namespace ui_framework::custom_objects
