// How a view says which of its parts show what:
//
//     void Bind(BindingsProvider& bindings) override {
//         bindings.BindInstance(sound_toggle_).ToModel(model_->sound);
//         bindings.BindInstance(sale_badge_).ToState(model_->is_sale);
//         bindings.BindTemplate(offer_).ToListModel([this] { return model_->Offers(); }).UpdateWhen(model_->changes);
//     }
//
// What a binding is told may be a value, or a function that is asked again at every update. It may refer to the view
// and to its model. Everything ends with the binding: subscriptions, loads, and the elements that it made.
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

// Something that a binding is told.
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
// From any list of pointers to view models.
struct ViewModels : std::vector<ViewModelPointer> {
    using vector::vector;
    template <std::ranges::range List>
    ViewModels(const List& models) : vector(models.begin(), models.end()) {}
};
using TemplatePointer = std::shared_ptr<engine::scene::Template>;

// The class of an element's view.
struct ViewType {
    const std::type_info* id = nullptr;
    IBindableView* (*find)(const SceneObject& element) = nullptr;

    template <std::derived_from<IBindableView> T>
    static ViewType Of() {
        return {&typeid(T), [](const SceneObject& element) -> IBindableView* { return element.Get<T>(); }};
    }
    bool operator==(const ViewType& other) const { return id == other.id; }
};

// Without anything said the element is always there and has no model.
class ElementBinder {
public:
    // --- what it shows ---
    // Hidden when there is none.
    ElementBinder& ToModel(Source<ViewModelPointer> model);
    // One element for each, in this order. Only for elements that the binding makes.
    ElementBinder& ToListModel(Source<ViewModels> models);

    // --- when it is updated and seen ---
    // An update asks for the model again and shows it as if the element had just come.
    template <std::derived_from<values::IModelChangeToken>... T>
    ElementBinder& UpdateWhen(T&... tokens) {
        (UpdateWhen([&tokens] { return &tokens; }), ...);
        return *this;
    }
    // For a token that others take the place of.
    ElementBinder& UpdateWhen(values::GetChangedTokenDelegate token);
    ElementBinder& ToState(Source<bool> is_shown);
    ElementBinder& ToState(values::IDynamicValueModelReadonly<bool>& is_shown);

    // --- how it is made ---
    // Else a template's elements stand beside it, and others below the view.
    ElementBinder& ToHierarchy(Source<Ref<SceneObject>> parent);
    ElementBinder& WithName(std::string name);
    template <class View>
    ElementBinder& TypeOf() {
        return TypeOf(ViewType::Of<View>());
    }
    ElementBinder& TypeOf(Source<ViewType> type);

    // --- how it ends ---
    // When its view binds again without it; others stay.
    ElementBinder& ClearOnUpdate();
    // Hides a part of the view with it. What the binding made goes in any case.
    ElementBinder& DestroyOnClear();

private:
    friend class BindingsProvider;
    friend class BindComponent;
    friend class ElementStateView;

    // What it comes from; one of these.
    Ref<SceneObject> instance_, template_;
    Source<TemplatePointer> blueprint_;
    Source<bundles::references::SceneObjectReference> reference_;

    Source<ViewType> type_;
    Ref<IBindableView> view_; // that of an instance, when it is known
    Source<Ref<SceneObject>> parent_;
    std::string name_;
    Source<bool> is_shown_;
    Source<ViewModelPointer> model_;
    Source<ViewModels> models_;
    std::optional<values::ModelTokensHandler> tokens_;
    bool is_cleared_on_update_ = false, is_destroyed_on_clear_ = false;
    // What the functions may refer to.
    ICustomObject view_model_;
};

// A renderer that shows a sprite already keeps it, until its view takes it away.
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
    // --- parts of the view: objects, or components that stand for theirs. A bound view gets its model. ---
    template <class T>
    ElementBinder& BindInstance(const Ref<T>& part) {
        ElementBinder& binder = BindObject(ObjectOf(part));
        if constexpr (std::derived_from<T, IBindableView>) binder.TypeOf<T>().view_ = part;
        return binder;
    }
    // Copies of a part that is itself never seen.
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
    // Loaded when it is wanted; the window waits for it.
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
