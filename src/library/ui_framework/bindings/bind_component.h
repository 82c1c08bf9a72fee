// The implementation of the bindings. Views and windows need only the other headers.
//
// Views, their functions and listeners may destroy whatever calls them. So this code holds a shared pointer to the
// component during each callback, and checks afterwards whether the component is still in use.
#pragma once

#include "library/ui_framework/bindings/binding_controller.h"

namespace ui_framework::bindings {

class ElementStateView;

// Data that a registered view shares with all views inside it.
struct BindingRoot {
    BindingController& controller;
    Ref<SceneObject> object;
    int times_registered = 0;
};

// A bound view with all elements that it shows.
class BindComponent final : public std::enable_shared_from_this<BindComponent> {
public:
    BindComponent(std::shared_ptr<BindingRoot> root, SceneObject& object, IBindableView& view);
    ~BindComponent();

    const std::shared_ptr<BindingRoot>& Root() const { return root_; }
    SceneObject* Object() const { return object_.Get(); }
    IBindableView* View() const { return view_.Get(); }

    // Binds the view to a model. If it is called again, bindings that the view declares at the same position keep their
    // elements. Returns false when the view was cleared or got another model meanwhile.
    bool Initialize(const ICustomObject& model);
    void Clear();

    // Like `Initialize` and `Clear`, for a view inside another one. Its object is active only while it has a model.
    void Show(const ICustomObject& model);
    void Hide();

private:
    void Take(std::vector<std::unique_ptr<ElementBinder>> binders, const ICustomObject& model);
    void ReplaceModel(ICustomObject model);
    static engine::Routine ShowSprite(BindingController& controller, std::unique_ptr<SpriteElementBinder> binder);

    const std::shared_ptr<BindingRoot> root_;
    const Ref<SceneObject> object_;
    const std::int32_t object_id_;
    const Ref<IBindableView> view_;
    ICustomObject model_;
    std::vector<std::unique_ptr<ElementStateView>> elements_;
    std::vector<engine::Routine> sprites_;
    // Counts calls of `Initialize` and `Clear`. If it has changed after a callback, this run is over.
    int run_ = 0;
};

// Keeps the elements of one binding up to date: a single element, or one for each model of a list.
class ElementStateView {
public:
    ElementStateView(BindComponent& owner, std::unique_ptr<ElementBinder> binder);

    const ElementBinder& Binder() const { return *binder_; }
    void SetBinder(std::unique_ptr<ElementBinder> binder);
    void Resolve() { Update(Reason::Resolve); }
    void Clear();
    // Hides elements that are part of the view, and returns the others to the pool.
    void Destroy();

private:
    struct Element {
        Ref<SceneObject> object;
        std::shared_ptr<BindComponent> view;
        bool is_attached = false;
    };
    // Where the elements come from. If any of this changes, they must be made again.
    struct Origin {
        Ref<SceneObject> parent;
        ViewType type;
        TemplatePointer blueprint;
        bundles::references::SceneObjectReference reference;
        bool operator==(const Origin&) const = default;
    };

    enum class Reason { Resolve, Change };
    // Updates don't nest: a change that happens during an update makes it go another round.
    void Update(Reason reason);
    void UpdateWhileDue(Reason reason);
    void UpdateOnce(Reason reason);
    void HandleChange() { Update(Reason::Change); }
    Origin CurrentOrigin() const;
    ViewModels ModelsToShow() const;
    bool IsList() const { return binder_->models_ && !binder_->instance_; }
    // The object from which elements are copied; null while it is not loaded.
    const SceneObject* Pattern() const;
    // Whether elements can be made. If their template is missing, it is loaded, and the elements are updated
    // afterwards.
    bool GetReady();
    engine::Routine LoadBlueprint();
    // Removes all models, and returns elements from the pool. Elements that are part of the view stay as they are.
    void GiveBack();

    void Show(const ViewModels& models);
    void ShowElement(std::size_t index);
    void ShowModel(std::size_t index, const ViewModelPointer& model);
    void HideModel(std::size_t index);
    void HideElement(std::size_t index);
    // Tells the owner's view when that is news, and the binding has a tag.
    void SetAttached(std::size_t index, bool is_attached);

    BindComponent& owner_;
    std::unique_ptr<ElementBinder> binder_;
    engine::Subscription changes_;
    Origin origin_;
    TemplatePointer loaded_;
    engine::Routine loading_;
    // Never gets shorter, so that every element keeps its position.
    std::vector<Element> elements_;
    // Counts calls of `Clear`. If it has changed after a callback, this run is over.
    int run_ = 0;
    bool is_updating_ = false, is_update_due_ = false;
};

} // namespace ui_framework::bindings
