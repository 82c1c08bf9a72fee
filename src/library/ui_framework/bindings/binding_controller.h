// Fills the views of windows from their models, and keeps them up to date while the windows are open.
#pragma once

#include "library/ui_framework/bindings/bindings_provider.h"

namespace ui_framework::bindings {

class BindComponent;

class BindingController {
public:
    BindingController();
    ~BindingController();
    BindingController(const BindingController&) = delete;

    // The object has a bound view. It can get another model later in the same way, and then tells of each of its nested
    // views once more.
    void Register(SceneObject& root, const ICustomObject& model);
    // Also for an object that was destroyed meanwhile.
    void Unregister(const Ref<SceneObject>& root);

    // While elements are made, or loaded.
    bool HasAnyPendingOperations() const { return in_processing_ > 0; }
    engine::Event<> ProcessQueueCleared;

    // A bound view inside a registered one has its model: the registered object, and the view's.
    engine::Event<SceneObject&, SceneObject&> NestedViewAdded;
    // The id of the view's object, which may be gone.
    engine::Event<std::int32_t> NestedViewRemoved;

private:
    friend class BindComponent;
    friend class ElementStateView;

    // Held by an element on its way.
    struct EndProcessing {
        void operator()(BindingController* controller) const;
    };
    using Processing = std::unique_ptr<BindingController, EndProcessing>;
    Processing Process();

    std::vector<std::shared_ptr<BindComponent>>::iterator Find(const Ref<SceneObject>& root);

    int in_processing_ = 0;
    // By the id of a renderer: the reference whose sprite it was given last.
    std::map<std::int32_t, std::string> loaded_sprites_;
    std::vector<std::shared_ptr<BindComponent>> roots_;
};

} // namespace ui_framework::bindings
