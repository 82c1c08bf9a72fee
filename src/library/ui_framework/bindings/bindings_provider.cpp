/*
 * Collects what a view declares in Bind. BindingsProvider creates the binders and returns
 * references to them, and the chained setters store values or functions without calling them.
 * BindComponent then takes both lists: the order of the element binders decides which existing
 * elements they meet again, while sprite binders are kept apart and don't affect those positions.
 */
#include "library/ui_framework/bindings/bindings_provider.h"

#include "engine/base/log.h"

namespace ui_framework::bindings {

ElementBinder& ElementBinder::ToModel(Source<ViewModelPointer> model) {
    model_ = std::move(model);
    return *this;
}
ElementBinder& ElementBinder::ToListModel(Source<ViewModels> models) {
    models_ = std::move(models);
    return *this;
}
// Tokens add up: a second call does not replace the first.
ElementBinder& ElementBinder::UpdateWhen(values::GetChangedTokenDelegate token) {
    if (!tokens_) tokens_.emplace();
    tokens_->AddModelToHandleChange(std::move(token));
    return *this;
}
ElementBinder& ElementBinder::ToState(Source<bool> is_shown) {
    is_shown_ = std::move(is_shown);
    return *this;
}
// Captures a reference, so the value must outlive the binding. It is read at each update and also
// serves as the token that triggers one.
ElementBinder& ElementBinder::ToState(values::IDynamicValueModelReadonly<bool>& is_shown) {
    return ToState([&is_shown] { return is_shown.Value(); }).UpdateWhen(is_shown);
}
ElementBinder& ElementBinder::ToHierarchy(Source<Ref<SceneObject>> parent) {
    parent_ = std::move(parent);
    return *this;
}
ElementBinder& ElementBinder::WithName(std::string name) {
    name_ = std::move(name);
    return *this;
}
ElementBinder& ElementBinder::WithTag(engine::Value tag) {
    tag_ = std::move(tag);
    return *this;
}
ElementBinder& ElementBinder::TypeOf(Source<ViewType> type) {
    type_ = std::move(type);
    return *this;
}
ElementBinder& ElementBinder::ClearOnUpdate() {
    is_cleared_on_update_ = true;
    return *this;
}
ElementBinder& ElementBinder::DestroyOnClear() {
    is_destroyed_on_clear_ = true;
    return *this;
}

// Binders are allocated one by one, so returned references stay valid while the list grows.
ElementBinder& BindingsProvider::New() { return *elements_.emplace_back(std::make_unique<ElementBinder>()); }

ElementBinder& BindingsProvider::BindObject(const Ref<SceneObject>& object) {
    // A null object is logged, but a binder is still made, so chained calls work and later
    // bindings keep their positions.
    if (!object) engine::LogError("bindings.BindingsProvider", "Element you try to bind is null");
    ElementBinder& binder = New();
    binder.instance_ = object;
    return binder;
}

ElementBinder& BindingsProvider::BindTemplateObject(const Ref<SceneObject>& object) {
    ElementBinder& binder = New();
    binder.template_ = object;
    // Hidden as soon as it is declared, even if no copy is ever made.
    if (object) object->SetActive(false);
    return binder;
}

SpriteElementBinder& BindingsProvider::BindSpriteReference(Source<bundles::references::SpriteReference> sprite) {
    SpriteElementBinder& binder = *sprites_.emplace_back(std::make_unique<SpriteElementBinder>());
    binder.reference_ = std::move(sprite);
    return binder;
}

} // namespace ui_framework::bindings
