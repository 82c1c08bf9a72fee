// The interface of views that are filled by bindings.
#pragma once

#include "library/ui_framework/custom_objects/custom_object.h"

namespace ui_framework::bindings {

using custom_objects::ICustomObject;
class BindingsProvider;

// Base of all view models.
struct IViewModelMarkup : custom_objects::IModelMarkup {};

// A component that shows a view model. Views are used again: after `Clear` comes the next model.
class IBindableView {
public:
    virtual ~IBindableView() = default;

    virtual void ResolveModel(const ICustomObject& model) = 0;
    // Declares which part of the view shows which part of the model.
    virtual void Bind(BindingsProvider& bindings) {}
    virtual void Clear() {}
    // Called when a binding with a tag shows an element, and when that element goes.
    virtual void ControllerOnAttachElement(const engine::Value& tag) {}
    virtual void ControllerOnDetachElement(const engine::Value& tag) {}
};

} // namespace ui_framework::bindings
