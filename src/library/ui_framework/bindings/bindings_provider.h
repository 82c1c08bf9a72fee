// With this a view declares which of its parts show which part of its model:
//
//     void Bind(BindingsProvider& bindings) override {
//         bindings.BindInstance(sound_toggle_).ToModel(model_->sound);
//         bindings.BindInstance(sale_badge_).ToState(model_->is_sale);
//         bindings.BindTemplate(offer_).ToListModel([this] { return model_->Offers(); }).UpdateWhen(model_->changes);
//     }
//
// Arguments can be values, or functions that are called again at every update. These may refer to the view and to its
// model. When a binding ends, so do its subscriptions, its loads, and the elements that it made.
#pragma once

#include "engine/scene/scene_object.h"
#include "library/bundles/references/references.h"
#include "library/ui_framework/bindings/bindable_view.h"
#include "library/ui_framework/values/model_tokens_handler.h"

namespace engine::graphics {
class SpriteRenderer;
}
namespace engine::scene {
class Template;
}

namespace ui_framework::bindings {

using engine::Ref;
using engine::scene::SceneObject;

// A value, or a function that returns it.
template <class T>
class Source {
public:
    Source() = default;
    template <class U>
        requires(!std::is_same_v<std::decay_t<U>, Source> &&
                 (std::is_invocable_r_v<T, const std::decay_t<U>&> || std::is_convertible_v<U, T>))
    Source(U&& told) {
        if constexpr (std::is_invocable_r_v<T, const std::decay_t<U>&>)
            get_ = std::forward<U>(told);
        else
            get_ = [value = T(std::forward<U>(told))] { return value; };
    }

    explicit operator bool() const { return bool(get_); }
    T operator()() const { return get_(); }

private:
    std::function<T()> get_;
};

using ViewModelPointer = std::shared_ptr<IViewModelMarkup>;
// Can be made from any list of pointers to view models.
struct ViewModels : std::vector<ViewModelPointer> {
    using vector::vector;
    template <std::ranges::range List>
    ViewModels(const List& models) : vector(models.begin(), models.end()) {}
};
using TemplatePointer = std::shared_ptr<engine::scene::Template>;

// The class of the view component on an element.
struct ViewType {
    const std::type_info* id = nullptr;
    IBindableView* (*find)(const SceneObject& element) = nullptr;

    template <std::derived_from<IBindableView> T>
    static ViewType Of() {
        return {&typeid(T), [](const SceneObject& element) -> IBindableView* { return element.Get<T>(); }};
    }
    bool operator==(const ViewType& other) const { return id == other.id; }
};

// The settings of one binding. By default the element is always visible and has no model.
class ElementBinder {
public:
    // --- what it shows ---
    // The element is hidden while the model is null.
    ElementBinder& ToModel(Source<ViewModelPointer> model);
    // Makes one element for each model, in this order. Not for `BindInstance`.
    ElementBinder& ToListModel(Source<ViewModels> models);

    // --- when it is updated and seen ---
    // Updates the element when a token changes: asks for the model again and shows it as if the element were new.
    template <std::derived_from<values::IModelChangeToken>... T>
    ElementBinder& UpdateWhen(T&... tokens) {
        (UpdateWhen([&tokens] { return &tokens; }), ...);
        return *this;
    }
    // For cases in which another token may take the place of the first.
    ElementBinder& UpdateWhen(values::GetChangedTokenDelegate token);
    ElementBinder& ToState(Source<bool> is_shown);
    ElementBinder& ToState(values::IDynamicValueModelReadonly<bool>& is_shown);

    // --- how it is made ---
    // Sets the parent of new elements. By default, elements of `BindTemplate` stand beside their template, and others
    // below the view.
    ElementBinder& ToHierarchy(Source<Ref<SceneObject>> parent);
    ElementBinder& WithName(std::string name);
    // The view is told, with this tag, whenever an element comes or goes.
    ElementBinder& WithTag(engine::Value tag);
    template <class View>
    ElementBinder& TypeOf() {
        return TypeOf(ViewType::Of<View>());
    }
    ElementBinder& TypeOf(Source<ViewType> type);

    // --- how it ends ---
    // Removes the element if the view binds again without this binding. Otherwise the element stays.
    ElementBinder& ClearOnUpdate();
    // Hides an element that is part of the view when the binding ends. Elements that the binding made are removed in
    // any case.
    ElementBinder& DestroyOnClear();

private:
    friend class BindingsProvider;
    friend class BindComponent;
    friend class ElementStateView;

    // Exactly one of these four is set.
    Ref<SceneObject> instance_, template_;
    Source<TemplatePointer> blueprint_;
    Source<bundles::references::SceneObjectReference> reference_;

    Source<ViewType> type_;
    Ref<IBindableView> view_; // the view of an instance, if it is known
    Source<Ref<SceneObject>> parent_;
    std::string name_;
    engine::Value tag_;
    Source<bool> is_shown_;
    Source<ViewModelPointer> model_;
    Source<ViewModels> models_;
    std::optional<values::ModelTokensHandler> tokens_;
    bool is_cleared_on_update_ = false, is_destroyed_on_clear_ = false;
    // Kept alive because the functions above may refer to it.
    ICustomObject view_model_;
};

// Shows a sprite from a bundle. A renderer that already has a sprite keeps it until its view removes it.
class SpriteElementBinder {
public:
    void ToRender(const Ref<engine::graphics::SpriteRenderer>& renderer) { renderer_ = renderer; }

private:
    friend class BindingsProvider;
    friend class BindComponent;

    Source<bundles::references::SpriteReference> reference_;
    Ref<engine::graphics::SpriteRenderer> renderer_;
};

class BindingsProvider {
public:
    // --- parts of the view: scene objects, or any component on them. If it is a bound view, it gets the model. ---
    template <class T>
    ElementBinder& BindInstance(const Ref<T>& part) {
        ElementBinder& binder = BindObject(ObjectOf(part));
        if constexpr (std::derived_from<T, IBindableView>) binder.TypeOf<T>().view_ = part;
        return binder;
    }
    // Shows copies of a part of the view. The part itself stays hidden.
    template <class T>
    ElementBinder& BindTemplate(const Ref<T>& part) {
        ElementBinder& binder = BindTemplateObject(ObjectOf(part));
        if constexpr (std::derived_from<T, IBindableView>) binder.TypeOf<T>();
        return binder;
    }

    // --- copies of templates from elsewhere ---
    template <class View = void>
    ElementBinder& BindBlueprint(Source<TemplatePointer> blueprint) {
        return New<View>(&ElementBinder::blueprint_, std::move(blueprint));
    }
    // The template is loaded from a bundle when it is needed; the window waits for it.
    template <class View = void>
    ElementBinder& BindReference(Source<bundles::references::SceneObjectReference> reference) {
        return New<View>(&ElementBinder::reference_, std::move(reference));
    }
    SpriteElementBinder& BindSpriteReference(Source<bundles::references::SpriteReference> sprite);

private:
    friend class BindComponent;

    template <class T>
    static Ref<SceneObject> ObjectOf(const Ref<T>& part) {
        if constexpr (std::is_same_v<T, SceneObject>)
            return part;
        else
            return part ? &part->GetObject() : nullptr;
    }
    template <class View, class Origin>
    ElementBinder& New(Origin ElementBinder::* member, Origin origin) {
        ElementBinder& binder = New();
        binder.*member = std::move(origin);
        if constexpr (!std::is_void_v<View>) binder.TypeOf<View>();
        return binder;
    }
    ElementBinder& New();
    ElementBinder& BindObject(const Ref<SceneObject>& object);
    ElementBinder& BindTemplateObject(const Ref<SceneObject>& object);

    std::vector<std::unique_ptr<ElementBinder>> elements_;
    std::vector<std::unique_ptr<SpriteElementBinder>> sprites_;
};

} // namespace ui_framework::bindings
