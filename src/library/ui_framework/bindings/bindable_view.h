// What a view is to the bindings that fill it.
#pragma once

#include "library/ui_framework/custom_objects/custom_object.h"

namespace ui_framework::bindings {

using custom_objects::ICustomObject;
class BindingsProvider;

// What a view shows.
struct IViewModelMarkup : custom_objects::IModelMarkup {};

// A component that shows a view model. Views are used again: after `Clear` comes the next model.
class IBindableView {
public:
    virtual ~IBindableView() = default;

    virtual void ResolveModel(const ICustomObject& model) = 0;
    // Says which of its parts show what of the model.
    virtual void Bind(BindingsProvider& bindings) {}
    virtual void Clear() {}
};

} // namespace ui_framework::bindings
