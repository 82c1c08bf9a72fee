// The working of the bindings; views and windows need only the other headers.
//
// Views, their functions and all listeners may end whatever calls them: who calls one keeps the component meanwhile,
// and looks afterwards whether it is still wanted.
#pragma once

#include "library/ui_framework/bindings/binding_controller.h"

namespace ui_framework::bindings {

class ElementStateView;

// What a registered view has in common with all views inside it.
struct BindingRoot {
    BindingController& controller;
    Ref<SceneObject> object;
    int times_registered = 0;
};

// One bound view, with all that it shows.
class BindComponent final : public std::enable_shared_from_this<BindComponent> {
public:
    BindComponent(std::shared_ptr<BindingRoot> root, SceneObject& object, IBindableView& view);
    ~BindComponent();

    const std::shared_ptr<BindingRoot>& Root() const { return root_; }
    SceneObject* Object() const { return object_.Get(); }

    // Again for another model: what the view declares in the same place as before keeps its elements. False when the
    // view was cleared meanwhile, or has yet another model.
    bool Initialize(const ICustomObject& model);
    void Clear();

    // The same for a view inside another, which is only seen with a model.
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
    // Grows with every model and every end.
    int run_ = 0;
};

// Keeps what one binding shows in step with what it was told: an element, or one for each model of a list.
class ElementStateView {
public:
    ElementStateView(BindComponent& owner, std::unique_ptr<ElementBinder> binder);

    const ElementBinder& Binder() const { return *binder_; }
    void SetBinder(std::unique_ptr<ElementBinder> binder);
    void Resolve() { Update(Reason::Resolve); }
    void Clear();
    // Hides parts of the view and gives back what was made.
    void Destroy();

private:
    struct Element {
        Ref<SceneObject> object;
        std::shared_ptr<BindComponent> view;
    };
    // Elements that were made from something else are of no use.
    struct Origin {
        Ref<SceneObject> parent;
        ViewType type;
        TemplatePointer blueprint;
        bundles::references::SceneObjectReference reference;
        bool operator==(const Origin&) const = default;
    };

    enum class Reason { Resolve, Change };
    // One at a time: a change that an update itself brings about is seen to after it.
    void Update(Reason reason);
    void UpdateOnce(Reason reason);
    void HandleChange() { Update(Reason::Change); }
    Origin CurrentOrigin() const;
    ViewModels ModelsToShow() const;
    bool IsList() const { return binder_->models_ && !binder_->instance_; }
    // What elements are copied from; null while it is not there.
    const SceneObject* Pattern() const;
    // False while something is missing. It is loaded then, and the elements are updated when it has come.
    bool GetReady();
    engine::Routine LoadBlueprint();
    // Takes the models away, and the elements that were made for them; parts of the view stay as they are.
    void GiveBack();

    void Show(const ViewModels& models);
    void ShowElement(std::size_t index);
    void ShowModel(std::size_t index, const ViewModelPointer& model);
    void HideModel(std::size_t index);
    void HideElement(std::size_t index);

    BindComponent& owner_;
    std::unique_ptr<ElementBinder> binder_;
    engine::Subscription changes_;
    Origin origin_;
    TemplatePointer loaded_;
    engine::Routine loading_;
    // Never gets shorter, so that places stay what they are.
    std::vector<Element> elements_;
    // Grows with every end.
    int run_ = 0;
    bool is_updating_ = false, is_stale_ = false;
};

} // namespace ui_framework::bindings
